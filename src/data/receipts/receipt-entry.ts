import type { NodeSqliteDb } from '../db/adapter.ts'

/** The entry that took a receipt's payment. */
export const entryOfReceipt = (db: NodeSqliteDb, receiptId: number) =>
  db.get<{ seq: number }>('SELECT event_seq AS seq FROM receipt WHERE id = ?', [receiptId])?.seq
