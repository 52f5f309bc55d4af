import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { isIsoDate } from '../../../../../shared/dates.ts'
import { firstBilledDay, firstPeriodAfter } from '../../../../../shared/first-month.ts'
import { isPackKind } from '../../../../../shared/types/limits.ts'
import { amountForInput } from '../../../lib/typed-values.ts'
import { type CatalogueIndex, openGroupsOf } from '../../catalogue/catalogue-index.ts'
import { type EnrolmentValues, listPriceOn, priceAfter } from './rules.ts'

/** The form of a new enrolment as typed: ids, since the catalogue may change under it. */
export interface Typed {
  offerId: number | null
  startDate: string
  groups: ReadonlyMap<number, number>
  reasonId: number | null
  priceText: string
  /** The admin says that months were paid outside the program. */
  wasPaid: boolean
  paidUntil: string
}

/** What the form is read with. */
export interface Surroundings {
  index: CatalogueIndex
  isAdmin: boolean
  today: string
  /** New enrolments are billed by calendar month. */
  byCalendar: boolean
}

export const blankForm = (today: string): Typed => ({
  offerId: null,
  startDate: today,
  groups: new Map(),
  reasonId: null,
  priceText: '',
  wasPaid: false,
  paidUntil: '',
})

export interface ReadForm extends EnrolmentValues {
  /** Null while the offer or its day is missing, and where no price had begun. */
  listC: number | null
}

export function readForm(typed: Typed, surroundings: Surroundings): ReadForm {
  const { index, isAdmin, today, byCalendar } = surroundings
  const offer = index.offers.get(typed.offerId ?? 0)
  const paidUntil = isAdmin && typed.wasPaid && typed.paidUntil ? typed.paidUntil : null
  const listDate = listDateOf(offer, typed.startDate, paidUntil, byCalendar)
  const listC = offer && isIsoDate(listDate) ? listPriceOn(offer, listDate) : null
  return { ...typed, offer, paidUntil, listDate, listC, today }
}

/** The first day billed here: its list price counts. */
function listDateOf(
  offer: CatalogueOffer | undefined,
  startDate: string,
  paidUntil: string | null,
  byCalendar: boolean,
): string {
  const isAhead =
    paidUntil !== null && isIsoDate(startDate) && isIsoDate(paidUntil) && paidUntil >= startDate
  if (!offer || !isAhead) return startDate
  const mode = byCalendar ? 'calendar' : 'anchored'
  const firstPeriod = firstPeriodAfter(startDate, paidUntil, offer.kind, mode)
  return firstBilledDay(startDate, firstPeriod, offer.kind, mode)
}

/** Puts the price in that the list and the reason give; without a list price it stays as typed. */
export function withPrice(typed: Typed, surroundings: Surroundings): Typed {
  const { listC } = readForm(typed, surroundings)
  if (listC === null) return typed
  const reason = surroundings.index.reasons.get(typed.reasonId ?? 0)
  return { ...typed, priceText: amountForInput(priceAfter(listC, reason)) }
}

/** A subject or a course with one open group leaves nothing to choose. */
export function withOffer(typed: Typed, offer: CatalogueOffer, surroundings: Surroundings): Typed {
  const [only, ...others] = isIsoDate(typed.startDate)
    ? openGroupsOf(surroundings.index, offer.id, typed.startDate)
    : []
  const groups = new Map(
    !isPackKind(offer.kind) && only && others.length === 0 ? [[offer.id, only.id]] : [],
  )
  return withPrice({ ...typed, offerId: offer.id, groups }, surroundings)
}
