import type { LedgerRowView, OverpaidTeacherView } from '../../shared/answers/teachers.ts'
import { DATE_MAX, monthOf } from '../../shared/dates.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { itemsOf } from '../lookup/items.ts'
import { nextMonth } from './pay-months.ts'

/** What a teacher earned or was given, not yet counted in a month. */
export interface Earning {
  teacherId: number
  kind: LedgerRowView['kind']
  amountC: number
  receiptLineId?: number | null
  sessionId?: number | null
  termId?: number | null
  /** The group of the term, which stands in the term's row and not in the ledger's. */
  groupId?: number | null
  baseC?: number | null
  rateBp?: number | null
  parts?: number | null
  minutes?: number | null
  forMonth?: string | null
}

export interface LedgerRowSpec extends Earning {
  month: string
  /** The row that this one takes back. */
  reversesId?: number
  /** The cancellation of the receipt for which it is taken back. */
  reversalId?: number
}

export interface LedgerRow extends Earning {
  id: number
  month: string
}

const EMPTY = {
  receiptLineId: null,
  reversalId: null,
  sessionId: null,
  termId: null,
  reversesId: null,
  baseC: null,
  rateBp: null,
  parts: null,
  minutes: null,
  forMonth: null,
}

export function insertRow(db: NodeSqliteDb, seq: number, row: LedgerRowSpec): void {
  const paid = paidThrough(db, row.teacherId)
  if (paid !== null && row.month <= paid) {
    throw new Error('teacher pay: a month paid out takes no new row')
  }
  db.run(
    `INSERT INTO teacher_ledger (event_seq, teacher_id, month, kind, amount_c, receipt_line_id,
       reversal_id, session_id, term_id, reverses_id, base_c, rate_bp, parts, minutes, for_month)
     VALUES (:seq, :teacherId, :month, :kind, :amountC, :receiptLineId,
       :reversalId, :sessionId, :termId, :reversesId, :baseC, :rateBp, :parts, :minutes, :forMonth)`,
    { ...EMPTY, ...row, seq },
  )
}

/** A row is never changed: it is taken back by its opposite. */
export const reversalOf = (row: LedgerRow, month: string): LedgerRowSpec => ({
  ...row,
  month,
  amountC: -row.amountC,
  reversesId: row.id,
})

/** The month up to which a teacher was paid out: it and those before it take no new row. */
export const paidThrough = (db: NodeSqliteDb, teacherId: number) =>
  db.get<{ month: string | null }>(
    `SELECT max(month) AS month FROM teacher_ledger WHERE teacher_id = ? AND kind = 'payout'`,
    [teacherId],
  )!.month

/** Where something of this month counts: there or, once that is paid out, in the first month open. */
export function openMonth(db: NodeSqliteDb, teacherId: number, month: string): string {
  const paid = paidThrough(db, teacherId)
  return paid === null || month > paid ? month : nextMonth(paid)
}

/** The same for all the rows of one write: each teacher's month is read once. */
export function monthsFrom(db: NodeSqliteDb, month: string): (teacherId: number) => string {
  const months = new Map<number, string>()
  return (teacherId) => {
    const open = months.get(teacherId) ?? openMonth(db, teacherId, month)
    months.set(teacherId, open)
    return open
  }
}

// The live rows: those that take nothing back and were not taken back.

export const liveRowsOfLines = (db: NodeSqliteDb, receiptLineIds: readonly number[]) =>
  db.all<LedgerRow>(
    `${LIVE} AND receipt_line_id IN (SELECT value FROM json_each(?)) ORDER BY ledger.id`,
    [JSON.stringify(receiptLineIds)],
  )

export const liveRowsOfSession = (db: NodeSqliteDb, sessionId: number) =>
  db.all<LedgerRow>(`${LIVE} AND session_id = ? ORDER BY ledger.id`, [sessionId])

export const liveMonthlyRows = (db: NodeSqliteDb, teacherId: number) =>
  db.all<LedgerRow>(`${LIVE} AND ledger.teacher_id = ? AND kind = 'monthly' ORDER BY ledger.id`, [
    teacherId,
  ])

export const liveAdvance = (db: NodeSqliteDb, rowId: number) =>
  db.get<LedgerRow>(`${LIVE} AND ledger.id = ? AND kind = 'advance'`, [rowId])

const LIVE = `
  SELECT ledger.id, ledger.teacher_id AS teacherId, month, kind, ledger.amount_c AS amountC,
    receipt_line_id AS receiptLineId, session_id AS sessionId, term_id AS termId,
    group_id AS groupId, base_c AS baseC, ledger.rate_bp AS rateBp, parts, minutes,
    for_month AS forMonth
  FROM teacher_ledger AS ledger
  LEFT JOIN teacher_term ON teacher_term.id = term_id
  WHERE reverses_id IS NULL
    AND NOT EXISTS (SELECT 1 FROM teacher_ledger AS later WHERE later.reverses_id = ledger.id)`

/** What a teacher has to get of that month and those before it; below 0, what they owe. */
export function balanceUpTo(db: NodeSqliteDb, teacherId: number, month: string): number {
  // Whatever a payout paid left nothing owed, so only the months after it are summed.
  return db.get<{ balanceC: number }>(
    `SELECT coalesce(sum(amount_c), 0) AS balanceC
     FROM teacher_ledger
     WHERE teacher_id = :teacherId AND month <= :month
       AND month > coalesce(
         (SELECT max(month)
          FROM teacher_ledger
          WHERE teacher_id = :teacherId AND month <= :month AND kind = 'payout' AND amount_c < 0),
         '')`,
    { teacherId, month },
  )!.balanceC
}

/** Every teacher who was paid more than earned, whoever owes most first. */
export const overpaidTeachers = (db: NodeSqliteDb): OverpaidTeacherView[] =>
  itemsOf(db, 'teacher')
    .map(({ id: teacherId, name, archived }) => ({
      teacherId,
      name,
      balanceC: balanceUpTo(db, teacherId, monthOf(DATE_MAX)),
      archived,
    }))
    .filter(({ balanceC }) => balanceC < 0)
    .toSorted((a, b) => a.balanceC - b.balanceC)
