import type { CalendarMonths, MonthsMode } from '../../shared/answers/billing.ts'
import { addDays } from '../../shared/dates.ts'
import type { OfferKind } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { attendanceEndSql, enrolmentEndSql, groupEndSql } from '../lookup/in-force.ts'

/** All that decides which months an enrolment owes. */
export interface EnrolmentTerms {
  id: number
  kind: OfferKind
  startDate: string
  /** Above 0 when the months before it were paid outside the program. */
  firstPeriod: number
  cancelled: boolean
  /** No month that starts later is owed. */
  lastDay: string | null
  /** How the first calendar month is owed; null when the months run from the start date. */
  calendar: CalendarMonths['firstMonth'] | null
}

/** One group that an enrolment attends or attended. */
interface AttendanceSpan {
  fromDate: string
  ownEnd: string | null
  groupEnd: string | null
}

/** The terms of these enrolments, by id. */
export function termsOf(db: NodeSqliteDb, enrolmentIds: readonly number[]): EnrolmentTerms[] {
  const ids = JSON.stringify(enrolmentIds)
  const attended = Map.groupBy(
    db.all<AttendanceSpan & { enrolmentId: number }>(
      `SELECT enrolment_id AS enrolmentId, from_date AS fromDate,
         ${attendanceEndSql('enrolment_group.id')} AS ownEnd,
         ${groupEndSql('enrolment_group.group_id')} AS groupEnd
       FROM json_each(?) AS wanted
       JOIN enrolment_group ON enrolment_id = wanted.value`,
      [ids],
    ),
    ({ enrolmentId }) => enrolmentId,
  )
  return db
    .all<
      Omit<EnrolmentTerms, 'cancelled' | 'lastDay'> & { cancelled: 0 | 1; ownEnd: string | null }
    >(
      `SELECT enrolment.id, offer.kind, start_date AS startDate, first_period AS firstPeriod,
         EXISTS (SELECT 1 FROM enrolment_cancel WHERE enrolment_id = enrolment.id) AS cancelled,
         ${enrolmentEndSql('enrolment.id')} AS ownEnd,
         (SELECT first_month FROM enrolment_months WHERE enrolment_id = enrolment.id) AS calendar
       FROM json_each(?) AS wanted
       JOIN enrolment ON enrolment.id = wanted.value
       JOIN offer ON offer.id = offer_id
       ORDER BY enrolment.id`,
      [ids],
    )
    .map(({ ownEnd, cancelled, ...terms }) => ({
      ...terms,
      cancelled: cancelled === 1,
      lastDay: lastDayInForce(terms.startDate, ownEnd, attended.get(terms.id) ?? []),
    }))
}

/**
 * The last day on which an enrolment is billed: its own end or, when it comes sooner, the day on
 * which the last group it attended stopped.
 */
export function lastDayInForce(
  startDate: string,
  ownEnd: string | null,
  spans: readonly AttendanceSpan[],
): string | null {
  return earlierOf(ownEnd, groupsStop(startDate, spans))
}

/** Null while a group still runs, and for a pack that never had one. */
function groupsStop(startDate: string, spans: readonly AttendanceSpan[]): string | null {
  if (spans.length === 0) return null
  let last = addDays(startDate, -1)
  for (const { fromDate, ownEnd, groupEnd } of spans) {
    const stop = earlierOf(ownEnd, groupEnd)
    if (stop === null) return null
    const wasAttended = stop >= fromDate
    if (wasAttended && stop > last) last = stop
  }
  return last
}

function earlierOf(a: string | null, b: string | null): string | null {
  if (a === null || b === null) return a ?? b
  return a < b ? a : b
}

export const monthsModeOf = ({ calendar }: Pick<EnrolmentTerms, 'calendar'>): MonthsMode =>
  calendar ? 'calendar' : 'anchored'

/** The same for the enrolment that a column of another query names. */
export const monthsModeSql = (enrolmentId: string) =>
  `iif(EXISTS (SELECT 1 FROM enrolment_months WHERE enrolment_id = ${enrolmentId}),
     'calendar', 'anchored')`

/** Whether a month that starts on this day is owed at all, sooner or later. */
export const isInForce = ({ lastDay }: EnrolmentTerms, startDate: string) =>
  lastDay === null || startDate <= lastDay
