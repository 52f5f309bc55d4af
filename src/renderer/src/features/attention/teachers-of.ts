import type { CatalogueTeacher } from '../../../../shared/answers/catalogue.ts'
import type { CatalogueIndex } from '../catalogue/catalogue-index.ts'

/** The teachers that a fact names by their ids, "3,7", as far as they are known. */
export const teachersOf = (
  ids: string,
  catalogue: CatalogueIndex | undefined,
): CatalogueTeacher[] =>
  ids.split(',').flatMap((id) => {
    const teacher = catalogue?.catalogue.teachers.find((known) => known.id === Number(id))
    return teacher ?? []
  })
