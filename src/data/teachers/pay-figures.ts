/*
 * Adds up a teacher's month from three sources: what earlier months left over, the ledger rows of
 * the month itself, and the fixed amounts that a payout would still write. While the month is
 * open, the fixed amounts are computed; once it is closed they already stand in the ledger and
 * must not be added again. Nothing is written here.
 */
import type { TeacherPay } from '../../shared/answers/teachers.ts'
import { previousMonth } from '../../shared/periods.ts'
import { sumC } from '../../shared/sums.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { balanceUpTo, paidThrough } from './ledger.ts'
import { monthlyRows } from './monthly-amounts.ts'

/** What a month earned a teacher, what was settled of it and what remains to pay. */
export function payFigures(
  db: NodeSqliteDb,
  { id: teacherId, name: teacherName }: { id: number; name: string },
  month: string,
): TeacherPay {
  const carriedC = balanceUpTo(db, teacherId, previousMonth(month))
  const { earnedC, advancesC, payoutC } = sumsOf(db, teacherId, month)
  const balanceC = carriedC + earnedC + advancesC
  const lastPaid = paidThrough(db, teacherId)
  const paid = lastPaid !== null && month <= lastPaid
  const monthlyDue = paid ? [] : monthlyRows(db, teacherId, month)
  const allC = sumC(monthlyDue)
  const thisC = sumC(monthlyDue.filter((row) => row.month === month))

  const monthEarnedC = earnedC + thisC
  const fromBeforeC = carriedC + allC - thisC
  // A month closed by a later one's payout was paid with it, as far as there was something to pay.
  const paidOutC = payoutC === null ? (paid ? Math.max(balanceC, 0) : 0) : 0 - payoutC
  // Advances are negative rows, so subtracting them adds to what is settled. With 360_00 earned
  // and 100_00 advanced, 260_00 remains; after a payout of 260_00, settledC is 360_00 and restC 0.
  const settledC = paidOutC - advancesC
  const restC = monthEarnedC + fromBeforeC - settledC
  return {
    teacherId,
    teacherName,
    carriedC,
    earnedC,
    advancesC,
    balanceC,
    monthlyDueC: paid ? null : allC,
    paid,
    monthEarnedC,
    fromBeforeC,
    settledC,
    restC,
    toPayC: Math.max(restC, 0),
  }
}

/**
 * payoutC stays null without a payout row, to tell that from a payout of 0.
 */
const sumsOf = (db: NodeSqliteDb, teacherId: number, month: string) =>
  db.get<{ earnedC: number; advancesC: number; payoutC: number | null }>(
    `SELECT
       coalesce(sum(amount_c) FILTER (WHERE kind NOT IN ('advance', 'payout')), 0) AS earnedC,
       coalesce(sum(amount_c) FILTER (WHERE kind = 'advance'), 0) AS advancesC,
       sum(amount_c) FILTER (WHERE kind = 'payout') AS payoutC
     FROM teacher_ledger
     WHERE teacher_id = ? AND month = ?`,
    [teacherId, month],
  )!
