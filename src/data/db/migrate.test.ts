/*
 * Drives migrate over in-memory databases and checks the versions it returns, the version left in
 * the database, the resulting schema and the rows that were there before. databaseOf builds a
 * database at a chosen step; the tests then open it again with the whole list, a broken list or a
 * failing hook. Calls to the recording hook collect in upgrades, which starts empty for each test.
 */
import { createHash } from 'node:crypto'

import { afterEach, beforeEach, expect, test } from 'vitest'

import { type NodeSqliteDb, openMemoryDb } from './adapter.ts'
import { migrate, schemaVersionOf } from './migrate.ts'
import { MIGRATIONS } from './schema.ts'
import { checkShape } from './shape.ts'

const opened: NodeSqliteDb[] = []
// splice(0) empties the list as it hands the databases over, so the next test doesn't close them a
// second time.
afterEach(() => opened.splice(0).forEach((db) => db.close()))

let upgrades: { from: number; to: number }[]
beforeEach(() => {
  upgrades = []
})
const beforeUpgrade = (from: number, to: number) => {
  upgrades.push({ from, to })
}

function databaseOf(version: number): NodeSqliteDb {
  const db = openMemoryDb()
  opened.push(db)
  // The slice counts on step n standing at index n - 1. With version 0 the list is empty, so no
  // step runs and the database stays at 0.
  migrate(db, { migrations: MIGRATIONS.slice(0, version) })
  return db
}

test('a new file gets the whole format, and nothing more at its next opening', () => {
  const db = databaseOf(0)

  expect(migrate(db, { beforeUpgrade })).toEqual({ from: 0, to: 8 })
  expect(migrate(db, { beforeUpgrade })).toEqual({ from: 8, to: 8 })
  // Neither opening calls the hook: the first starts from 0, and the second finds from equal to
  // to.
  expect(upgrades).toEqual([])
  expect(
    db.all(`SELECT type, count(*) AS count FROM sqlite_master WHERE sql IS NOT NULL GROUP BY type`),
  ).toEqual([
    { type: 'index', count: 64 },
    { type: 'table', count: 48 },
    { type: 'trigger', count: 70 },
  ])
})

test('an older database keeps its rows and becomes like a new one', () => {
  const db = databaseOf(5)
  // At step 5 a year may still begin at any number from 1 up, so this row goes in. The later steps
  // refuse such an insert but must keep the row.
  db.exec('INSERT INTO receipt_counter VALUES (2026, 1200)')

  expect(migrate(db, { beforeUpgrade })).toEqual({ from: 5, to: 8 })

  expect(upgrades).toEqual([{ from: 5, to: 8 }])
  expect(checkShape(db)).toEqual({ ok: true, extra: [], missing: [], changed: [] })
  expect(db.all('SELECT * FROM receipt_counter')).toEqual([{ year: 2026, last_no: 1200 }])
  expect(() => db.exec('INSERT INTO receipt_counter VALUES (2027, 1200)')).toThrow(
    'a year starts at 1',
  )
})

test('a database of a later release is refused as it is', () => {
  const db = databaseOf(8)
  db.exec('PRAGMA user_version = 9')

  expect(() => migrate(db)).toThrow(
    expect.objectContaining({ code: 'db_newer_than_app', params: { database: 9, app: 8 } }),
  )
  expect(schemaVersionOf(db)).toBe(9)
})

test('a step that fails leaves the ones before it, and the next opening goes on from there', () => {
  const db = databaseOf(5)
  const half = {
    version: 7,
    name: 'a step that fails half-way',
    // The CREATE TABLE has already run when the parser meets the bad text, so the transaction has
    // something to undo.
    up: () => db.exec('CREATE TABLE receipt_start (id INTEGER); no SQL'),
  }
  const migrations = [...MIGRATIONS.slice(0, 6), half]
  expect(() => migrate(db, { migrations })).toThrow('syntax error')
  // Step 6 had its own transaction and stays; step 7 threw before its user_version was written.
  expect(schemaVersionOf(db)).toBe(6)

  migrate(db, { beforeUpgrade })
  expect(upgrades).toEqual([{ from: 6, to: 8 }])
  expect(checkShape(db).ok).toBe(true)
})

test('an upgrade without its backup does not begin', () => {
  const db = databaseOf(5)
  const noBackup = () => {
    throw new Error('no backup')
  }
  expect(() => migrate(db, { beforeUpgrade: noBackup })).toThrow('no backup')
  expect(schemaVersionOf(db)).toBe(5)
})

// A change here means that every centre's database would be taken for tampered with. The hashes are
// of the statements as SQLite keeps them, so a new SQLite that keeps them otherwise shows as well.
test('the statements of a released step never change', () => {
  const db = databaseOf(0)
  const hashes = MIGRATIONS.map(({ version }) => {
    // The highest rowid before the step marks where its own schema rows begin.
    const known = db.get<{ last: number }>(
      'SELECT coalesce(max(rowid), 0) AS last FROM sqlite_master',
    )!
    migrate(db, { migrations: MIGRATIONS.slice(0, version) })
    const statements = db.all<{ sql: string }>(
      'SELECT sql FROM sqlite_master WHERE rowid > ? AND sql IS NOT NULL ORDER BY rowid',
      [known.last],
    )
    const text = statements.map(({ sql }) => sql).join(';\n')
    return createHash('sha256').update(text).digest('hex')
  })

  expect(hashes).toEqual([
    '539e925e9994df707ffce557e4588b375302064bb005d4c5c9d0483b05e78e88',
    'd56300f6e264e10bf7e29ac9c4bb543717e72a16f0dd17dc4e6508fcfa26a527',
    '08732ee94cbb671a22ed087769b64bda2dccfe0f4e5a6e5cf3d4c671727873cd',
    '13384e12d5a4c117037032295d855ebcaad9790d0431be2ebfe9f8c336919a14',
    '1b65d56c846a16019c0abcdb2bf80cad42e56423238282b99b1c76ee8e42bd91',
    '597189be62988031b466ac1b13b96caaacc965049f69097a6bf29e78de1b9ce4',
    '1ae23593b43fa0851c58fa00baa498c2e6baedcdcb8b7d53370757b8e21ce302',
    '0039b818acf99cb6084d83513cb5c97daeed5f885d9d12ed3d9eed2f2a25fe1d',
  ])
})
