import type { CatalogueOffer } from './answers/catalogue.ts'

/** How many groups a new enrolment in the offer may attend at once; 0 for a pack left empty. */
export function partsOf({
  kind,
  items,
  chooseN,
}: Pick<CatalogueOffer, 'kind' | 'items' | 'chooseN'>): number {
  if (kind === 'pack_choice') return chooseN ?? 0
  return kind === 'pack' ? items.length : 1
}
