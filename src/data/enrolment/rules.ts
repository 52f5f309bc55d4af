import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { termsOf } from '../dues/terms.ts'
import {
  attendanceEndSql,
  enrolmentEndSql,
  groupLastDate,
  RUNS_ON_OR_AFTER,
} from '../lookup/in-force.ts'
import { packItems, requireCurrentItem } from '../lookup/items.ts'

/** How far from today the secretary may start, and how far she may end. */
export const START_WINDOW = { back: 7, ahead: 30 }
export const END_WINDOW = { back: 1, ahead: 30 }

export interface Enrolment {
  id: number
  studentId: number
  offerId: number
  startDate: string
  /** How many groups it may attend at once. */
  parts: number
  createdOn: string
  /** Its own end, whatever its groups do. */
  lastDate: string | null
  cancelled: 0 | 1
}

export function requireEnrolment(db: NodeSqliteDb, enrolmentId: number): Enrolment {
  const enrolment = db.get<Enrolment>(
    `SELECT id, student_id AS studentId, offer_id AS offerId, start_date AS startDate, parts,
       (SELECT biz_date FROM event WHERE seq = event_seq) AS createdOn,
       ${enrolmentEndSql('enrolment.id')} AS lastDate,
       EXISTS (SELECT 1 FROM enrolment_cancel WHERE enrolment_id = enrolment.id) AS cancelled
     FROM enrolment
     WHERE id = ?`,
    [enrolmentId],
  )
  if (!enrolment) throw new AppFailure('not_found')
  return enrolment
}

export function requireNotCancelled({ cancelled }: Enrolment): void {
  if (cancelled) throw new AppFailure('enrolment_closed')
}

export function requireOpen(enrolment: Enrolment): void {
  requireNotCancelled(enrolment)
  if (enrolment.lastDate !== null) throw new AppFailure('enrolment_closed')
}

/** One group that an enrolment attends, or attended, from a day on. */
export interface Attendance {
  id: number
  enrolmentId: number
  groupId: number
  /** What the group teaches. */
  offerId: number
  fromDate: string
  /** Its own end, whatever the group does. */
  lastDate: string | null
}

export function requireAttendance(db: NodeSqliteDb, attendanceId: number): Attendance {
  const found = db.get<{ enrolmentId: number }>(
    'SELECT enrolment_id AS enrolmentId FROM enrolment_group WHERE id = ?',
    [attendanceId],
  )
  if (!found) throw new AppFailure('not_found')
  return attendancesOf(db, found.enrolmentId).find(({ id }) => id === attendanceId)!
}

export const attendancesOf = (db: NodeSqliteDb, enrolmentId: number) =>
  db.all<Attendance>(
    `SELECT enrolment_group.id, enrolment_id AS enrolmentId, group_id AS groupId,
       offer_id AS offerId, from_date AS fromDate,
       ${attendanceEndSql('enrolment_group.id')} AS lastDate
     FROM enrolment_group
     JOIN class_group ON class_group.id = group_id
     WHERE enrolment_id = ?
     ORDER BY enrolment_group.id`,
    [enrolmentId],
  )

export const neverAttended = ({ fromDate, lastDate }: Attendance) =>
  lastDate !== null && lastDate < fromDate

export function insertAttendance(
  db: NodeSqliteDb,
  seq: number,
  enrolmentId: number,
  groupId: number,
  fromDate: string,
): void {
  db.run(
    `INSERT INTO enrolment_group (event_seq, enrolment_id, group_id, from_date)
     VALUES (:seq, :enrolmentId, :groupId, :fromDate)`,
    { seq, enrolmentId, groupId, fromDate },
  )
}

/** Everybody who was ever enrolled in the offer, cancelled enrolments included. */
export const studentsEverIn = (db: NodeSqliteDb, offerId: number) =>
  db
    .all<{ id: number }>(
      'SELECT DISTINCT student_id AS id FROM enrolment WHERE offer_id = ? ORDER BY id',
      [offerId],
    )
    .map(({ id }) => id)

/** The subjects whose groups an enrolment in the offer may attend. */
export function subjectsOf(db: NodeSqliteDb, offerId: number): number[] {
  const subjects = packItems(db, offerId).toSorted((a, b) => a - b)
  return subjects.length > 0 ? subjects : [offerId]
}

export interface Group {
  id: number
  offerId: number
  lastDate: string | null
}

export function requireGroup(db: NodeSqliteDb, groupId: number): Group {
  const { id, offerId } = requireCurrentItem(db, 'class_group', groupId)
  return { id, offerId, lastDate: groupLastDate(db, groupId) }
}

export function requireGroupFits(
  { offerId, lastDate }: Group,
  subjects: readonly number[],
  fromDate: string,
): void {
  if (!subjects.includes(offerId)) throw new AppFailure('group_not_in_offer')
  if (lastDate !== null && lastDate < fromDate) throw new AppFailure('group_ended')
}

/** Refuses a group too many at any time in a span of days, and a second group of one subject. */
export function requireRoom(
  db: NodeSqliteDb,
  { id, parts }: Enrolment,
  { offerId }: Pick<Group, 'offerId'>,
  { from, until, leaving }: { from: string; until?: string | null; leaving?: number },
): void {
  const meanwhile = attendancesOf(db, id).filter(
    (attendance) =>
      attendance.id !== leaving &&
      !neverAttended(attendance) &&
      (attendance.lastDate === null || attendance.lastDate >= from) &&
      (!until || attendance.fromDate <= until),
  )
  if (meanwhile.length >= parts) throw new AppFailure('too_many_groups', { parts })
  if (meanwhile.some((attendance) => attendance.offerId === offerId)) {
    throw new AppFailure('one_group_per_subject')
  }
}

/**
 * Does another enrolment of the student in the offer still run on that day, or start later? One
 * whose groups have all stopped doesn't count. `exceptSeq` leaves out what one entry wrote.
 */
export function alreadyEnrolled(
  db: NodeSqliteDb,
  { studentId, offerId, startDate }: Pick<Enrolment, 'studentId' | 'offerId' | 'startDate'>,
  exceptSeq: number | null = null,
): boolean {
  // A student has a few enrolments and an offer thousands, which the database can't know by itself.
  const others = db.all<{ id: number }>(
    `SELECT id
     FROM enrolment INDEXED BY enrolment_student
     WHERE student_id = :studentId AND offer_id = :offerId AND event_seq IS NOT :exceptSeq
       AND ${RUNS_ON_OR_AFTER}`,
    { studentId, offerId, date: startDate, exceptSeq },
  )
  if (others.length === 0) return false
  const ids = others.map(({ id }) => id)
  return termsOf(db, ids).some(({ lastDay }) => lastDay === null || lastDay >= startDate)
}
