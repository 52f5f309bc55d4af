import type { CalendarMonths, MonthsMode } from '../../shared/answers/billing.ts'
import { addMonths, periodOf, periodOn } from '../../shared/periods.ts'
import type { OfferKind } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import { billingOf } from './billing-options.ts'

/** How the months of a new enrolment run; null from its start date. A course has no months. */
export const calendarForNew = (ctx: Service, kind: OfferKind): CalendarMonths | null =>
  kind === 'course' ? null : billingOf(ctx).calendarMonths

export function insertCalendar(
  db: NodeSqliteDb,
  seq: number,
  enrolmentId: number,
  { firstMonth }: CalendarMonths,
): void {
  db.run(
    `INSERT INTO enrolment_months (event_seq, enrolment_id, mode, first_month)
     VALUES (:seq, :enrolmentId, 'calendar', :firstMonth)`,
    { seq, enrolmentId, firstMonth },
  )
}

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

/** The first period that the agreed price holds for. */
export const priceFromPeriod = (firstPeriod: number, kind: OfferKind) =>
  kind === 'course' ? 0 : firstPeriod
