import type { ChainCheck, UserSummary } from '../../shared/answers/core.ts'
import { AppFailure } from '../../shared/errors.ts'
import { usersOf } from '../accounts/logins.ts'
import { chainHead, GENESIS, verifyChain } from '../chain.ts'
import { type NodeSqliteDb, openDb } from '../db/adapter.ts'
import { migrate, schemaVersionOf } from '../db/migrate.ts'
import { SCHEMA_VERSION } from '../db/schema.ts'

/** An entry of a chain: 0 and "GENESIS" for none. */
export interface ChainPoint {
  seq: number
  hash: string
}

/** An entry's hash depends on every entry before it, so it speaks for all of them. */
export const holds = (db: NodeSqliteDb, { seq, hash }: ChainPoint) =>
  seq === 0 || db.get('SELECT 1 FROM event WHERE seq = ? AND hash = ?', [seq, hash]) !== undefined

/** What a database other than the live one holds. */
export interface CopyReport {
  schemaVersion: number
  installId: string
  head: ChainPoint
  /** Null unless the inspection went that far. */
  chain: ChainCheck | null
  lastEventAtMs: number | null
  users: UserSummary[]
}

type VerifiedCopy = CopyReport & { chain: ChainCheck }

export type Depth = 'none' | 'integrity_only' | 'full'

/** A copy that failed a check. The message goes to the log alone. */
export class CopyRejected extends Error {
  override readonly name = 'CopyRejected'
}

/** Reads a database without changing it. */
export function inspectCopy(file: string, depth: 'full'): VerifiedCopy
export function inspectCopy(file: string, depth: Depth): CopyReport
export function inspectCopy(file: string, depth: Depth): CopyReport {
  const db = openCopy(file)
  try {
    if (depth !== 'none') requireIntegrity(db)
    const schemaVersion = schemaVersionOf(db)
    const hasTable = (name: string) =>
      db.get(`SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?`, [name]) !== undefined
    const head = hasTable('event') ? chainHead(db) : { seq: 0, hash: GENESIS }
    return {
      schemaVersion,
      head,
      chain: depth === 'full' ? requireWholeChain(db) : null,
      lastEventAtMs: head.seq > 0 ? instantOf(db, head.seq) : null,
      installId: hasTable('meta') ? installIdOf(db) : '',
      users: hasTable('app_user') ? usersOf(db) : [],
    }
  } catch (failure) {
    if (failure instanceof CopyRejected) throw failure
    throw new CopyRejected('the copy cannot be read as a database', { cause: failure })
  } finally {
    db.close()
  }
}

/** What every copy has to pass to become the live database. An older one is upgraded where it lies. */
export function inspectForRestore(file: string): VerifiedCopy {
  // Damage comes first: the version of a damaged file says nothing.
  const { schemaVersion } = inspectCopy(file, 'integrity_only')
  if (schemaVersion > SCHEMA_VERSION) {
    throw new AppFailure('db_newer_than_app', { database: schemaVersion, app: SCHEMA_VERSION })
  }
  if (schemaVersion < SCHEMA_VERSION) {
    const db = openDb(file)
    try {
      migrate(db)
    } finally {
      db.close()
    }
  }
  return inspectCopy(file, 'full')
}

function openCopy(file: string): NodeSqliteDb {
  try {
    return openDb(file, { readOnly: true })
  } catch (failure) {
    throw new CopyRejected('the copy does not open as a database', { cause: failure })
  }
}

function requireIntegrity(db: NodeSqliteDb): void {
  const answers = db.all<{ integrity_check: string }>('PRAGMA integrity_check')
  if (answers.length !== 1 || answers[0]!.integrity_check !== 'ok') {
    throw new CopyRejected('integrity_check did not answer ok')
  }
}

function requireWholeChain(db: NodeSqliteDb): ChainCheck {
  if (db.get('SELECT 1 FROM pragma_foreign_key_check LIMIT 1')) {
    throw new CopyRejected('foreign_key_check found a row that points nowhere')
  }
  const chain = verifyChain(db)
  if (!chain.ok) throw new CopyRejected(`the chain is broken at write ${chain.brokenAt ?? 0}`)
  return chain
}

const instantOf = (db: NodeSqliteDb, seq: number) =>
  db.get<{ atMs: number }>('SELECT at_ms AS atMs FROM event WHERE seq = ?', [seq])!.atMs

const installIdOf = (db: NodeSqliteDb) =>
  db.get<{ value: string }>(`SELECT value FROM meta WHERE key = 'install_id'`)?.value ?? ''
