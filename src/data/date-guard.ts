import { AppFailure } from '../shared/errors.ts'
import type { NodeSqliteDb } from './db/adapter.ts'

/** A clock this much earlier than the chain is wrong. */
export const BEHIND_TOLERANCE_MS = 5 * 60_000
/** After this long without an entry, somebody confirms the date before the next one. */
const GAP_MS = 7 * 24 * 3_600_000

/** Ways out that a wrong date may never block. They say nothing about today's date. */
const DATELESS_KINDS = [
  'auth.recovery_code_used',
  'auth.recovery_code_reissued',
  'restore.switched',
  'auth.login_failures',
]

export interface ClockState {
  state: 'ok' | 'behind' | 'gap'
  /** What the clock is compared with: null when nothing was ever dated. */
  lastAtMs: number | null
  lastDatedAtMs: number | null
}

/** Is the PC's clock behind the chain, or has nothing been written for long? */
export function clockStateOf(db: NodeSqliteDb, nowMs: number): ClockState {
  const dated = db.get<{ seq: number; atMs: number }>(LAST_DATED, DATELESS_KINDS)
  const lastDatedAtMs = dated?.atMs ?? null
  const { latestMs } = db.get<{ latestMs: number | null }>(
    'SELECT max(at_ms) AS latestMs FROM event WHERE seq >= ?',
    [dated?.seq ?? 0],
  )!
  if (latestMs !== null && nowMs < latestMs - BEHIND_TOLERANCE_MS) {
    return { state: 'behind', lastAtMs: latestMs, lastDatedAtMs }
  }
  const gap = lastDatedAtMs !== null && nowMs - lastDatedAtMs > GAP_MS
  return { state: gap ? 'gap' : 'ok', lastAtMs: lastDatedAtMs, lastDatedAtMs }
}

export function refuseOnWrongDate(db: NodeSqliteDb, atMs: number): void {
  const { state } = clockStateOf(db, atMs)
  if (state === 'behind') throw new AppFailure('clock_behind')
  if (state === 'gap') throw new AppFailure('date_gap')
}

const LAST_DATED = `
  SELECT seq, at_ms AS atMs
  FROM event
  WHERE kind NOT IN (?, ?, ?, ?)
  ORDER BY seq DESC
  LIMIT 1`
