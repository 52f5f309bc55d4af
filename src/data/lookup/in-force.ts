import type { NodeSqliteDb } from '../db/adapter.ts'

/**
 * What holds on a day, among facts that are never changed but followed by newer ones. A price, a
 * fee or a teacher holds from its date on; of two from one date, the one written last. An end is
 * the one written last, whatever its date, and the last day still counts.
 */
export const listPriceOn = (db: NodeSqliteDb, offerId: number, date: string) =>
  db.get<{ amountC: number }>(
    `SELECT amount_c AS amountC
     FROM offer_price
     WHERE offer_id = ? AND valid_from <= ?
     ORDER BY valid_from DESC, id DESC
     LIMIT 1`,
    [offerId, date],
  )?.amountC ?? null

/** The registration fee: 0 where there is none any more, null where none was ever set. */
export const feeOn = (db: NodeSqliteDb, offerId: number, date: string) =>
  db.get<{ amountC: number }>(
    `SELECT amount_c AS amountC
     FROM offer_fee
     WHERE offer_id = ? AND valid_from <= ?
     ORDER BY valid_from DESC, id DESC
     LIMIT 1`,
    [offerId, date],
  )?.amountC ?? null

export const teacherOn = (db: NodeSqliteDb, groupId: number, date: string) =>
  db.get<{ teacherId: number }>(
    `SELECT teacher_id AS teacherId
     FROM group_teacher
     WHERE group_id = ? AND valid_from <= ?
     ORDER BY valid_from DESC, id DESC
     LIMIT 1`,
    [groupId, date],
  )?.teacherId ?? null

export const groupLastDate = (db: NodeSqliteDb, groupId: number) =>
  db.get<{ lastDate: string | null }>(`SELECT ${groupEndSql(':groupId')} AS lastDate`, { groupId })!
    .lastDate

// The same for other queries to take in, so that an end is read in one way only. Each is given the
// column or the value that names what ends, and is NULL where there is no end.

export const groupEndSql = (groupId: string) =>
  `(SELECT last_date FROM group_end WHERE group_id = ${groupId} ORDER BY id DESC LIMIT 1)`

export const enrolmentEndSql = (enrolmentId: string) =>
  `(SELECT last_date FROM enrolment_end WHERE enrolment_id = ${enrolmentId} ORDER BY id DESC LIMIT 1)`

export const attendanceEndSql = (enrolmentGroupId: string) =>
  `(SELECT last_date FROM enrolment_group_end
    WHERE enrolment_group_id = ${enrolmentGroupId} ORDER BY id DESC LIMIT 1)`

/**
 * A row of `enrolment` that runs on the day `:date` or later: one not cancelled, and not ended
 * before that day or before its own start.
 */
export const RUNS_ON_OR_AFTER = `
  NOT EXISTS (SELECT 1 FROM enrolment_cancel WHERE enrolment_id = enrolment.id)
  AND coalesce(${enrolmentEndSql('enrolment.id')} >= max(enrolment.start_date, :date), TRUE)`

/** The attendances of the day `:date`. */
const ATTENDING = `
  FROM enrolment_group
  JOIN enrolment ON enrolment.id = enrolment_group.enrolment_id
  WHERE enrolment_group.from_date <= :date
    AND coalesce(${attendanceEndSql('enrolment_group.id')} >= :date, TRUE)
    AND coalesce(${groupEndSql('enrolment_group.group_id')} >= :date, TRUE)
    AND ${RUNS_ON_OR_AFTER}`

/** The groups that an enrolment attends on a day. */
export const groupsAttendedOn = (db: NodeSqliteDb, enrolmentId: number, date: string) =>
  db
    .all<{ groupId: number }>(
      `SELECT DISTINCT enrolment_group.group_id AS groupId
       ${ATTENDING} AND enrolment_group.enrolment_id = :enrolmentId
       ORDER BY groupId`,
      { enrolmentId, date },
    )
    .map(({ groupId }) => groupId)

/**
 * How many enrolments attend each group on a day. A group that nobody attends isn't there. The "+"
 * has the attendances read in the order in which they are stored: by group it takes twice as long.
 */
export const attendingByGroup = (db: NodeSqliteDb, date: string): ReadonlyMap<number, number> =>
  new Map(
    db
      .all<{ groupId: number; attending: number }>(
        `SELECT enrolment_group.group_id AS groupId,
           count(DISTINCT enrolment_group.enrolment_id) AS attending
         ${ATTENDING}
         GROUP BY +enrolment_group.group_id`,
        { date },
      )
      .map(({ groupId, attending }) => [groupId, attending]),
  )

/** How many enrolments attend a group on a day or later, those that have yet to start included. */
export const attendingFrom = (db: NodeSqliteDb, groupId: number, date: string) =>
  db.get<{ attending: number }>(
    `SELECT count(DISTINCT enrolment_group.enrolment_id) AS attending
     FROM enrolment_group
     JOIN enrolment ON enrolment.id = enrolment_group.enrolment_id
     WHERE enrolment_group.group_id = :groupId
       AND coalesce(${attendanceEndSql('enrolment_group.id')} >= max(from_date, :date), TRUE)
       AND coalesce(${groupEndSql(':groupId')} >= :date, TRUE)
       AND ${RUNS_ON_OR_AFTER}`,
    { groupId, date },
  )!.attending

/** How many enrolments in an offer run on a day or later. */
export const activeEnrolmentsOf = (db: NodeSqliteDb, offerId: number, date: string) =>
  db.get<{ active: number }>(
    `SELECT count(*) AS active
     FROM enrolment
     WHERE offer_id = :offerId AND ${RUNS_ON_OR_AFTER}`,
    { offerId, date },
  )!.active
