import type { MonthsMode } from './answers/billing.ts'
import { addMonths, periodOf, periodOn } from './periods.ts'
import type { OfferKind } from './types/limits.ts'

const PAID_UNTIL_AHEAD_MONTHS = 12

export const paidUntilTooFar = (paidUntil: string, today: string) =>
  paidUntil > addMonths(today, PAID_UNTIL_AHEAD_MONTHS)

/**
 * The first month owed here when the months up to a day were paid outside the program. The month
 * of that day counts as paid. The kind is unknown while an imported offer has no match.
 */
export function firstPeriodAfter(
  startDate: string,
  paidUntil: string | null,
  kind: OfferKind | undefined,
  mode: MonthsMode,
): number {
  if (paidUntil === null || paidUntil < startDate) return 0
  return kind === 'course' ? 1 : periodOn(startDate, paidUntil, mode)! + 1
}

/** The day whose list price the agreed price is compared with. */
export const firstBilledDay = (
  startDate: string,
  firstPeriod: number,
  kind: OfferKind,
  mode: MonthsMode,
) => (kind === 'course' ? startDate : periodOf(startDate, firstPeriod, mode).start)
