import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { withoutDirectionControls } from '../../../../shared/text.ts'
import { useLocalName } from '../../i18n/local-name.ts'

/** Gives a group's own name and that of its offer, in the interface's language. */
export function useGroupParts(catalogue: Catalogue | undefined) {
  const nameOf = useLocalName()
  return ({ name, offerId }: CatalogueGroup): [group: string, offer?: string] => {
    const offer = catalogue?.offers.find(({ id }) => id === offerId)
    const parts = offer ? [name, nameOf(offer)] : [name]
    return parts.map(withoutDirectionControls) as [string, string?]
  }
}

/** Gives the one text by which a group is known among those of all offers. */
export function useGroupLabel(catalogue: Catalogue | undefined) {
  const partsOf = useGroupParts(catalogue)
  return (group: CatalogueGroup) => partsOf(group).join(' – ')
}
