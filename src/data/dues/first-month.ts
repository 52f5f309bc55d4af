import type { CalendarMonths } from '../../shared/answers/billing.ts'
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

/** The first period that the agreed price holds for. */
export const priceFromPeriod = (firstPeriod: number, kind: OfferKind) =>
  kind === 'course' ? 0 : firstPeriod
