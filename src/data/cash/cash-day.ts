import type { NodeSqliteDb } from '../db/adapter.ts'

/** The admin starts the cash a single time, and from then on there is always a last cash day. */
export const cashStarted = (db: NodeSqliteDb) =>
  db.get('SELECT 1 FROM cash_period LIMIT 1') !== undefined

/** The entry that closed a cash day. */
export const entryOfClose = (db: NodeSqliteDb, closeId: number) =>
  db.get<{ seq: number }>('SELECT event_seq AS seq FROM cash_close WHERE id = ?', [closeId])?.seq
