import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { useByName } from '../../i18n/local-name.ts'
import { useGroupLabel } from './group-names.ts'

interface GroupOptionsProps {
  catalogue: Catalogue
  /** Some of the catalogue's groups, when not all of them are meant. */
  groups?: readonly CatalogueGroup[]
}

/** The entries of a list from which a group is chosen. */
export function GroupOptions({ catalogue, groups = catalogue.groups }: GroupOptionsProps) {
  const labelOf = useGroupLabel(catalogue)
  const byName = useByName()
  return byName(
    groups.filter(({ archived }) => !archived),
    labelOf,
  ).map((group) => (
    <option key={group.id} value={group.id}>
      {labelOf(group)}
    </option>
  ))
}
