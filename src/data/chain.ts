import type { ChainCheck } from '../shared/answers/core.ts'
import { canonicalJson } from './canonical-json.ts'
import { bizDateOf } from './clock.ts'
import type { ExactValue, NodeSqliteDb } from './db/adapter.ts'
import { CHAINED_TABLES, type ChainedTable } from './db/schema.ts'
import { sha256 } from './fingerprint.ts'

/** Stands in the first entry where the others hold the hash of the one before. */
export const GENESIS = 'GENESIS'

/** What an entry of the chain says of itself, beside the rows written with it. */
export interface EntryHeader {
  seq: number
  atMs: number
  userId: number | null
  kind: string
  clientId: string
  reqHash: string
  detail: object
}

/** Closes a write: its entry links to the last one and covers every row written with it. */
export function sealEvent(db: NodeSqliteDb, header: EntryHeader): { seq: number; hash: string } {
  if (!db.inTransaction) throw new Error('An entry is sealed outside its transaction.')
  const last = chainHead(db)
  if (header.seq !== last.seq + 1) throw new Error(`Entry ${header.seq} follows ${last.seq}.`)

  const entry: Entry = {
    seq: header.seq,
    at_ms: header.atMs,
    biz_date: bizDateOf(header.atMs),
    user_id: header.userId,
    kind: header.kind,
    client_id: header.clientId,
    req_hash: header.reqHash,
    detail: canonicalJson(header.detail),
  }
  const hash = hashOf(entry, last.hash, rowsOf(db, header.seq))
  db.run(
    `INSERT INTO event
       (seq, at_ms, biz_date, user_id, kind, client_id, req_hash, detail, prev_hash, hash)
     VALUES
       (:seq, :at_ms, :biz_date, :user_id, :kind, :client_id, :req_hash, :detail, :prevHash, :hash)`,
    { ...entry, prevHash: last.hash, hash },
  )
  return { seq: header.seq, hash }
}

export const chainHead = (db: NodeSqliteDb): { seq: number; hash: string } =>
  db.get<{ seq: number; hash: string }>(
    'SELECT seq, hash FROM event ORDER BY seq DESC LIMIT 1',
  ) ?? { seq: 0, hash: GENESIS }

export const nextSeq = (db: NodeSqliteDb) => chainHead(db).seq + 1

/** Reads the whole chain once, from its first entry on, and tells where it breaks. */
export function verifyChain(db: NodeSqliteDb): ChainCheck {
  const startedAt = performance.now()
  const tables: TableReading[] = []
  let expected = 1
  let headHash = GENESIS
  let broken: { brokenAt: number; reason: string } | undefined
  try {
    for (const table of CHAINED_TABLES) tables.push(new TableReading(db, table))
    for (const values of db.iterateValues(ENTRIES)) {
      const { entry, prevHash, hash } = entryOf(values)
      const check = checkEntry(entry, prevHash, hash, { expected, headHash, tables })
      if (check) {
        broken = check
        break
      }
      headHash = hash
      expected += 1
    }
    broken ??= orphanOf(tables)
  } catch (failure) {
    // A damaged file is a broken chain: the program still opens, so that a backup can be restored.
    broken = { brokenAt: expected, reason: reasonOf(failure) }
  } finally {
    for (const table of tables) table.end()
  }
  const count = expected - 1
  return {
    ok: !broken,
    count,
    headSeq: count,
    headHash,
    ...broken,
    tookMs: Math.round(performance.now() - startedAt),
  }
}

type Encoded = null | number | string | ['$blob', string]
type HashedRows = [table: string, rows: Encoded[][]][]

interface Entry {
  seq: number
  at_ms: number
  biz_date: string
  user_id: number | null
  kind: string
  client_id: string
  req_hash: string
  detail: string
}

const RULES_VERSION = 1

function hashOf(entry: Entry, prevHash: string, rows: HashedRows): string {
  const { seq, at_ms, biz_date, user_id, kind, client_id, req_hash, detail } = entry
  return sha256(
    JSON.stringify([
      RULES_VERSION,
      seq,
      at_ms,
      biz_date,
      user_id,
      kind,
      client_id,
      req_hash,
      detail,
      prevHash,
      rows,
    ]),
  )
}

/** The rows of one entry, read back as the database stored them. */
const rowsOf = (db: NodeSqliteDb, seq: number): HashedRows =>
  db.all<{ position: number }>(WRITTEN_TABLES, { seq }).map(({ position }) => {
    const { table, columns, orderBy } = CHAINED_TABLES[position]!
    const rows = db.all<Record<string, number | string | null | Uint8Array>>(
      `SELECT ${columns.join()} FROM ${table} WHERE event_seq = ? ORDER BY ${orderBy}`,
      [seq],
    )
    return [table, rows.map((row) => columns.map((column) => encode(row[column]!)))]
  })

/**
 * The tables that count in an entry's hash. One that came with a later release is left out while
 * the entry has no row in it: older entries keep their hash.
 */
const WRITTEN_TABLES = CHAINED_TABLES.map(({ table, inEveryHash }, position) =>
  inEveryHash
    ? `SELECT ${position} AS position`
    : `SELECT ${position} WHERE EXISTS (SELECT 1 FROM ${table} WHERE event_seq = :seq)`,
).join(' UNION ALL ')

function encode(value: ExactValue | number): Encoded {
  if (value === null || typeof value === 'string') return value
  if (value instanceof Uint8Array) return ['$blob', Buffer.from(value).toString('hex')]
  if (Number.isSafeInteger(Number(value))) return Number(value)
  throw new Error(`A chained column holds ${value}, which is not a whole number.`)
}

const ENTRIES = `
  SELECT seq, at_ms, biz_date, user_id, kind, client_id, req_hash, detail, prev_hash, hash
  FROM event
  ORDER BY seq`

function entryOf(values: ExactValue[]) {
  const [seq, atMs, bizDate, userId, kind, clientId, reqHash, detail, prevHash, hash] = values
  const entry: Entry = {
    seq: Number(seq),
    at_ms: Number(atMs),
    biz_date: String(bizDate),
    user_id: userId === null ? null : Number(userId),
    kind: String(kind),
    client_id: String(clientId),
    req_hash: String(reqHash),
    detail: String(detail),
  }
  return { entry, prevHash: String(prevHash), hash: String(hash) }
}

function checkEntry(
  entry: Entry,
  prevHash: string,
  hash: string,
  { expected, headHash, tables }: { expected: number; headHash: string; tables: TableReading[] },
) {
  const { seq } = entry
  if (seq !== expected) {
    return { brokenAt: expected, reason: 'a write is missing or out of order' }
  }
  const orphan = orphanOf(tables, seq)
  if (orphan) return orphan
  if (prevHash !== headHash) {
    return { brokenAt: seq, reason: 'the link to the previous write does not match' }
  }
  try {
    const rows = tables.filter((table) => table.countsFor(seq))
    const hashed = rows.map((table): HashedRows[number] => [table.name, table.take(seq)])
    if (hashOf(entry, prevHash, hashed) === hash) return undefined
    return { brokenAt: seq, reason: 'the content does not match its hash' }
  } catch (failure) {
    return { brokenAt: seq, reason: reasonOf(failure) }
  }
}

const reasonOf = (failure: unknown) =>
  failure instanceof Error ? failure.message : 'unreadable row'

/** The first table whose next row belongs to no entry from `seq` on. */
function orphanOf(tables: readonly TableReading[], seq = Infinity) {
  const table = tables.find(({ nextSeq }) => nextSeq < seq)
  return table && { brokenAt: table.nextSeq, reason: `a row of ${table.name} belongs to no write` }
}

/** A table's rows in the order of their entries, read once, one row ahead. */
class TableReading {
  readonly name: string
  readonly #rows: Generator<ExactValue[], void, undefined>
  readonly #seqColumn: number
  readonly #inEveryHash: boolean
  #next: ExactValue[] | undefined
  /** The entry of the next unread row, or infinity after the last one. */
  nextSeq = Infinity

  constructor(db: NodeSqliteDb, { table, columns, orderBy, inEveryHash }: ChainedTable) {
    this.name = table
    this.#seqColumn = columns.indexOf('event_seq')
    this.#inEveryHash = inEveryHash === true
    // The index gives the order alone. From one reading SQLite would take the entry's number out of
    // the index too, and a number changed in the row itself would go unseen.
    this.#rows = db.iterateValues(
      `SELECT ${columns.map((column) => `stored.${column}`).join()}
       FROM ${table} AS ordered
       CROSS JOIN ${table} AS stored ON stored.rowid = ordered.rowid
       ORDER BY ordered.event_seq, ordered.${orderBy}`,
    )
    this.#advance()
  }

  countsFor(seq: number): boolean {
    return this.nextSeq === seq || this.#inEveryHash
  }

  take(seq: number): Encoded[][] {
    const taken: Encoded[][] = []
    while (this.#next && this.nextSeq === seq) {
      taken.push(this.#next.map(encode))
      this.#advance()
    }
    return taken
  }

  end(): void {
    this.#rows.return()
  }

  #advance(): void {
    const { value } = this.#rows.next()
    this.#next = value ?? undefined
    this.nextSeq = this.#next ? Number(this.#next[this.#seqColumn]) : Infinity
  }
}
