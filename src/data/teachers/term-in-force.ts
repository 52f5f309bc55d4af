import type { NodeSqliteDb } from '../db/adapter.ts'

type Term = { id: number } & (
  | { mode: 'percent'; rateBp: number }
  | { mode: 'per_student' | 'per_session' | 'per_hour' | 'monthly'; amountC: number }
  | { mode: 'none' }
)

/**
 * How a teacher is paid for a group on a day or, without a group, by the month. Of two terms from
 * one date, the one typed last holds.
 */
export const termOn = (db: NodeSqliteDb, teacherId: number, groupId: number | null, date: string) =>
  db.get<Term>(
    `SELECT id, mode, rate_bp AS rateBp, amount_c AS amountC
     FROM teacher_term
     WHERE teacher_id = ? AND group_id IS ? AND valid_from <= ?
     ORDER BY valid_from DESC, id DESC
     LIMIT 1`,
    [teacherId, groupId, date],
  )
