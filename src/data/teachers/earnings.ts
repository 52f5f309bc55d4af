import { monthOf } from '../../shared/dates.ts'
import { feeYearOf } from '../../shared/periods.ts'
import { BASIS_POINTS_MAX } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { horizonOf } from '../dues/due-plan.ts'
import { groupsAttendedOn, teacherOn } from '../lookup/in-force.ts'
import {
  type Earning,
  insertRow,
  type LedgerRowSpec,
  liveRowsOfLines,
  liveRowsOfSession,
  monthsFrom,
  openMonth,
  reversalOf,
} from './ledger.ts'
import { linesOfReceipt, paidDue, type PaidLine } from './paid-lines.ts'
import { termOn } from './term-in-force.ts'

/** What a payment earns each teacher. Its lines are still to be written, so a row names its due. */
export function sharesOfPayment(
  db: NodeSqliteDb,
  lines: readonly PaidLine[],
  paidOn: string,
): (LedgerRowSpec & { dueId: number })[] {
  const monthFor = monthsFrom(db, monthOf(paidOn))
  return lines.flatMap((line) =>
    earnedByLine(db, line, paidOn).map((earning) => ({
      ...earning,
      month: monthFor(earning.teacherId),
      dueId: line.dueId,
    })),
  )
}

export function writeShares(
  db: NodeSqliteDb,
  seq: number,
  receiptId: number,
  shares: ReturnType<typeof sharesOfPayment>,
): void {
  const lineIds = new Map(linesOfReceipt(db, receiptId).map(({ id, dueId }) => [dueId, id]))
  for (const { dueId, ...row } of shares) {
    const receiptLineId = lineIds.get(dueId)
    if (receiptLineId === undefined) {
      throw new Error('teacher pay: a share without its receipt line')
    }
    insertRow(db, seq, { ...row, receiptLineId })
  }
}

/** What the teachers give back when a receipt is cancelled today. */
export function reversalsOfReceipt(
  db: NodeSqliteDb,
  receiptId: number,
  today: string,
): LedgerRowSpec[] {
  const monthFor = monthsFrom(db, monthOf(today))
  const lineIds = linesOfReceipt(db, receiptId).map(({ id }) => id)
  return liveRowsOfLines(db, lineIds).map((row) => reversalOf(row, monthFor(row.teacherId)))
}

export function writeReversals(
  db: NodeSqliteDb,
  seq: number,
  reversalId: number,
  rows: readonly LedgerRowSpec[],
): void {
  for (const row of rows) insertRow(db, seq, { ...row, reversalId })
}

/** The row that a session earns, if it earns one. */
export const sessionEarns = (db: NodeSqliteDb, session: Session): LedgerRowSpec[] =>
  earnedBySession(db, session).map((earning) => ({
    ...earning,
    month: openMonth(db, session.teacherId, monthOf(session.heldOn)),
  }))

/** What the teacher gives back when a session is cancelled today. */
export function sessionReversals(
  db: NodeSqliteDb,
  sessionId: number,
  today: string,
): LedgerRowSpec[] {
  const monthFor = monthsFrom(db, monthOf(today))
  return liveRowsOfSession(db, sessionId).map((row) => reversalOf(row, monthFor(row.teacherId)))
}

/**
 * What a line earns, as the facts stand now. None of them is read on a later day than the first one
 * of the month paid, so a fact dated after that day changes nothing.
 */
export function earnedByLine(
  db: NodeSqliteDb,
  { dueId, amountC }: PaidLine,
  paidOn: string,
): Earning[] {
  const due = paidDue(db, dueId)
  if (!due || amountC === 0 || feeYearOf(due.period) !== null) return []
  const { enrolmentId, startDate, parts } = due
  // A month that had just fallen due is earned by whoever taught the group when it was paid.
  const day = paidOn < startDate && startDate <= horizonOf(paidOn) ? paidOn : startDate
  const baseC = floorDiv(amountC, parts)

  return groupsAttendedOn(db, enrolmentId, startDate).flatMap((groupId): Earning[] => {
    const teacherId = teacherOn(db, groupId, day) ?? teacherOn(db, groupId, startDate)
    if (teacherId === null) return []
    const term = termOn(db, teacherId, groupId, day) ?? termOn(db, teacherId, groupId, startDate)
    if (term?.mode === 'per_student') {
      return [{ teacherId, groupId, kind: 'per_student', amountC: term.amountC, termId: term.id }]
    }
    if (term?.mode !== 'percent') return []
    const { id: termId, rateBp } = term
    const shareC = floorDiv(baseC * rateBp, BASIS_POINTS_MAX)
    if (shareC === 0) return []
    return [{ teacherId, groupId, kind: 'share', amountC: shareC, termId, baseC, rateBp, parts }]
  })
}

export interface Session {
  id: number
  groupId: number
  teacherId: number
  heldOn: string
  startMin: number
  endMin: number
}

export function earnedBySession(db: NodeSqliteDb, session: Session): Earning[] {
  const { id: sessionId, teacherId, groupId, heldOn, startMin, endMin } = session
  const term = termOn(db, teacherId, groupId, heldOn)
  if (term?.mode === 'per_session') {
    const { id: termId, amountC } = term
    return [{ teacherId, groupId, kind: 'session', amountC, sessionId, termId }]
  }
  if (term?.mode !== 'per_hour') return []
  const { id: termId, amountC: baseC } = term
  const minutes = endMin - startMin
  const amountC = floorDiv(baseC * minutes, 60)
  if (amountC === 0) return []
  return [{ teacherId, groupId, kind: 'session', amountC, sessionId, termId, baseC, minutes }]
}

/** Rounds down: what a division leaves over stays with the centre. */
function floorDiv(amountC: number, by: number): number {
  if (!Number.isSafeInteger(amountC) || amountC < 0 || !Number.isSafeInteger(by) || by < 1) {
    throw new RangeError('teacher pay: whole, non-negative centimes only')
  }
  return Math.floor(amountC / by)
}
