import type { CatalogueOffer, DatedAmount } from '../../../../shared/answers/catalogue.ts'
import { isoText } from '../../../../shared/dates.ts'
import { schoolYearOf } from '../../../../shared/periods.ts'
import { latestBegun } from '../../lib/latest-begun.ts'

/** What an offer costs each month or in all, and what it costs to register for it. */
export type PriceKind = 'price' | 'fee'

export const datedAmounts = ({ prices, fees }: CatalogueOffer, kind: PriceKind) =>
  kind === 'price' ? prices : fees

/** Where the words of a kind stand among the texts. */
export const textsOf = (kind: PriceKind) => (kind === 'price' ? 'prices' : 'fees')

export type PriceState = 'inForce' | 'coming' | 'past'

/** The state of each price of an offer, listed the latest first. */
export function priceStates(prices: readonly DatedAmount[], today: string): PriceState[] {
  const inForce = latestBegun(prices, today)
  return prices.map((price) =>
    price.validFrom > today ? 'coming' : price === inForce ? 'inForce' : 'past',
  )
}

export const SCHOOL_YEAR_MONTH = 9

/** The first day of the school year of a day: in September, unless the centre's fee says otherwise. */
export const schoolYearStart = (today: string, startMonth = SCHOOL_YEAR_MONTH) =>
  isoText({ year: schoolYearOf(today, startMonth), month: startMonth, day: 1 })
