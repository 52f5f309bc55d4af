/*
 * Reads receipts back from the database, either as the full view of one receipt or as a short list
 * of all that a payer has. The lookups by number or by entry first find an id and then go through
 * receiptView, which puts the answer together from separate queries for the row, the reversal, the
 * method and the lines. Names kept at payment time win over today's names, which only fill in
 * where none were kept. Whether a receipt still counts is worked out from its reversal each time.
 * Nothing here writes.
 */
import type {
  MethodKind,
  MethodView,
  ReceiptLineView,
  ReceiptStatus,
  ReceiptSummary,
  ReceiptView,
  ReversalView,
} from '../../shared/answers/receipts.ts'
import { AppFailure } from '../../shared/errors.ts'
import { receiptNumber } from '../../shared/formats.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { feeYearsOf } from './fee-years.ts'
import { requirePayer } from './people.ts'

/**
 * A receipt as it was printed: with the names that the payment kept, whatever the family, the
 * students and the offers are called today.
 */
export function receiptView(db: NodeSqliteDb, receiptId: number): ReceiptView {
  // The user and the kept name are outer joins, so a receipt without them is still found: byName
  // becomes an empty text and payerName null. The cash period and the entry are inner joins, so a
  // receipt must have both.
  const receipt = db.get<ReceiptRow>(
    `SELECT receipt.id, receipt.year, receipt.no, receipt.payer_id AS payerId,
       receipt_name.payer_name AS payerName, receipt_name.payer_name_alt AS payerNameAlt,
       cash_period.biz_date AS paidOn, event.at_ms AS atMs, coalesce(app_user.name, '') AS byName,
       receipt.cash_period_id AS cashPeriodId, receipt.total_c AS totalC,
       receipt.paper_date AS paperDate, receipt.paper_no AS paperNo, event.hash
     FROM receipt
     JOIN cash_period ON cash_period.id = receipt.cash_period_id
     JOIN event ON event.seq = receipt.event_seq
     LEFT JOIN app_user ON app_user.id = event.user_id
     LEFT JOIN receipt_name ON receipt_name.receipt_id = receipt.id
     WHERE receipt.id = ?`,
    [receiptId],
  )
  if (!receipt) throw new AppFailure('not_found')
  // These columns are only raw material for the fields built below. Taking them out here keeps
  // them, the full hash included, from being spread into the answer, while year and no stay in it.
  const { payerId, payerName, payerNameAlt, paperDate, paperNo, hash, ...shown } = receipt
  // Id, kind and phone numbers come from the payer as it is today; a kept name replaces only name
  // and nameAlt. A kept nameAlt of null therefore shows as null even if the payer has one by now.
  const payer = requirePayer(db, payerId)
  const reversal = reversalOf(db, receiptId)
  return {
    ...shown,
    number: receiptNumber(receipt.year, receipt.no),
    payer: payerName === null ? payer : { ...payer, name: payerName, nameAlt: payerNameAlt },
    paper: paperDate !== null && paperNo !== null ? { date: paperDate, no: paperNo } : null,
    method: methodOf(db, receiptId),
    lines: linesOf(db, receiptId),
    status: statusAfter(reversal?.kind),
    reversal,
    checkCode: checkCodeOf(hash),
  }
}

/**
 * The number starts again with other years as far as this lookup knows, so year and no are both
 * needed to find a receipt.
 */
export const receiptByNumber = (db: NodeSqliteDb, year: number, no: number) =>
  viewOf(db, db.get('SELECT id FROM receipt WHERE year = ? AND no = ?', [year, no]))

/** The receipt that an entry wrote. */
export const receiptOfWrite = (db: NodeSqliteDb, seq: number) =>
  viewOf(db, db.get('SELECT id FROM receipt WHERE event_seq = ?', [seq]))

/** The receipt that an entry cancelled. */
export const receiptOfReversal = (db: NodeSqliteDb, seq: number) =>
  viewOf(db, db.get('SELECT receipt_id AS id FROM reversal WHERE event_seq = ?', [seq]))

/** All that a payer ever paid, the newest first, cancelled receipts included. */
export function receiptsOfPayer(db: NodeSqliteDb, payerId: number): ReceiptSummary[] {
  // Without this check an unknown payer would look like one who has never paid, since both give an
  // empty list.
  requirePayer(db, payerId)
  // The outer join leaves cancelledBy null for a receipt that was never cancelled. Each receipt is
  // listed once as long as it has at most one row in reversal.
  const receipts = db.all<SummaryRow>(
    `SELECT receipt.id, receipt.year, receipt.no, cash_period.biz_date AS paidOn,
       receipt.total_c AS totalC, reversal.kind AS cancelledBy
     FROM receipt
     JOIN cash_period ON cash_period.id = receipt.cash_period_id
     LEFT JOIN reversal ON reversal.receipt_id = receipt.id
     WHERE receipt.payer_id = ?
     ORDER BY receipt.id DESC`,
    [payerId],
  )
  // One query fetches the lines of all the payer's receipts, instead of one query for each
  // receipt. A line without a kept name shows the student's present one.
  const lines = db.all<{ receiptId: number; studentName: string }>(
    `SELECT receipt_line.receipt_id AS receiptId,
       coalesce(receipt_line_name.student_name, student.name) AS studentName
     FROM receipt
     JOIN receipt_line ON receipt_line.receipt_id = receipt.id
     JOIN due ON due.id = receipt_line.due_id
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     LEFT JOIN receipt_line_name ON receipt_line_name.line_id = receipt_line.id
     WHERE receipt.payer_id = ?
     ORDER BY receipt_line.id`,
    [payerId],
  )
  // Grouping keeps the order of the query, so the names of a receipt follow its lines.
  const linesByReceipt = Map.groupBy(lines, ({ receiptId }) => receiptId)
  // The set names a student once however many lines they have: lines for Omar, Ghita and Omar give
  // Omar, Ghita. Two students of the same name also become one. A receipt without lines gets an
  // empty list, because a set made from undefined is empty.
  return receipts.map(({ year, no, cancelledBy, ...receipt }) => ({
    ...receipt,
    number: receiptNumber(year, no),
    status: statusAfter(cancelledBy),
    studentNames: [
      ...new Set(linesByReceipt.get(receipt.id)?.map(({ studentName }) => studentName)),
    ],
  }))
}

/** The entry that took a receipt's payment. */
export const entryOfReceipt = (db: NodeSqliteDb, receiptId: number) =>
  db.get<{ seq: number }>('SELECT event_seq AS seq FROM receipt WHERE id = ?', [receiptId])?.seq

/**
 * The id must belong to a real receipt: methodOf reads a missing row as cash, so an unknown id
 * answers "cash" instead of failing.
 */
export const methodKindOf = (db: NodeSqliteDb, receiptId: number): MethodKind =>
  methodOf(db, receiptId).kind

/** "0A1B-2C3D": matches a printed receipt with the entry that made it, by eye. */
const checkCodeOf = (entryHash: string) =>
  `${entryHash.slice(0, 4)}-${entryHash.slice(4, 8)}`.toUpperCase()

/**
 * What the query in receiptView yields: the fields that go into the view as they are, and below
 * them those that it takes out and reshapes.
 */
interface ReceiptRow extends Omit<
  ReceiptView,
  'number' | 'payer' | 'paper' | 'method' | 'lines' | 'status' | 'reversal' | 'checkCode'
> {
  payerId: number
  payerName: string | null
  payerNameAlt: string | null
  paperDate: string | null
  paperNo: string | null
  hash: string
}

/**
 * Year and no are turned into the printed number, and cancelledBy into the status, before a
 * summary is handed out.
 */
type SummaryRow = Pick<ReceiptSummary, 'id' | 'paidOn' | 'totalC'> & {
  year: number
  no: number
  cancelledBy: ReversalView['kind'] | null
}

/**
 * Takes the result of a lookup by some other key, so that finding no row fails in the same way as
 * an unknown id.
 */
function viewOf(db: NodeSqliteDb, receipt: { id: number } | undefined): ReceiptView {
  if (!receipt) throw new AppFailure('not_found')
  return receiptView(db, receipt.id)
}

/**
 * No reversal arrives as null from the outer join and as undefined from receiptView; both mean
 * valid. Any kind other than "void" counts as refunded.
 */
const statusAfter = (cancelledBy: ReversalView['kind'] | null | undefined): ReceiptStatus => {
  if (!cancelledBy) return 'valid'
  return cancelledBy === 'void' ? 'void' : 'refunded'
}

/**
 * The date is that of the cancelling entry, not of the payment. A receipt that was never cancelled
 * gives null, which the view passes on as it is.
 */
const reversalOf = (db: NodeSqliteDb, receiptId: number) =>
  db.get<ReversalView>(
    `SELECT reversal.kind, event.at_ms AS atMs, event.biz_date AS onDate,
       coalesce(app_user.name, '') AS byName, reversal.reason_id AS reasonId
     FROM reversal
     JOIN event ON event.seq = reversal.event_seq
     LEFT JOIN app_user ON app_user.id = event.user_id
     WHERE reversal.receipt_id = ?`,
    [receiptId],
  ) ?? null

/**
 * The union ties the bank's labels to its id, so checking bankId for null is enough for the
 * compiler to know that labelFr is a text.
 */
function methodOf(db: NodeSqliteDb, receiptId: number): MethodView {
  const method = db.get<
    { ref: string } & (
      | { bankId: number; labelFr: string; labelAr: string | null }
      | { bankId: null; labelFr: null; labelAr: null }
    )
  >(
    `SELECT ref, bank_id AS bankId, label_fr AS labelFr, label_ar AS labelAr
     FROM receipt_method
     LEFT JOIN bank ON bank.id = bank_id
     WHERE receipt_id = ?`,
    [receiptId],
  )
  // Only transfers and cheques have a row in receipt_method; its absence is what marks cash.
  if (!method) return { kind: 'cash' }
  const { ref, bankId, labelFr, labelAr } = method
  // The bank decides what ref means: with a bank it is the number of a cheque, without one the
  // reference of a transfer.
  return bankId === null
    ? { kind: 'transfer', reference: ref }
    : { kind: 'cheque', bank: { id: bankId, labelFr, labelAr }, number: ref }
}

/** In the order in which the payment wrote them. */
function linesOf(db: NodeSqliteDb, receiptId: number): ReceiptLineView[] {
  // Prepared once for the whole receipt, then asked for the period of each line.
  const feeYear = feeYearsOf(db)
  // The test is whether a kept row exists, not whether a kept name is null. If no Arabic name was
  // kept, the line shows none, where coalesce would have slipped in the one the offer or student
  // has today.
  return db
    .all<Omit<ReceiptLineView, 'fee'>>(
      `SELECT due.id AS dueId,
         iif(kept.line_id IS NULL, student.name, kept.student_name) AS studentName,
         iif(kept.line_id IS NULL, student.name_alt, kept.student_name_alt) AS studentNameAlt,
         iif(kept.line_id IS NULL, offer.name_fr, kept.offer_name_fr) AS offerNameFr,
         iif(kept.line_id IS NULL, offer.name_ar, kept.offer_name_ar) AS offerNameAr,
         due.period, due.start_date AS startDate, due.end_date AS endDate,
         receipt_line.amount_c AS amountC
       FROM receipt_line
       JOIN due ON due.id = receipt_line.due_id
       JOIN enrolment ON enrolment.id = due.enrolment_id
       JOIN student ON student.id = enrolment.student_id
       JOIN offer ON offer.id = enrolment.offer_id
       LEFT JOIN receipt_line_name AS kept ON kept.line_id = receipt_line.id
       WHERE receipt_line.receipt_id = ?
       ORDER BY receipt_line.id`,
      [receiptId],
    )
    .map((line) => ({ ...line, fee: feeYear(line.period) }))
}
