/*
 * Reads students' enrolments and turns each stored row into the view that is shown. One query
 * fetches the enrolments; then each gets its status, its price and its groups, the last two by a
 * query of their own. Nothing is stored about being active or ended: that is worked out from the
 * end date and the day passed in.
 */
import type { AttendanceView, EnrolmentView } from '../../shared/answers/enrolment.ts'
import { periodOn } from '../../shared/periods.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { monthsModeSql } from '../dues/terms.ts'
import { attendanceEndSql, enrolmentEndSql } from '../lookup/in-force.ts'

/** Every enrolment of these students as it stands today, the newest first. */
export function enrolmentViewsOf(
  db: NodeSqliteDb,
  studentIds: readonly number[],
  today: string,
): EnrolmentView[] {
  if (studentIds.length === 0) return []
  // Cancellations are joined with a LEFT JOIN, so enrolments without one stay in the result with
  // cancelled at 0.
  const enrolments = db.all<StoredEnrolment>(
    `SELECT enrolment.id, student_id AS studentId, offer_id AS offerId, start_date AS startDate,
       first_period AS firstPeriod, parts, origin,
       ${monthsModeSql('enrolment.id')} AS months,
       enrolment_cancel.id IS NOT NULL AS cancelled,
       ${enrolmentEndSql('enrolment.id')} AS lastDate,
       at_ms AS createdAtMs, biz_date AS createdOn
     FROM enrolment
     JOIN event ON event.seq = enrolment.event_seq
     LEFT JOIN enrolment_cancel ON enrolment_cancel.enrolment_id = enrolment.id
     WHERE student_id IN (SELECT value FROM json_each(?))
     ORDER BY enrolment.id DESC`,
    [JSON.stringify(studentIds)],
  )
  return enrolments.map(({ firstPeriod, cancelled, ...enrolment }) => {
    // Without a month for today, counting starts at 0. The price is then looked up no earlier than
    // the first owed month: month 0 with a firstPeriod of 2 shows the price for month 2.
    const month = periodOn(enrolment.startDate, today, enrolment.months) ?? 0
    // Cancelled is tested first, so a cancelled enrolment that also has an end date shows as
    // cancelled.
    return {
      ...enrolment,
      status: cancelled ? 'cancelled' : hasEnded(enrolment, today) ? 'ended' : 'active',
      ...priceShown(db, enrolment.id, Math.max(month, firstPeriod)),
      groups: attendancesShown(db, enrolment.id),
    }
  })
}

type StoredEnrolment = Omit<EnrolmentView, 'status' | 'groups' | keyof Price> & {
  firstPeriod: number
  cancelled: 0 | 1
}
/**
 * priceShown puts rows whose from_period has been reached first, then the latest from_period, then
 * the newest id. With prices from months 0 and 3, month 2 shows the first and month 4 the second.
 * An enrolment without a price row shows zeros.
 */
type Price = Pick<EnrolmentView, 'priceC' | 'listC' | 'reasonId'>

/** An enrolment ended before its start never ran, even while that start lies ahead. */
const hasEnded = (
  { lastDate, startDate }: Pick<EnrolmentView, 'lastDate' | 'startDate'>,
  today: string,
) => lastDate !== null && (lastDate < today || lastDate < startDate)

/** The price agreed for a month or, before any month is owed, the first one to come. */
const priceShown = (db: NodeSqliteDb, enrolmentId: number, period: number): Price =>
  db.get<Price>(
    `SELECT amount_c AS priceC, list_c AS listC, reason_id AS reasonId
     FROM enrolment_price
     WHERE enrolment_id = ?
     ORDER BY from_period <= ? DESC, from_period DESC, id DESC
     LIMIT 1`,
    [enrolmentId, period],
  ) ?? { priceC: 0, listC: 0, reasonId: null }

/**
 * Groups that the enrolment has left are listed too, with their lastDate, in the order they were
 * added.
 */
const attendancesShown = (db: NodeSqliteDb, enrolmentId: number) =>
  db.all<AttendanceView>(
    `SELECT id, group_id AS groupId, from_date AS fromDate,
       ${attendanceEndSql('enrolment_group.id')} AS lastDate
     FROM enrolment_group
     WHERE enrolment_id = ?
     ORDER BY id`,
    [enrolmentId],
  )
