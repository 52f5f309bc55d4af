/*
 * Measures what a centre of ten years pays for its chain: the memory of the data process once
 * started, the time to verify all entries, and the time of one write. The last two stand beside a
 * floor that does comparable reading, hashing or inserting without the chain. The data process has
 * to be gone before a service is opened here on the same folders.
 */
import { execFileSync, fork } from 'node:child_process'
import { hash } from 'node:crypto'
import { once } from 'node:events'
import { join } from 'node:path'

import { verifyChain } from '../../src/data/chain.ts'
import { type NodeSqliteDb, openDb } from '../../src/data/db/adapter.ts'
import { CHAINED_TABLES } from '../../src/data/db/schema.ts'
import type { Service } from '../../src/data/service.ts'
import type { InitMessage } from '../../src/shared/messages.ts'
import { growCentre, openService, programOn } from './centre.ts'
import { milliseconds, print } from './figures.ts'
import { inFolders } from './measured-centre.ts'

/** What the chain costs a centre of ten years: at every start, and at every write. */
export const measureChain = () =>
  inFolders(async (paths) => {
    growCentre(paths, { years: 10, students: 2000 })
    print('memory of the data process after its start', 'MB', {
      taken: await memoryAfterStart(programOn(paths)),
    })
    const service = openService(paths, [])
    const { db } = service
    const rows = CHAINED_TABLES.reduce((sum, { table }) => sum + countOf(db, table), 0)
    print(`the verification of ${countOf(db, 'event')} entries and ${rows} rows`, 'ms', {
      taken: milliseconds(() => verifyChain(db), 5),
      floor: milliseconds(() => readAndHash(db), 5),
      of: 'reading the same rows and hashing the same bytes',
    })

    const bare = openDb(join(paths.root, 'bare.db'), { exclusive: true })
    bare.exec('CREATE TABLE t (n INTEGER PRIMARY KEY, text TEXT NOT NULL) STRICT')
    // Counts on through the runs, so each write has a clientId of its own and is a new request.
    let n = 0
    print('one write', 'ms', {
      taken: milliseconds(() => write(service, (n += 1)), 300),
      floor: milliseconds(
        () => bare.transaction(() => bare.run('INSERT INTO t (text) VALUES (?)', ['x'])),
        300,
      ),
      of: 'one row inserted in a bare table with the same settings',
    })
    bare.close()
    service.close()
  })

const countOf = (db: NodeSqliteDb, table: string) =>
  db.get<{ count: number }>(`SELECT count(*) AS count FROM ${table}`)!.count

/** Every row once, in the order of its table, and as many bytes hashed as the entries cover. */
function readAndHash(db: NodeSqliteDb): void {
  let cells = 0
  const tables = CHAINED_TABLES.map(
    ({ table, columns, orderBy }) =>
      `SELECT ${columns.join()} FROM ${table} ORDER BY event_seq, ${orderBy}`,
  )
  // Reading all values and counting them gives the floor the same rows to fetch and the amount of
  // text to hash.
  for (const sql of ['SELECT * FROM event ORDER BY seq', ...tables]) {
    for (const row of db.iterateValues(sql)) cells += row.length
  }
  const entries = countOf(db, 'event')
  // Spreads the bytes evenly: 1,000,000 cells in 50,000 entries make 200 characters for each, one
  // byte apiece. There must be at least one entry.
  const text = 'x'.repeat((cells * BYTES_PER_CELL) / entries)
  for (let i = 0; i < entries; i += 1) hash('sha256', text)
}

/** What the entries of such a centre cover, their own hashes included, shared out over its cells. */
const BYTES_PER_CELL = 10

async function memoryAfterStart(program: Omit<InitMessage, 'type'>): Promise<number> {
  const data = fork(join(import.meta.dirname, '../../src/data/process.ts'), [], {
    serialization: 'advanced',
  })
  data.send({ type: 'init', ...program })
  // The first message is taken as the sign that the start is over; the memory is read while the
  // process still runs.
  await once(data, 'message')
  // The empty title after `rss=` suppresses the heading, so the output is a bare number.
  const kilobytes = execFileSync('ps', ['-o', 'rss=', '-p', String(data.pid)], { encoding: 'utf8' })
  data.disconnect()
  // Waiting for the end frees the folders for the service that the caller opens next.
  await once(data, 'exit')
  return Number(kilobytes) / 1000
}

/**
 * One entry with one row, sent through the service's own write, which hands its number to the
 * callback for the row.
 */
const write = (service: Service, n: number) =>
  service.write(
    { kind: 'health.write_test', clientId: `bench-write-${n}`, request: { n } },
    (seq) =>
      service.db.run('INSERT INTO health_write_test (event_seq, n) VALUES (:seq, :n)', { seq, n }),
    () => undefined,
  )
