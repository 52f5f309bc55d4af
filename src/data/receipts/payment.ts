/*
 * Turns the dues that a payer settles, and the months they pay ahead, into one numbered receipt.
 * The plan checks the request, then fixes the cash day, the number, the lines and the total
 * without writing. The run carries out exactly that plan, in an order where each row finds the
 * rows it refers to. Ids and number are chosen in the plan so that the entry can name them, and
 * the run has to use the same ones.
 */
import type { ReceiptView } from '../../shared/answers/receipts.ts'
import { addDays } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import { sumC } from '../../shared/sums.ts'
import type { Input } from '../../shared/types/channels.ts'
import { PAPER_BACK_DAYS_SECRETARY, RECEIPT_LINES_MAX } from '../../shared/types/limits.ts'
import type { PaymentMethod } from '../../shared/types/rules.ts'
import { type CashDay, cashDayFor, cashDayForPaper, openCashDay } from '../cash/cash-day.ts'
import { insertMovement } from '../cash/movements.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { billingOf } from '../dues/billing-options.ts'
import { requireCurrentItem } from '../lookup/items.ts'
import { requirePayer } from '../lookup/people.ts'
import { receiptOfWrite } from '../lookup/receipt-views.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'
import { sharesOfPayment, writeShares } from '../teachers/earnings.ts'
import { type PaidDue, planAhead, requireDues, writeAhead } from './paid-dues.ts'
import { nextReceiptNumber, type ReceiptNumber, takeReceiptNumber } from './receipt-number.ts'

/** Takes a payment at the desk: one receipt, which pays each of its dues in full. */
export const takePayment = (input: Input<'pay.create'>, ctx: Service): ReceiptView =>
  plannedWrite(
    ctx,
    'pay.created',
    input,
    (now) => planPayment(ctx, input, now),
    (seq) => receiptOfWrite(ctx.db, seq),
  )

function planPayment(ctx: Service, input: Input<'pay.create'>, now: Now): Plan {
  const { db } = ctx
  const { payerId, dueIds, paper, method = { kind: 'cash' }, ahead } = input
  requirePayer(db, payerId)
  // A due named twice would become two lines and be paid twice. With [4, 4] the set holds 1 and
  // the list 2, so the request is refused.
  if (new Set(dueIds).size < dueIds.length) throw new AppFailure('invalid_input')
  if (paper) requirePaperDate(ctx, now.today, paper.date)
  requireMethod(ctx, method)
  const asked = requireDues(db, payerId, dueIds)
  const months = planAhead(ctx, now.today, input)
  // The limit holds for open dues and months ahead together, and can only be checked once the
  // months are counted out.
  if (asked.length + months.length > RECEIPT_LINES_MAX) throw new AppFailure('invalid_input')

  const cashDay = paper ? cashDayForPaper(ctx, now, paper.date) : cashDayFor(ctx, now)
  // The number is asked for the cash day's date, which for a paper receipt need not be today.
  const number = nextReceiptNumber(db, cashDay.bizDate)
  const receiptId = nextId(db, 'receipt')
  // Keeps each student's lines together, then each enrolment's, with the earliest period first.
  // Student 4 with enrolment 9 comes before student 6 with enrolment 2.
  const lines = [...asked, ...months].toSorted(
    (a, b) => a.studentId - b.studentId || a.enrolmentId - b.enrolmentId || a.period - b.period,
  )
  const totalC = sumC(lines)
  // The caller may send the total it showed. If an amount has changed since, the payment is
  // refused rather than taken for another sum. Without a total in the request there is nothing to
  // compare.
  if (input.totalC !== undefined && input.totalC !== totalC) throw new AppFailure('total_changed')

  return {
    detail: {
      receiptId,
      ...number,
      payerId,
      totalC,
      dueIds: lines.map(({ dueId }) => dueId),
      cashPeriodId: cashDay.id,
      paper,
      method,
      ...(ahead && { ahead }),
    },
    run: (seq) => {
      openCashDay(db, seq, cashDay)
      // Months paid ahead have no row until now. They are written before the lines, which refer to
      // them by the ids that the plan gave out. The fees that come with them are handed back for
      // the entry's detail and are not on this receipt.
      const fees = writeAhead(ctx, seq, months)
      takeReceiptNumber(db, number)
      const receipt = { id: receiptId, ...number, payerId, totalC, paper }
      insertReceipt(db, seq, cashDay, receipt)
      insertLines(db, seq, receiptId, lines)
      writeMethod(db, seq, cashDay, receipt, method)
      writeShares(db, seq, receiptId, sharesOfPayment(db, lines, cashDay.bizDate))
      // Has to come after the lines, since it reads them back from the table to find the names.
      keepPrintedNames(db, receiptId)
      return fees
    },
  }
}

function requirePaperDate(ctx: Service, today: string, date: string): void {
  // Dates are compared as text, which works because they are written year first, with fixed
  // widths.
  if (date > today) throw new AppFailure('date_not_allowed')
  // The earliest day allowed is itself still accepted. If the limit were 7 days, on the 20th a
  // paper of the 13th would pass and one of the 12th would need the admin.
  if (roleOf(ctx) !== 'admin' && date < addDays(today, -PAPER_BACK_DAYS_SECRETARY)) {
    throw new AppFailure('paper_too_old')
  }
}

function requireMethod(ctx: Service, method: PaymentMethod): void {
  if (method.kind === 'cash') return
  // Cash is accepted before this line, so the settings can switch off only the other methods.
  if (!billingOf(ctx).methods[method.kind]) throw new AppFailure('method_off')
  if (method.kind === 'cheque') requireCurrentItem(ctx.db, 'bank', method.bankId)
}

interface Receipt extends ReceiptNumber {
  id: number
  payerId: number
  totalC: number
  paper: Input<'pay.create'>['paper']
}

function insertReceipt(
  db: NodeSqliteDb,
  seq: number,
  cashDay: CashDay,
  { paper, ...receipt }: Receipt,
): void {
  db.run(
    `INSERT INTO receipt
       (id, event_seq, year, no, payer_id, cash_period_id, total_c, paper_date, paper_no)
     VALUES
       (:id, :seq, :year, :no, :payerId, :cashPeriodId, :totalC, :paperDate, :paperNo)`,
    {
      ...receipt,
      seq,
      cashPeriodId: cashDay.id,
      paperDate: paper?.date ?? null,
      paperNo: paper?.no ?? null,
    },
  )
}

function insertLines(
  db: NodeSqliteDb,
  seq: number,
  receiptId: number,
  lines: readonly PaidDue[],
): void {
  // Each line stores its own amount, so the receipt keeps what was paid whatever later happens to
  // the due.
  for (const { dueId, amountC } of lines) {
    db.run(
      `INSERT INTO receipt_line (event_seq, receipt_id, due_id, amount_c)
       VALUES (:seq, :receiptId, :dueId, :amountC)`,
      { seq, receiptId, dueId, amountC },
    )
  }
}

/** Cash goes into the box. A cheque or a transfer never does. */
function writeMethod(
  db: NodeSqliteDb,
  seq: number,
  cashDay: CashDay,
  { id: receiptId, totalC }: Receipt,
  method: PaymentMethod,
): void {
  // Cash leaves a movement and no row in receipt_method. The other methods do the reverse, so a
  // payment is recorded in one of the two places.
  if (method.kind === 'cash') {
    insertMovement(db, seq, cashDay, { kind: 'receipt', amountC: totalC, receiptId })
    return
  }
  // Both kinds share the ref column: a cheque puts its number there beside its bank, a transfer
  // its reference with no bank.
  const [bankId, ref] =
    method.kind === 'cheque' ? [method.bankId, method.chequeNo] : [null, method.reference]
  db.run(
    `INSERT INTO receipt_method (event_seq, receipt_id, method, bank_id, ref)
     VALUES (:seq, :receiptId, :method, :bankId, :ref)`,
    { seq, receiptId, method: method.kind, bankId, ref },
  )
}

/** Copies what the receipt prints, so that a later duplicate shows the same names. */
function keepPrintedNames(db: NodeSqliteDb, receiptId: number): void {
  db.run(
    `INSERT INTO receipt_name (receipt_id, payer_name, payer_name_alt)
     SELECT receipt.id, payer.name, payer.name_alt
     FROM receipt
     JOIN payer ON payer.id = receipt.payer_id
     WHERE receipt.id = ?`,
    [receiptId],
  )
  // The names hang on the line's own id, one row for each line. A student with three lines is
  // therefore copied three times.
  db.run(
    `INSERT INTO receipt_line_name
       (line_id, student_name, student_name_alt, offer_name_fr, offer_name_ar)
     SELECT receipt_line.id, student.name, student.name_alt, offer.name_fr, offer.name_ar
     FROM receipt_line
     JOIN due ON due.id = receipt_line.due_id
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     JOIN offer ON offer.id = enrolment.offer_id
     WHERE receipt_line.receipt_id = ?`,
    [receiptId],
  )
}
