import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite'

export type SqlValue = null | number | string | boolean | Uint8Array
export type SqlParams = readonly SqlValue[] | Readonly<Record<string, SqlValue>>

export type ExactValue = null | bigint | string | Uint8Array

export interface OpenOptions {
  readOnly?: boolean
  /** How long to wait for somebody else's lock. */
  busyTimeoutMs?: number
  /** Takes the file's lock at once and keeps it until the connection closes. */
  exclusive?: boolean
  memory?: boolean
}

export const openDb = (path: string, options?: OpenOptions) => new NodeSqliteDb(path, options)
export const openMemoryDb = () => new NodeSqliteDb(':memory:', { memory: true })

export function sqliteVersion(): string {
  const db = openMemoryDb()
  try {
    return db.get<{ version: string }>('SELECT sqlite_version() AS version')!.version
  } finally {
    db.close()
  }
}

/** One connection, set up as every database of the program must be. */
export class NodeSqliteDb {
  readonly #db: DatabaseSync
  readonly #statements = new Map<string, Prepared>()

  constructor(path: string, options: OpenOptions = {}) {
    this.#db = raised(
      () =>
        new DatabaseSync(path, {
          readOnly: options.readOnly ?? false,
          timeout: options.busyTimeoutMs ?? 2000,
          enableForeignKeyConstraints: true,
          enableDoubleQuotedStringLiterals: false,
          allowExtension: false,
        }),
    )
    try {
      this.#configure(options)
    } catch (failure) {
      this.#db.close()
      throw wrap(failure)
    }
  }

  /** Runs a script of statements without parameters. */
  exec(sql: string): void {
    raised(() => this.#db.exec(sql))
  }

  run(sql: string, params?: SqlParams): { changes: number; lastInsertRowid: number } {
    const { statement, bound } = this.#prepared(sql, params)
    const { changes, lastInsertRowid } = raised(() => statement.run(...bound))
    return { changes: Number(changes), lastInsertRowid: Number(lastInsertRowid) }
  }

  get<Row>(sql: string, params?: SqlParams): Row | undefined {
    const { statement, bound } = this.#prepared(sql, params)
    return raised(() => statement.get(...bound)) as Row | undefined
  }

  all<Row>(sql: string, params?: SqlParams): Row[] {
    const { statement, bound } = this.#prepared(sql, params)
    return raised(() => statement.all(...bound)) as Row[]
  }

  /** The rows one at a time. Left early, the reading ends with the loop that left it. */
  iterate<Row>(sql: string, params?: SqlParams): Generator<Row, void, undefined> {
    return this.#reading<Row>(sql, params)
  }

  /** The same as plain lists of values, whole numbers as BigInt: none is too large to be read. */
  iterateValues(sql: string): Generator<ExactValue[], void, undefined> {
    return this.#reading<ExactValue[]>(sql, [], (statement) => {
      statement.setReturnArrays(true)
      statement.setReadBigInts(true)
    })
  }

  *#reading<Row>(
    sql: string,
    params?: SqlParams,
    setUp?: (statement: StatementSync) => void,
  ): Generator<Row, void, undefined> {
    // A statement that is being read can't serve a second reading, so each gets its own.
    const { statement, bound } = bind(prepare(this.#db, sql), params)
    setUp?.(statement)
    const rows = raised(() => statement.iterate(...bound))
    try {
      for (;;) {
        const next = raised(() => rows.next())
        if (next.done) return
        yield next.value as Row
      }
    } finally {
      rows.return?.()
    }
  }

  get inTransaction(): boolean {
    return this.#db.isTransaction
  }

  /** Everything that `step` writes, or nothing of it. The step runs in one go. */
  transaction<T>(step: () => T): T {
    if (this.inTransaction) {
      throw new DbError('other', 'A transaction is already open on this connection.')
    }
    this.exec('BEGIN IMMEDIATE')
    try {
      const result = step()
      this.exec('COMMIT')
      return result
    } catch (failure) {
      if (this.inTransaction) this.exec('ROLLBACK')
      throw failure
    }
  }

  /** Writes a complete, compact copy of the database to a new file. */
  vacuumInto(file: string): void {
    if (this.inTransaction) {
      throw new DbError('other', 'A snapshot cannot be taken inside a transaction.')
    }
    this.exec(`VACUUM INTO ${quote(file)}`)
  }

  close(): void {
    this.#statements.clear()
    if (this.#db.isOpen) this.#db.close()
  }

  #configure({ readOnly, memory, exclusive }: OpenOptions): void {
    this.#set('foreign_keys', 'ON', 1)
    this.#set('trusted_schema', 'OFF', 0)
    // Without it, INSERT OR REPLACE would slip past the triggers that forbid deletion.
    this.#set('recursive_triggers', 'ON', 1)
    if (readOnly || memory) return
    if (exclusive) this.exec('PRAGMA locking_mode = EXCLUSIVE')
    const { journal_mode: mode } = this.get<{ journal_mode: string }>('PRAGMA journal_mode = WAL')!
    if (mode !== 'wal') {
      throw new DbError('other', `SQLite journal mode is ${mode}, expected wal.`)
    }
    this.#set('synchronous', 'FULL', 2)
    // The lock is taken by the first write: taken now, a second program fails at its start.
    if (exclusive) this.transaction(() => {})
  }

  #set(name: string, value: string, expected: number): void {
    this.exec(`PRAGMA ${name} = ${value}`)
    const found = this.get<Record<string, number>>(`PRAGMA ${name}`)?.[name]
    if (found !== expected) {
      throw new DbError('other', `SQLite setting ${name} is ${found}, expected ${expected}.`)
    }
  }

  #prepared(sql: string, params?: SqlParams) {
    let prepared = this.#statements.get(sql)
    if (!prepared) {
      prepared = prepare(this.#db, sql)
      this.#statements.set(sql, prepared)
    }
    return bind(prepared, params)
  }
}

export type DbErrorKind = 'constraint' | 'busy' | 'other'

/** The one failure by which a database problem is told. */
export class DbError extends Error {
  override readonly name = 'DbError'
  readonly kind: DbErrorKind

  constructor(kind: DbErrorKind, message: string, options?: { cause?: unknown }) {
    super(message, options)
    this.kind = kind
  }
}

function raised<T>(step: () => T): T {
  try {
    return step()
  } catch (failure) {
    throw wrap(failure)
  }
}

function wrap(failure: unknown): DbError {
  if (failure instanceof DbError) return failure
  const message = failure instanceof Error ? failure.message : String(failure)
  return new DbError(kindOf(failure), message, { cause: failure })
}

const BUSY = 5
const LOCKED = 6
const CONSTRAINT = 19

function kindOf(failure: unknown): DbErrorKind {
  const code = (failure as { errcode?: unknown } | null)?.errcode
  if (typeof code !== 'number') return 'other'
  const primary = code & 0xff
  if (primary === CONSTRAINT) return 'constraint'
  return primary === BUSY || primary === LOCKED ? 'busy' : 'other'
}

interface Prepared {
  statement: StatementSync
  /** The values that the statement waits for. SQLite would read a missing one as NULL. */
  names: readonly string[]
  places: number
}

function prepare(db: DatabaseSync, sql: string): Prepared {
  const code = sql.replace(/'(?:[^']|'')*'|"(?:[^"]|"")*"|--[^\n]*/g, '')
  return {
    statement: raised(() => db.prepare(sql)),
    names: [...new Set(code.match(/(?<=:)[A-Za-z_]\w*/g))],
    places: code.split('?').length - 1,
  }
}

function bind({ statement, names, places }: Prepared, params: SqlParams = []) {
  if (isList(params)) {
    if (names.length > 0 || params.length !== places) {
      throw new DbError('other', `A statement of ${places} values was given ${params.length}.`)
    }
    return { statement, bound: params.map(bindable) }
  }
  if (places > 0) throw new DbError('other', 'A statement with values by place was given names.')
  const named: Record<string, SQLInputValue> = {}
  for (const name of names) named[name] = bindable(params[name])
  return { statement, bound: [named] as unknown as SQLInputValue[] }
}

const isList = (params: SqlParams): params is readonly SqlValue[] => Array.isArray(params)

function bindable(value: SqlValue | undefined): SQLInputValue {
  if (value === undefined) throw new DbError('other', 'A value of a statement is missing.')
  if (typeof value === 'boolean') return value ? 1n : 0n
  // A plain number would be bound as REAL, and an expression would divide it with a fraction.
  return Number.isSafeInteger(value) ? BigInt(value as number) : value
}

const quote = (text: string) => `'${text.replaceAll("'", "''")}'`
