import type { CatalogueCategory, CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { searchKey } from '../../../../../shared/search.ts'
import type { CatalogueIndex } from '../../catalogue/catalogue-index.ts'

/** A category with the offers that a student can be enrolled in. */
export interface OfferSection {
  category: CatalogueCategory
  offers: CatalogueOffer[]
}

export const sectionsOf = ({ catalogue }: CatalogueIndex): OfferSection[] =>
  catalogue.categories
    .filter(({ archived }) => !archived)
    .map((category) => ({
      category,
      offers: catalogue.offers.filter(
        ({ categoryId, archived }) => categoryId === category.id && !archived,
      ),
    }))
    .filter(hasOffers)

/** Every word typed stands somewhere in the names of the offer or of its category. */
export function matchingSections(sections: readonly OfferSection[], typed: string): OfferSection[] {
  const words = searchKey(typed).split(' ')
  return sections
    .map(({ category, offers }) => ({
      category,
      offers: offers.filter((offer) => {
        const names = searchKey(
          [offer.nameFr, offer.nameAr, category.nameFr, category.nameAr].join(' '),
        )
        return words.every((word) => names.includes(word))
      }),
    }))
    .filter(hasOffers)
}

const hasOffers = ({ offers }: OfferSection) => offers.length > 0
