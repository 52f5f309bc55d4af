import { addDays, monthOf } from '../../shared/dates.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import { earnedByLine, earnedBySession } from './earnings.ts'
import {
  type Earning,
  insertRow,
  type LedgerRow,
  liveMonthlyRows,
  liveRowsOfLines,
  liveRowsOfSession,
  monthsFrom,
  paidThrough,
  reversalOf,
} from './ledger.ts'
import { firstMonthOfApp, monthlyAmount } from './monthly-amounts.ts'
import { linesOfEnrolment, linesOfGroup, standingLine } from './paid-lines.ts'
import { latestMonth, monthsFromTo } from './pay-months.ts'
import { sessionView } from './session-views.ts'

/** The receipt lines and sessions whose pay a fact can change. */
export interface SettleScope {
  receiptLineIds: readonly number[]
  sessionIds: readonly number[]
}

/** What a fact about a group concerns from its day on: earlier months and sessions stay as paid. */
export const scopeOfGroup = (db: NodeSqliteDb, groupId: number, from: string): SettleScope => ({
  receiptLineIds: linesOfGroup(db, groupId, from),
  sessionIds: db
    .all<{ id: number }>('SELECT id FROM session WHERE group_id = ? AND held_on >= ? ORDER BY id', [
      groupId,
      from,
    ])
    .map(({ id }) => id),
})

export const scopeOfEnrolment = (
  db: NodeSqliteDb,
  enrolmentId: number,
  from: string,
): SettleScope => ({ receiptLineIds: linesOfEnrolment(db, enrolmentId, from), sessionIds: [] })

/** The first day on which a new end changes something; null where there was none and is none. */
export function dayAfterEarlierEnd(lastDate: string | null, previous: string | null) {
  const [earlier] = [lastDate, previous].filter((date) => date !== null).toSorted()
  return earlier === undefined ? null : addDays(earlier, 1)
}

/**
 * Works out again what the lines and sessions of the scope earn, after a fact that was typed late
 * or dated back. What no longer holds is taken back and what is missing is added, both in the first
 * month still open: a month paid out stays as it was paid.
 */
export function settleTeacherRows(
  { db }: Service,
  seq: number,
  today: string,
  { receiptLineIds, sessionIds }: SettleScope,
): void {
  const monthFor = monthsFrom(db, monthOf(today))
  for (const receiptLineId of receiptLineIds) {
    const line = standingLine(db, receiptLineId)
    if (!line) continue
    const earned = earnedByLine(db, line, line.paidOn).map((row) => ({ ...row, receiptLineId }))
    settleRows(db, seq, liveRowsOfLines(db, [receiptLineId]), earned, monthFor)
  }
  for (const sessionId of sessionIds) {
    const session = sessionView(db, sessionId)
    if (session.cancelled) continue
    const earned = earnedBySession(db, session)
    settleRows(db, seq, liveRowsOfSession(db, sessionId), earned, monthFor)
  }
}

/** The same for a teacher's fixed amounts: those of months not yet paid out are still to be written. */
export function settleMonthlyRows(
  { db }: Service,
  seq: number,
  today: string,
  teacherId: number,
  from: string,
): void {
  const paid = paidThrough(db, teacherId)
  if (paid === null) return
  const monthFor = monthsFrom(db, monthOf(today))
  const live = liveMonthlyRows(db, teacherId)
  for (const month of monthsFromTo(latestMonth(monthOf(from), firstMonthOfApp(db)), paid)) {
    const written = live.filter(({ forMonth }) => forMonth === month)
    settleRows(db, seq, written, monthlyAmount(db, teacherId, month), monthFor)
  }
}

function settleRows(
  db: NodeSqliteDb,
  seq: number,
  live: readonly LedgerRow[],
  earned: readonly Earning[],
  monthFor: (teacherId: number) => string,
): void {
  const missing = [...earned]
  const stale = live.filter((row) => {
    const match = missing.findIndex((earning) => keyOf(earning) === keyOf(row))
    if (match >= 0) missing.splice(match, 1)
    return match < 0
  })
  for (const row of stale) insertRow(db, seq, reversalOf(row, monthFor(row.teacherId)))
  for (const row of missing) insertRow(db, seq, { ...row, month: monthFor(row.teacherId) })
}

/**
 * Rows with the same key are the same pay. It holds the term's group and not the term, so that a
 * rate typed again moves nothing.
 */
const keyOf = (row: Earning) =>
  JSON.stringify([
    row.teacherId,
    row.groupId,
    row.kind,
    row.amountC,
    row.baseC,
    row.rateBp,
    row.parts,
    row.minutes,
    row.forMonth,
  ])
