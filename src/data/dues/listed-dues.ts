import type { NodeSqliteDb } from '../db/adapter.ts'
import { horizonOf } from './due-plan.ts'
import { DUE_IS_OPEN } from './due-state.ts'

/** An open due that a family is asked for, late or about to fall due. */
export interface ListedDue {
  payerId: number
  studentId: number
  name: string
  nameAlt: string | null
  offerNameFr: string
  offerNameAr: string | null
  period: number
  startDate: string
  /** Null for a course or a registration fee. */
  endDate: string | null
  amountC: number
}

/**
 * The dues to ask a payer for, or every payer. A free student's months are owed for 0, and nobody
 * is asked for them.
 */
export const listedDues = (db: NodeSqliteDb, today: string, payerId: number | null) =>
  db.all<ListedDue>(
    `SELECT student.payer_id AS payerId, student.id AS studentId, student.name,
       student.name_alt AS nameAlt, offer.name_fr AS offerNameFr, offer.name_ar AS offerNameAr,
       due.period, due.start_date AS startDate, due.end_date AS endDate, due.amount_c AS amountC
     FROM json_each(:ids) AS wanted
     JOIN due ON due.id = wanted.value
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     JOIN offer ON offer.id = enrolment.offer_id
     WHERE ${DUE_IS_OPEN} AND due.amount_c > 0 AND due.start_date <= :horizon
     ORDER BY payerId, studentId, startDate, enrolment.id, due.period, due.id`,
    {
      ids: payerId === null ? unpaidIds(db) : idsOfPayer(db, payerId),
      horizon: horizonOf(today),
    },
  )

const idsOfPayer = (db: NodeSqliteDb, payerId: number) =>
  db.get<{ ids: string }>(
    `SELECT json_group_array(due.id) AS ids
     FROM student
     JOIN enrolment ON enrolment.student_id = student.id
     JOIN due ON due.enrolment_id = enrolment.id
     WHERE student.payer_id = ?`,
    [payerId],
  )!.ids

/**
 * Almost every due was paid long ago, and looking each one up would take longer every year. Those
 * that no receipt names come out of one pass over two indexes instead. Those of cancelled receipts
 * are few: CROSS JOIN has the database begin with them.
 */
const unpaidIds = (db: NodeSqliteDb) =>
  db.get<{ ids: string }>(
    `SELECT json_group_array(id) AS ids
     FROM (
       SELECT id FROM due
       EXCEPT SELECT due_id FROM receipt_line
       UNION ALL
       SELECT DISTINCT due_id
       FROM reversal
       CROSS JOIN receipt_line ON receipt_line.receipt_id = reversal.receipt_id
     )`,
  )!.ids
