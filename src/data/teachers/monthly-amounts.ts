import { monthOf } from '../../shared/dates.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { type Earning, type LedgerRowSpec, paidThrough } from './ledger.ts'
import { lastDayOf, latestMonth, monthsFromTo, nextMonth } from './pay-months.ts'
import { termOn } from './term-in-force.ts'

/**
 * The fixed amounts that a payout of this month would write: its own, and those of earlier months
 * that it closes.
 */
export function monthlyRows(db: NodeSqliteDb, teacherId: number, month: string): LedgerRowSpec[] {
  const { since } = db.get<{ since: string | null }>(
    `SELECT min(valid_from) AS since FROM teacher_term WHERE teacher_id = ? AND mode = 'monthly'`,
    [teacherId],
  )!
  if (since === null) return []
  const paid = paidThrough(db, teacherId)
  const first = latestMonth(monthOf(since), paid && nextMonth(paid), firstMonthOfApp(db))
  return monthsFromTo(first, month).flatMap((each) =>
    monthlyAmount(db, teacherId, each).map((earning) => ({ ...earning, month: each })),
  )
}

/** The fixed amount of a month, if the teacher has one on its last day. */
export function monthlyAmount(db: NodeSqliteDb, teacherId: number, forMonth: string): Earning[] {
  const term = termOn(db, teacherId, null, lastDayOf(forMonth))
  if (term?.mode !== 'monthly') return []
  return [{ teacherId, kind: 'monthly', amountC: term.amountC, termId: term.id, forMonth }]
}

/** What was earned before the centre's first entry was paid without the program. */
export const firstMonthOfApp = (db: NodeSqliteDb) =>
  db.get<{ month: string }>(
    'SELECT substr(biz_date, 1, 7) AS month FROM event ORDER BY seq LIMIT 1',
  )?.month ?? null
