/*
 * Rebuilds the hashes of the event chain by hand, then alters stored data and expects verifyChain
 * to name the first broken entry. Each test starts from the same five entries. SQL changes go
 * through the open connection once its triggers are dropped, while the byte test closes the
 * service and edits the database file itself. The last test checks that failed writes leave the
 * chain as it was.
 */
import { createHash } from 'node:crypto'
import { closeSync, openSync, readFileSync, writeSync } from 'node:fs'

import { expect, test } from 'vitest'

import { verifyChain } from './chain.ts'
import { DbError, type NodeSqliteDb, openDb } from './db/adapter.ts'
import { CHAINED_TABLES } from './db/schema.ts'
import { newId, openCentre } from './testing.ts'

/** A centre whose chain holds entries with and without rows, a null, Arabic and an escape. */
function centreWithEntries() {
  const centre = openCentre()
  const { service } = centre
  for (let n = 1; n <= 5; n++) {
    service.write(
      {
        kind: 'health.write_test',
        clientId: newId(),
        request: { n },
        detail: n === 3 ? { z: 'سلمى "à"\n\u0001', a: null, list: [true, -4] } : {},
        ...(n === 4 && { userId: null }),
      },
      (seq) => {
        // Entries 1, 3 and 5 get one row each; 2 and 4 get none, so entries without rows are
        // hashed too.
        if (n % 2) {
          service.db.run('INSERT INTO health_write_test (event_seq, n) VALUES (?, ?)', [seq, n])
        }
      },
      () => {},
    )
  }
  return { centre, db: service.db }
}

test('an entry’s hash follows from the stored rows by the published rules alone', () => {
  const { db } = centreWithEntries()
  // Built without hashOf or rowsOf, so a change to the hashing rules fails here even when sealing
  // and verifying still agree with each other.
  let previous = 'GENESIS'
  for (const event of db.all<Record<string, string | number | null>>('SELECT * FROM event')) {
    const rows: unknown[] = []
    for (const { table, columns, orderBy, inEveryHash } of CHAINED_TABLES) {
      const written = db
        .all<Record<string, unknown>>(
          `SELECT * FROM ${table} WHERE event_seq = ${event.seq} ORDER BY ${orderBy}`,
        )
        .map((row) => columns.map((column) => row[column]))
      // A table without inEveryHash counts only where the entry has a row in it; an empty list
      // would change the text and so the hash.
      if (inEveryHash || written.length > 0) rows.push([table, written])
    }
    const { seq, at_ms, biz_date, user_id, kind, client_id, req_hash, detail, hash } = event
    const text = JSON.stringify([
      1,
      seq,
      at_ms,
      biz_date,
      user_id,
      kind,
      client_id,
      req_hash,
      detail,
      previous,
      rows,
    ])
    expect(hash).toBe(createHash('sha256').update(text, 'utf8').digest('hex'))
    previous = String(hash)
  }
  expect(db.get('SELECT detail FROM event WHERE seq = 3')).toEqual({
    detail: '{"a":null,"list":[true,-4],"z":"سلمى \\"à\\"\\n\\u0001"}',
  })
  expect(verifyChain(db)).toMatchObject({ ok: true, count: 5, headSeq: 5, headHash: previous })
})

// With entry 4 gone, 5 arrives while 4 is expected: brokenAt 4, count 3. A row of entry 6 is found
// only after all five have passed, a row of entry 0 before entry 1 is hashed. 9007199254740993 is
// 2^53 + 1, beyond the safe integers, so encode throws and its message becomes the reason.
test.each<[change: string, sql: string, brokenAt: number, count: number, reason: string]>([
  [
    'a changed row',
    'UPDATE health_write_test SET n = 9 WHERE event_seq = 3',
    3,
    2,
    'the content does not match its hash',
  ],
  [
    'a row added to an old entry',
    'INSERT INTO health_write_test VALUES (2, 7)',
    2,
    1,
    'the content does not match its hash',
  ],
  [
    'a removed row',
    'DELETE FROM health_write_test WHERE event_seq = 5',
    5,
    4,
    'the content does not match its hash',
  ],
  [
    'a changed entry',
    `UPDATE event SET detail = '{"a":1}' WHERE seq = 3`,
    3,
    2,
    'the content does not match its hash',
  ],
  [
    'a changed hash',
    `UPDATE event SET hash = prev_hash WHERE seq = 2`,
    2,
    1,
    'the content does not match its hash',
  ],
  [
    'a removed entry',
    'DELETE FROM event WHERE seq = 4',
    4,
    3,
    'a write is missing or out of order',
  ],
  [
    'a row after the last entry',
    'INSERT INTO health_write_test VALUES (6, 6)',
    6,
    5,
    'a row of health_write_test belongs to no write',
  ],
  [
    'a row before the first entry',
    'INSERT INTO health_write_test VALUES (0, 6)',
    0,
    0,
    'a row of health_write_test belongs to no write',
  ],
  [
    'a number too large to be read',
    'UPDATE health_write_test SET n = 9007199254740993 WHERE event_seq = 3',
    3,
    2,
    'A chained column holds 9007199254740993, which is not a whole number.',
  ],
])('the verification finds %s', (_, sql, brokenAt, count, reason) => {
  const { centre, db } = centreWithEntries()
  tamper(db, sql)

  expect(verifyChain(db)).toMatchObject({ ok: false, brokenAt, reason, count, headSeq: count })
  // SQLite refuses VACUUM while another statement on the connection is still being read, so this
  // shows that verifyChain ended its readings even after stopping early.
  expect(() => db.vacuumInto(`${centre.service.paths.root}/copy.db`)).not.toThrow()
})

test('the verification finds any byte changed in the file, in an entry or in its row', () => {
  const { centre, db } = centreWithEntries()
  const { service } = centre
  db.exec(
    `INSERT INTO payer (id, kind, name, name_search, created_at_ms) VALUES (7, 'self', 'A', 'a', 0)`,
  )
  const contact = (seq: number) =>
    db.run(
      `INSERT INTO payer_contact (event_seq, payer_id, how, outcome, promised_on)
       VALUES (?, 7, 'whatsapp', 'promised', '2026-09-20')`,
      [seq],
    )
  service.write({ kind: 'test.write', clientId: newId(), request: {} }, contact, contact)
  const { hash } = db.get<{ hash: string }>('SELECT hash FROM event ORDER BY seq DESC LIMIT 1')!
  // The bytes are read from the main file alone, so the write must have left the WAL; SQLite moves
  // it over when the last connection closes.
  service.close()

  const { file } = service.database
  const bytes = readFileSync(file)
  // SQLite stores the columns of a record back to back, so neighbouring texts read as one string.
  // The two bytes before it hold event_seq 6 and payer_id 7.
  const row = 'whatsapppromised2026-09-20'
  // An instant in milliseconds of this size takes six bytes in SQLite's format, hence the 6
  // subtracted below.
  const entry = '2026-09-15test.write'
  // Before the first text of each stand its numbers: the row's entry and payer, the entry's instant.
  const places = [
    { from: bytes.indexOf(row) - 2, to: bytes.indexOf(row) + row.length },
    { from: bytes.indexOf(entry) - 6, to: bytes.indexOf(hash) + hash.length },
  ]
  const unnoticed: number[] = []
  const written = openSync(file, 'r+')
  for (const { from, to } of places) {
    expect(to - from).toBeGreaterThan(row.length)
    for (let at = from; at < to; at += 1) {
      // Flipping the lowest bit always gives a different byte: w (0x77) becomes v (0x76).
      writeSync(written, Buffer.of(bytes[at]! ^ 1), 0, 1, at)
      const copy = openDb(file, { readOnly: true })
      if (verifyChain(copy).ok) unnoticed.push(at)
      copy.close()
      // The old byte goes back before the next one changes, so each check meets a single
      // difference.
      writeSync(written, bytes, at, 1, at)
    }
  }
  closeSync(written)
  expect(unnoticed).toEqual([])
})

/** Changes the file as somebody would who has first removed what forbids it. */
function tamper(db: NodeSqliteDb, sql: string) {
  for (const table of ['event', 'health_write_test']) {
    db.exec(`DROP TRIGGER ${table}_no_update; DROP TRIGGER ${table}_no_delete`)
  }
  // Rows for entries 0 and 6 refer to no event, which the foreign key would refuse.
  db.exec('PRAGMA foreign_keys = OFF')
  db.exec(sql)
}

test('a write that fails leaves neither row nor entry, and a refused seal refuses the write', () => {
  const { centre, db } = centreWithEntries()
  const write = (request: unknown, run: (seq: number) => void) =>
    centre.service.write({ kind: 'test.write', clientId: newId(), request }, run, () => {})
  const insert = (seq: number) =>
    db.run('INSERT INTO health_write_test (event_seq, n) VALUES (?, 1)', [seq])

  const failures: [message: string, request: unknown, run: (seq: number) => void][] = [
    ['no', {}, (seq) => (insert(seq), fail())],
    ['FOREIGN KEY constraint failed', {}, (seq) => insert(seq + 10)],
    ['Not a value of canonical JSON: number', { half: 0.5 }, insert],
    ['A transaction is already open on this connection.', {}, () => write({}, insert)],
  ]
  for (const [message, request, run] of failures) {
    expect(() => write(request, run)).toThrow(message)
  }

  expect(db.inTransaction).toBe(false)
  // These are the rows of entries 1, 3 and 5; the one inserted before fail() was rolled back.
  expect(db.all('SELECT n FROM health_write_test')).toHaveLength(3)
  expect(verifyChain(db)).toMatchObject({ ok: true, count: 5 })
})

const fail = () => {
  throw new DbError('other', 'no')
}
