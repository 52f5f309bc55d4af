/*
 * Turns reversals, paper receipts, expenses and cash closes of a range of entries into attention
 * items. Each function is one query and one mapping, with no state between them. Column aliases
 * match the item's field names: the mapping picks out the item's own fields. For expenses and
 * closes the rest of the row becomes the facts, so a column added to those queries lands in the
 * facts as well. The two receipt queries share their columns through RECEIPT and their shaping
 * through receiptFields.
 */
import type { ReversalFacts } from '../../shared/answers/attention.ts'
import { receiptNumber } from '../../shared/formats.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Entries, Found, Row } from './source.ts'

/**
 * The seq is that of the reversal's entry, so the item appears on the day of the reversal, while
 * paidOn is the business day of the original payment. A receipt without a row in receipt_method
 * counts as cash; an inner join there would lose it.
 */
export const reversals = (db: NodeSqliteDb, entries: Entries): Found[] =>
  db
    .all<ReceiptRow & ReversalFacts & { cancelledBy: 'void' | 'refund'; reasonId: number }>(
      `SELECT reversal.event_seq AS seq, reversal.kind AS cancelledBy,
         reversal.reason_id AS reasonId, cash_period.biz_date AS paidOn,
         coalesce(receipt_method.method, 'cash') AS method, ${RECEIPT}
       FROM reversal
       JOIN receipt ON receipt.id = reversal.receipt_id
       JOIN payer ON payer.id = receipt.payer_id
       JOIN cash_period ON cash_period.id = receipt.cash_period_id
       LEFT JOIN receipt_method ON receipt_method.receipt_id = receipt.id
       WHERE reversal.event_seq BETWEEN :first AND :last
       ORDER BY reversal.id`,
      { ...entries },
    )
    .map(({ cancelledBy, reasonId, paidOn, method, ...receipt }) => ({
      ...receiptFields(receipt),
      kind: cancelledBy === 'void' ? 'receipt_void' : 'receipt_refund',
      reasonId,
      facts: { paidOn, method },
    }))

/** Payments written on paper and typed later. */
export const paperReceipts = (db: NodeSqliteDb, entries: Entries): Found[] =>
  db
    .all<ReceiptRow & Row<'paper_receipt', never>>(
      `SELECT receipt.event_seq AS seq, receipt.paper_date AS paperDate,
         receipt.paper_no AS paperNo, cash_period.biz_date AS paidOn, ${RECEIPT}
       FROM receipt
       JOIN payer ON payer.id = receipt.payer_id
       JOIN cash_period ON cash_period.id = receipt.cash_period_id
       WHERE receipt.event_seq BETWEEN :first AND :last AND receipt.paper_date IS NOT NULL
       ORDER BY receipt.id`,
      { ...entries },
    )
    .map(({ paperDate, paperNo, paidOn, ...receipt }) => ({
      ...receiptFields(receipt),
      kind: 'paper_receipt',
      facts: { paperDate, paperNo, paidOn },
    }))

/**
 * A query that splices this in must join receipt and payer under exactly these names. The aliases
 * must stay in step with ReceiptRow, since the compiler does not look inside the SQL.
 */
const RECEIPT = `receipt.total_c AS amountC, receipt.id AS receiptId, receipt.year, receipt.no,
  payer.id AS payerId, payer.name AS payerName`

/**
 * What RECEIPT selects, plus the seq that each query chooses for itself: the reversal's entry in
 * one, the receipt's own in the other.
 */
interface ReceiptRow {
  seq: number
  amountC: number
  receiptId: number
  year: number
  no: number
  payerId: number
  payerName: string
}

/**
 * Nests the flat payer and receipt columns as the item wants them. Callers spread the result and
 * add kind and facts themselves.
 */
const receiptFields = ({ seq, amountC, receiptId, year, no, payerId, payerName }: ReceiptRow) => ({
  seq,
  amountC,
  payer: { id: payerId, name: payerName },
  receipt: { id: receiptId, number: receiptNumber(year, no) },
})

/** An expense is held against the limit of its own day, whatever the limit is now. */
export const expensesAboveLimit = (db: NodeSqliteDb, entries: Entries): Found[] =>
  db
    .all<Row<'expense_above_limit', 'amountC'>>(
      `SELECT event_seq AS seq, -amount_c AS amountC, limit_c AS limitC,
         expense_kind_id AS expenseKindId, id AS movementId
       FROM cash_movement
       WHERE event_seq BETWEEN :first AND :last AND kind = 'expense' AND -amount_c > limit_c
       ORDER BY id`,
      { ...entries },
    )
    .map(({ seq, amountC, ...facts }) => ({ seq, kind: 'expense_above_limit', amountC, facts }))

/**
 * The table is joined to itself: the cancelling movement gives the entry, amount and reason, the
 * cancelled one gives the expense kind and the day in expenseOn. Movements that cancel nothing
 * have no partner and drop out. The amount is passed on with its stored sign, unlike in
 * expensesAboveLimit, which negates it: there a stored -15000 against a limit of 10000 is told as
 * 15000.
 */
export const expensesCancelled = (db: NodeSqliteDb, entries: Entries): Found[] =>
  db
    .all<Row<'expense_cancelled', 'amountC' | 'reasonId'>>(
      `SELECT cancelling.event_seq AS seq, cancelling.amount_c AS amountC,
         cancelling.reason_id AS reasonId, cancelling.id AS movementId, expense.id AS cancelsId,
         expense.expense_kind_id AS expenseKindId, cash_period.biz_date AS expenseOn
       FROM cash_movement AS cancelling
       JOIN cash_movement AS expense ON expense.id = cancelling.cancels_id
       JOIN cash_period ON cash_period.id = expense.cash_period_id
       WHERE cancelling.event_seq BETWEEN :first AND :last
       ORDER BY cancelling.id`,
      { ...entries },
    )
    .map(({ seq, amountC, reasonId, ...facts }) => ({
      seq,
      kind: 'expense_cancelled',
      amountC,
      reasonId,
      facts,
    }))

/**
 * Closes that came out exact are left out. The amount keeps the sign stored in difference_c, so
 * the sign must not be dropped when it is passed on.
 */
export const cashDifferences = (db: NodeSqliteDb, entries: Entries): Found[] =>
  db
    .all<Row<'cash_difference', 'closeId' | 'amountC'>>(
      `SELECT cash_close.event_seq AS seq, cash_close.id AS closeId, difference_c AS amountC,
         cash_period.biz_date AS bizDate, expected_c AS expectedC, counted_c AS countedC
       FROM cash_close
       JOIN cash_period ON cash_period.id = cash_close.cash_period_id
       WHERE cash_close.event_seq BETWEEN :first AND :last AND difference_c <> 0
       ORDER BY cash_close.id`,
      { ...entries },
    )
    .map(({ seq, closeId, amountC, ...facts }) => ({
      seq,
      kind: 'cash_difference',
      closeId,
      amountC,
      facts,
    }))
