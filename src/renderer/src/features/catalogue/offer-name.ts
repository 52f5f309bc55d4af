import type { Catalogue, CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import { useLocalName } from '../../i18n/local-name.ts'
import { inUse } from './catalogue.ts'

/** Gives an offer's name, followed by its category where another offer has the same. */
export function useOfferName({ offers, categories }: Catalogue) {
  const nameOf = useLocalName()
  return (offer: CatalogueOffer) => {
    const name = nameOf(offer)
    const isShared = offers.some(
      (other) => other.id !== offer.id && inUse(other) && nameOf(other) === name,
    )
    const category = isShared && categories.find(({ id }) => id === offer.categoryId)
    return category ? `${name} · ${nameOf(category)}` : name
  }
}
