/*
 * Tests the two checks of a database file: checkShape, which compares its tables, indexes and
 * triggers with what the migrations make, and checkIntegrity, which reports broken references and
 * damaged pages. Each test gets a migrated database in a temporary folder of its own, because
 * copying and damaging need a real file.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { beforeEach, expect, test } from 'vitest'

import { type NodeSqliteDb, openDb } from './adapter.ts'
import { checkIntegrity } from './integrity.ts'
import { migrate } from './migrate.ts'
import { checkShape } from './shape.ts'

let folder: string
let db: NodeSqliteDb

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'start-checks-'))
  db = openDb(join(folder, 'centre.db'))
  migrate(db)
  return () => {
    // The database is closed before its folder goes, since some systems refuse to delete an open
    // file.
    db.close()
    rmSync(folder, { recursive: true })
  }
})

// ANALYZE adds sqlite_stat tables, which the shape leaves out by name, so it counts as no
// difference.
test.each([
  ['nothing', '', {}],
  ['an analysis', 'ANALYZE', {}],
  ['an index', 'CREATE INDEX own ON payer (name)', { extra: ['index own'] }],
  ['a trigger dropped', 'DROP TRIGGER due_no_delete', { missing: ['trigger due_no_delete'] }],
  ['a column', 'ALTER TABLE payer ADD note TEXT', { changed: ['table payer'] }],
])('the shape tells of %s done by hand', (_, sql, differences) => {
  db.exec(sql)
  const found = { extra: [], missing: [], changed: [], ...differences }
  expect(checkShape(db)).toEqual({ ok: Object.keys(differences).length === 0, ...found })
})

test('a copy has the shape of its database', () => {
  db.vacuumInto(join(folder, 'copy.db'))
  const copy = openDb(join(folder, 'copy.db'), { readOnly: true })
  expect(checkShape(copy).ok).toBe(true)
  copy.close()
})

test('of many rows that point nowhere 20 are told, and the database is free again', () => {
  expect(checkIntegrity(db)).toEqual({ ok: true, problems: [] })

  // References must be off here, or the 30 students would be refused: no payer exists yet.
  db.exec(`
    PRAGMA foreign_keys = OFF;
    WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 30)
    INSERT INTO student (payer_id, name, name_search, created_at_ms) SELECT i, 'A', 'a', 0 FROM n;
  `)
  expect(checkIntegrity(db)).toEqual({
    ok: false,
    problems: Array.from({ length: 20 }, () => 'foreign key: student'),
  })
  // SQLite refuses to vacuum while a transaction or another statement is open, so this throws if
  // the check, having stopped at 20 problems, left its query unfinished.
  db.vacuumInto(join(folder, 'copy.db'))
})

test('a damaged file is told', () => {
  db.close()
  const file = join(folder, 'centre.db')
  const bytes = readFileSync(file)
  // Overwrites the last 12288 bytes and leaves the header at the start whole, so the file still
  // opens.
  bytes.fill(0xff, bytes.length - 4096 * 3)
  writeFileSync(file, bytes)

  // Assigned to the shared variable so that the cleanup closes this connection and not the one
  // closed above.
  db = openDb(file)
  const { ok, problems } = checkIntegrity(db)
  expect(ok).toBe(false)
  expect(problems).toContain('database disk image is malformed')
})
