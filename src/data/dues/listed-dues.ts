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
 * The dues to ask a payer for, or every payer. A free student's months are owed for 0 and nobody is
 * asked for them.
 *
 * Almost every due was paid long ago. So those of all payers are first narrowed down to what may be
 * open, in one pass over two indexes: the dues that no receipt names, and those of the few receipts
 * that were cancelled.
 */
export const listedDues = (db: NodeSqliteDb, today: string, payerId: number | null) =>
  db.all<ListedDue>(
    `WITH candidate (id) AS (
       SELECT id FROM due WHERE :payerId IS NULL
       EXCEPT SELECT due_id FROM receipt_line
       UNION
       SELECT due_id
       FROM reversal
       JOIN receipt_line ON receipt_line.receipt_id = reversal.receipt_id
       WHERE :payerId IS NULL
       UNION
       SELECT due.id
       FROM student
       JOIN enrolment ON enrolment.student_id = student.id
       JOIN due ON due.enrolment_id = enrolment.id
       WHERE student.payer_id = :payerId
     )
     SELECT student.payer_id AS payerId, student.id AS studentId, student.name,
       student.name_alt AS nameAlt, offer.name_fr AS offerNameFr, offer.name_ar AS offerNameAr,
       due.period, due.start_date AS startDate, due.end_date AS endDate, due.amount_c AS amountC
     FROM candidate
     JOIN due ON due.id = candidate.id
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     JOIN offer ON offer.id = enrolment.offer_id
     WHERE ${DUE_IS_OPEN} AND due.amount_c > 0 AND due.start_date <= :horizon
     ORDER BY payerId, studentId, startDate, enrolment.id, due.period, due.id`,
    { payerId, horizon: horizonOf(today) },
  )
