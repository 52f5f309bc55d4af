/*
 * Builds the account of one payer as a list of signed amounts. One query turns dues, payments,
 * cancellations and waivers into rows of the same shape, and the code after it folds the receipt
 * columns into one object and adds the fee year. The payer, the late amount and today come from
 * the shared dues code, not from these rows.
 */
import type { PayerStatement, StatementLine } from '../../shared/answers/reports.ts'
import { receiptNumber } from '../../shared/formats.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import { payerDuesOf } from '../dues/payer-dues.ts'
import { feeYearsOf } from '../lookup/fee-years.ts'
import type { Service } from '../service.ts'

/**
 * All that changed what a family owes, in the order of its dates. Added up from the top, the
 * amounts give what was owed at each line, and at the last one what is owed still.
 */
export function familyStatement(ctx: Service, payerId: number): PayerStatement {
  const { payer, lateC, today } = payerDuesOf(ctx, payerId)
  const feeYear = feeYearsOf(ctx.db)
  // A due and a cancellation add to what is owed, a payment and a waiver take from it. An ordinary
  // month counts from its start even if that lies ahead; a fee or a replacement counts from its
  // entry's day if that is later, so a September due replaced on the 17th appears on the 17th.
  // Within one entry the ranks put the waiver of the old due before the new due.
  const rows = ctx.db.all<StatementRow>(
    `WITH owed AS (
       SELECT due.id, due.event_seq, due.period, due.start_date, due.end_date, due.amount_c,
         due.replaces_id, student.name AS student_name, offer.name_fr, offer.name_ar
       FROM student
       JOIN enrolment ON enrolment.student_id = student.id
       JOIN due ON due.enrolment_id = enrolment.id
       JOIN offer ON offer.id = enrolment.offer_id
       WHERE student.payer_id = :payerId
     ),
     paid AS (
       SELECT receipt_line.id, receipt_line.event_seq, receipt_line.due_id, receipt_line.amount_c,
         receipt.id AS receipt_id, receipt.year, receipt.no, cash_period.biz_date
       FROM receipt
       JOIN cash_period ON cash_period.id = receipt.cash_period_id
       JOIN receipt_line ON receipt_line.receipt_id = receipt.id
       WHERE receipt.payer_id = :payerId
     ),
     -- On one date the entries follow each other, and within an entry its lines by rank.
     line AS (
       SELECT 'payment' AS kind, 1 AS rank, biz_date AS date, event_seq, id, due_id,
         -amount_c AS amount_c, receipt_id, year, no
       FROM paid
       UNION ALL
       SELECT 'cancellation', 2, cash_period.biz_date, reversal.event_seq, paid.id, due_id,
         amount_c, paid.receipt_id, year, no
       FROM paid
       JOIN reversal ON reversal.receipt_id = paid.receipt_id
       JOIN cash_period ON cash_period.id = reversal.cash_period_id
       UNION ALL
       SELECT 'waiver', 3, event.biz_date, due_waiver.event_seq, due_waiver.id, owed.id,
         -amount_c, NULL, NULL, NULL
       FROM owed
       JOIN due_waiver ON due_waiver.due_id = owed.id
       JOIN event ON event.seq = due_waiver.event_seq
       UNION ALL
       -- What is first asked for after it began, a fee or a correction, counts from that day.
       SELECT 'due', 4,
         iif(replaces_id IS NULL AND period < :fees, start_date, max(start_date, event.biz_date)),
         event_seq, id, id, amount_c, NULL, NULL, NULL
       FROM owed
       JOIN event ON event.seq = owed.event_seq
     )
     SELECT line.date, line.kind, owed.student_name AS studentName, owed.name_fr AS offerNameFr,
       owed.name_ar AS offerNameAr, owed.period, owed.start_date AS startDate,
       owed.end_date AS endDate, line.amount_c AS amountC, line.receipt_id AS receiptId, line.year,
       line.no
     FROM line
     JOIN owed ON owed.id = line.due_id
     ORDER BY line.date, line.event_seq, line.rank, line.id`,
    { payerId, fees: FEE_PERIOD_BASE },
  )
  // The receipt columns are taken out of the spread so that they do not reach the answer beside
  // the receipt object. Dues and waivers select NULL for them and get a null receipt.
  const lines = rows.map(({ receiptId, year, no, ...line }): StatementLine => ({
    ...line,
    receipt: receiptId === null ? null : { id: receiptId, number: receiptNumber(year, no) },
    fee: feeYear(line.period),
  }))
  // The late amount is not the sum of the lines: a due that starts after today is listed and
  // added, yet is not late.
  return { payer, lines, lateC, today }
}

/**
 * The union ties the three columns together, so testing the receipt id for null also tells the
 * compiler that year and number are present.
 */
type StatementRow = Omit<StatementLine, 'receipt' | 'fee'> &
  ({ receiptId: number; year: number; no: number } | { receiptId: null; year: null; no: null })
