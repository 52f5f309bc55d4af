import type {
  Catalogue,
  CatalogueGroup,
  CatalogueOffer,
  CatalogueReason,
} from '../../../../shared/answers/catalogue.ts'
import { useCatalogueRead } from './catalogue.ts'

/** The catalogue, with what an enrolment names by id. */
export interface CatalogueIndex {
  catalogue: Catalogue
  offers: ReadonlyMap<number, CatalogueOffer>
  groups: ReadonlyMap<number, CatalogueGroup>
  reasons: ReadonlyMap<number, CatalogueReason>
}

export const indexOf = (catalogue: Catalogue): CatalogueIndex => ({
  catalogue,
  offers: byId(catalogue.offers),
  groups: byId(catalogue.groups),
  reasons: byId(catalogue.reasons),
})

const byId = <Item extends { id: number }>(items: readonly Item[]) =>
  new Map(items.map((item) => [item.id, item]))

/** Kept with each answer, as every enrolment of a page looks things up in it. */
const indexes = new WeakMap<Catalogue, CatalogueIndex>()

/** Undefined until the catalogue is read. */
export function useCatalogueIndex(): CatalogueIndex | undefined {
  const catalogue = useCatalogueRead()
  if (!catalogue) return undefined
  let index = indexes.get(catalogue)
  if (!index) {
    index = indexOf(catalogue)
    indexes.set(catalogue, index)
  }
  return index
}

/** Whether a group is taught on a day. */
export const isOpenOn = ({ archived, lastDate }: CatalogueGroup, date: string) =>
  !archived && (lastDate === null || lastDate >= date)

/** The groups of an offer that take students on a day. */
export const openGroupsOf = ({ catalogue }: CatalogueIndex, offerId: number, date: string) =>
  catalogue.groups.filter((group) => group.offerId === offerId && isOpenOn(group, date))
