import type { NodeSqliteDb } from '../db/adapter.ts'

// All that the teachers' pay reads of receipts and dues.

/** What one line of a payment pays: a due in full. */
export interface PaidLine {
  dueId: number
  amountC: number
}

/** A month, a course or a registration fee, and among how many subjects its price is shared. */
export const paidDue = (db: NodeSqliteDb, dueId: number) =>
  db.get<{ enrolmentId: number; period: number; startDate: string; parts: number }>(
    `SELECT enrolment_id AS enrolmentId, period, due.start_date AS startDate, parts
     FROM due
     JOIN enrolment ON enrolment.id = enrolment_id
     WHERE due.id = ?`,
    [dueId],
  )

/** A line whose receipt stands, with the day on which it was paid: that of the receipt's cash day. */
export const standingLine = (db: NodeSqliteDb, receiptLineId: number) =>
  db.get<PaidLine & { paidOn: string }>(
    `SELECT due_id AS dueId, amount_c AS amountC, biz_date AS paidOn
     FROM receipt_line
     JOIN receipt ON receipt.id = receipt_id
     JOIN cash_period ON cash_period.id = cash_period_id
     WHERE receipt_line.id = ?
       AND NOT EXISTS (SELECT 1 FROM reversal WHERE reversal.receipt_id = receipt.id)`,
    [receiptLineId],
  )

export const linesOfReceipt = (db: NodeSqliteDb, receiptId: number) =>
  db.all<{ id: number; dueId: number }>(
    'SELECT id, due_id AS dueId FROM receipt_line WHERE receipt_id = ? ORDER BY id',
    [receiptId],
  )

/** Every line that ever paid a due of this enrolment from that day on. */
export const linesOfEnrolment = (db: NodeSqliteDb, enrolmentId: number, from: string) =>
  db
    .all<{ id: number }>(
      `SELECT receipt_line.id
       FROM due
       JOIN receipt_line ON due_id = due.id
       WHERE enrolment_id = ? AND start_date >= ?
       ORDER BY receipt_line.id`,
      [enrolmentId, from],
    )
    .map(({ id }) => id)

/** The same for every enrolment that ever attended this group. */
export const linesOfGroup = (db: NodeSqliteDb, groupId: number, from: string) =>
  db
    .all<{ id: number }>(
      `SELECT receipt_line.id
       FROM due
       JOIN receipt_line ON due_id = due.id
       WHERE enrolment_id IN (SELECT enrolment_id FROM enrolment_group WHERE group_id = ?)
         AND start_date >= ?
       ORDER BY receipt_line.id`,
      [groupId, from],
    )
    .map(({ id }) => id)
