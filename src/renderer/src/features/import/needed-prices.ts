import type { Catalogue, CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { ImportPreview } from '../../../../shared/answers/import.ts'
import { firstBilledDay } from '../../../../shared/first-month.ts'
import { monthsOf } from './rows.ts'

export interface MissingPrice {
  offer: CatalogueOffer
  /** The first day that the centre would bill. */
  needed: string
}

/** The offers without a list price on a day that the file needs, in the order of its rows. */
export function missingPricesOf(
  { rows, calendarMonths }: Pick<ImportPreview, 'rows' | 'calendarMonths'>,
  { offers }: Pick<Catalogue, 'offers'>,
): MissingPrice[] {
  const missing = new Map<number, MissingPrice>()
  for (const { problems, offerId, startDate, firstPeriod } of rows) {
    const offer = offers.find(({ id }) => id === offerId)
    const lacksPrice = problems.some(({ problem }) => problem === 'no_list_price')
    if (!lacksPrice || !offer || startDate === null || firstPeriod === null) continue
    const needed = firstBilledDay(startDate, firstPeriod, offer.kind, monthsOf(calendarMonths))
    const known = missing.get(offer.id)
    if (!known || needed < known.needed) missing.set(offer.id, { offer, needed })
  }
  return [...missing.values()]
}
