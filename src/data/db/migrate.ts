import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from './adapter.ts'
import type { Migration } from './migrations/migration.ts'
import { MIGRATIONS } from './schema.ts'

interface MigrateOptions {
  migrations?: readonly Migration[]
  /** Runs before an older database is touched; its failure leaves the database as it was. */
  beforeUpgrade?: (from: number, to: number) => void
}

/** Brings a database up to the last version, each step whole or not at all. */
export function migrate(db: NodeSqliteDb, options: MigrateOptions = {}) {
  const { migrations = MIGRATIONS, beforeUpgrade } = options
  const from = schemaVersionOf(db)
  const to = migrations.at(-1)?.version ?? 0
  if (from > to) throw new AppFailure('db_newer_than_app', { database: from, app: to })
  if (from > 0 && from < to) beforeUpgrade?.(from, to)

  for (const { version, up } of migrations) {
    if (version <= from) continue
    db.transaction(() => {
      up(db)
      db.exec(`PRAGMA user_version = ${version}`)
    })
  }
  return { from, to }
}

/** 0 for a new file. */
export function schemaVersionOf(db: NodeSqliteDb): number {
  return db.get<{ user_version: number }>('PRAGMA user_version')?.user_version ?? 0
}
