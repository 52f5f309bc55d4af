import { randomUUID } from 'node:crypto'
import { existsSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'

import type { Alarm, ChainCheck, Session, UserSummary } from '../shared/answers/core.ts'
import { AppFailure, fail, ok, type Result } from '../shared/errors.ts'
import type { AppEvent, InitMessage, Paths, Signal } from '../shared/messages.ts'
import type { Access } from '../shared/types/access.ts'
import { type ChannelName, channels, checkInput, isChannel } from '../shared/types/channels.ts'
import { GENESIS, nextSeq, sealEvent, verifyChain } from './chain.ts'
import type { Clock } from './clock.ts'
import { unlessDamaged } from './damage.ts'
import { refuseOnWrongDate } from './date-guard.ts'
import { DbError, type NodeSqliteDb, openDb } from './db/adapter.ts'
import { checkIntegrity, type IntegrityCheck } from './db/integrity.ts'
import { migrate, schemaVersionOf } from './db/migrate.ts'
import { checkShape, type ShapeCheck } from './db/shape.ts'
import { flushFolder, makeFolder, writeWhole } from './files.ts'
import { requestHash } from './fingerprint.ts'
import { log } from './log.ts'
import type { DataModule, Handler } from './module.ts'
import {
  currentDatabaseFolder,
  damageMarker,
  databaseFile,
  ensureFolders,
  nextDatabaseFolder,
  writePointer,
} from './store.ts'

export interface ServiceOptions extends Omit<InitMessage, 'type'> {
  clock: Clock
  onEvent: (event: AppEvent) => void
}

export interface DatabaseInfo {
  folder: string
  file: string
  installId: string
  schemaVersion: number
}

/** What a handler says of the entry that its write makes. */
export interface WriteSpec {
  /** An area, a point and what happened: "pay.created". */
  kind: string
  clientId: string
  /** What was asked, as it is fingerprinted: never a password or a recovery code. */
  request: unknown
  detail?: object
  userId?: number | null
  atMs?: number
  /** The few entries that a wrong date may not block. */
  skipClockGuard?: boolean
  /** The few entries that lead out of a blocking alarm. */
  allowWhenBlocked?: boolean
}

/**
 * Holds the one database and the login, answers requests one after another, and is the only road
 * to a write of the chain. Handlers and hooks receive it as their context.
 */
export class Service {
  readonly options: ServiceOptions
  readonly #modules: readonly DataModule[]
  readonly #handlers = new Map<ChannelName, Handler<never>>()
  readonly #state = new Map<string, unknown>()
  #db!: NodeSqliteDb
  #database!: DatabaseInfo
  #chain: ChainCheck = UNVERIFIED
  #shape: ShapeCheck = { ok: true, extra: [], missing: [], changed: [] }
  #integrity: IntegrityCheck = { ok: true, problems: [] }
  #session: Session | null = null
  #locks = 0
  #locksWhenAsked = 0
  #closed = false
  #queue: Promise<unknown> = Promise.resolve()

  constructor(modules: readonly DataModule[], options: ServiceOptions) {
    this.options = options
    this.#modules = modules
    for (const { handlers } of modules) {
      for (const [name, handler] of Object.entries(handlers)) {
        if (this.#handlers.has(name as ChannelName)) {
          throw new Error(`Two modules answer "${name}".`)
        }
        this.#handlers.set(name as ChannelName, handler as Handler<never>)
      }
    }
    ensureFolders(options.paths, options.createFolders)
    this.#open(currentDatabaseFolder(options.paths), { upgrading: true })
  }

  /** Answers one request. Whatever happens, it ends in a result. */
  async handle(channel: string, input: unknown): Promise<Result> {
    // The status is what every screen waits for, so it never queues behind a long request.
    if (channel === 'app.status') return this.#answer(channel, input)
    const locks = this.#locks
    return this.exclusive(() => {
      this.#locksWhenAsked = locks
      return this.#answer(channel, input)
    })
  }

  /** May the person at the desk use this access level? Answers who that is. */
  authorize(access: Access): Result<UserSummary | null> {
    if (this.#closed) return fail('internal')
    try {
      return this.#refusalOf(access) ?? ok(this.#session?.user ?? null)
    } catch (failure) {
      return failed('authorize', failure)
    }
  }

  signal(signal: Signal): void {
    if (this.#closed) return
    if (signal === 'lock') {
      this.#locks += 1
      if (this.#session && !this.#session.locked) {
        this.setSession({ ...this.#session, locked: true })
      }
    }
    for (const module of this.#modules) module.onSignal?.(this, signal)
  }

  close(): void {
    if (this.#closed) return
    this.#closed = true
    for (const module of this.#modules) {
      try {
        module.onClose?.(this)
      } catch {
        // The database has to be closed whatever a module meets on its way out.
      }
    }
    this.#db.close()
  }

  get db(): NodeSqliteDb {
    return this.#db
  }

  get database(): DatabaseInfo {
    return this.#database
  }

  get clock(): Clock {
    return this.options.clock
  }

  get paths(): Paths {
    return this.options.paths
  }

  get session(): Session | null {
    return this.#session
  }

  setSession(session: Session | null): void {
    this.#session = session
    this.emit({ type: 'status_changed' })
  }

  /** Was the desk locked since the request that runs now was sent? A login then ends up locked. */
  get lockedMeanwhile(): boolean {
    return this.#locks > this.#locksWhenAsked
  }

  emit(event: AppEvent): void {
    try {
      this.options.onEvent(event)
    } catch {
      // The host is gone, and with it everybody who would have listened.
    }
  }

  /** What a module remembers while the process lives. Its keys begin with its name. */
  state<Value>(key: string, init: () => Value): Value {
    if (!this.#state.has(key)) this.#state.set(key, init())
    return this.#state.get(key) as Value
  }

  getSetting<Value>(key: string, fallback: Value): Value {
    try {
      const row = this.#db.get<{ value: string }>('SELECT value FROM setting WHERE key = ?', [key])
      return row ? (JSON.parse(row.value) as Value) : fallback
    } catch (failure) {
      // A damaged database goes on with what is usual until a backup takes its place.
      if (failure instanceof DbError && this.#integrity.ok) throw failure
      return fallback
    }
  }

  setSetting(key: string, value: unknown): void {
    this.#db.run(
      `INSERT INTO setting (key, value) VALUES (:key, :value)
       ON CONFLICT (key) DO UPDATE SET value = excluded.value`,
      { key, value: JSON.stringify(value) },
    )
  }

  alarms(): Alarm[] {
    return this.#modules.flatMap((module) => module.alarms?.(this) ?? [])
  }

  dateConfirmed(): void {
    for (const module of this.#modules) module.onDateConfirmed?.(this)
  }

  /** The last verification of the chain. */
  get chain(): ChainCheck {
    return this.#chain
  }

  verifyChainNow(): ChainCheck {
    this.#chain = verifyChain(this.#db)
    return this.#chain
  }

  get shape(): ShapeCheck {
    return this.#shape
  }

  get integrity(): IntegrityCheck {
    return this.#integrity
  }

  /** Each opening repeats the full check for as long as it finds damage. */
  checkIntegrityInFull(): void {
    this.#integrity = checkIntegrity(this.#db, 'full')
    const marker = damageMarker(this.paths, this.#database.folder)
    try {
      if (this.#integrity.ok) rmSync(marker, { force: true })
      else if (!existsSync(marker)) writeWhole(marker, '')
    } catch (failure) {
      log('what the full check found could not be noted', failure)
    }
  }

  /** The entry that this request already made, if it is a retry. */
  earlierWrite({ kind, clientId, request }: WriteSpec): number | undefined {
    const earlier = this.#db.get<{ seq: number; reqHash: string }>(
      'SELECT seq, req_hash AS reqHash FROM event WHERE client_id = ?',
      [clientId],
    )
    if (!earlier) return undefined
    if (earlier.reqHash !== requestHash(kind, request)) throw new AppFailure('conflict')
    return earlier.seq
  }

  /**
   * The one way to change the centre's records: `run` inserts the rows under the new entry's
   * number; a retry of the same request is answered by `replay` and writes nothing.
   */
  write<T>(spec: WriteSpec, run: (seq: number) => T, replay: (seq: number) => T): T {
    const reqHash = requestHash(spec.kind, spec.request)
    return this.#db.transaction(() => {
      const earlier = this.earlierWrite(spec)
      if (earlier !== undefined) return replay(earlier)

      if (!spec.allowWhenBlocked) this.#refuseWhenBlocked()
      const atMs = spec.atMs ?? this.clock.nowMs()
      if (!spec.skipClockGuard) refuseOnWrongDate(this.#db, atMs)

      const seq = nextSeq(this.#db)
      const answer = run(seq)
      sealEvent(this.#db, {
        seq,
        atMs,
        userId: spec.userId === undefined ? (this.#session?.user.id ?? null) : spec.userId,
        kind: spec.kind,
        clientId: spec.clientId,
        reqHash,
        detail: spec.detail ?? {},
      })
      return answer
    })
  }

  /** Runs a task in its turn among the requests. A handler must not wait for one: it is itself one. */
  exclusive<T>(task: () => T | Promise<T>): Promise<T> {
    const outcome = this.#queue.then(task)
    this.#queue = outcome.catch(() => {})
    return outcome
  }

  newDatabaseFolder(): { folder: string; file: string } {
    const folder = nextDatabaseFolder(this.paths)
    const file = databaseFile(this.paths, folder)
    makeFolder(dirname(file))
    return { folder, file }
  }

  /** Makes another folder's database the open one, or leaves everything as it was. */
  switchDatabase(folder: string, beforePointer?: () => void): void {
    const previous = this.#database.folder
    for (const module of this.#modules) module.onClose?.(this)
    this.#db.close()
    try {
      this.#open(folder, { upgrading: false })
      beforePointer?.()
      // Nothing that can fail may follow: the next start opens what the pointer names.
      writePointer(this.paths, folder)
    } catch (failure) {
      this.#db.close()
      this.#goBackTo(previous)
      throw failure
    }
    this.setSession(null)
  }

  /** Without any database the service is closed: each request is then refused, not left waiting. */
  #goBackTo(folder: string): void {
    try {
      this.#open(folder, { upgrading: false })
    } catch (failure) {
      this.close()
      throw failure
    }
  }

  #open(folder: string, { upgrading }: { upgrading: boolean }): void {
    const file = databaseFile(this.paths, folder)
    makeFolder(dirname(file))
    const db = openLive(file)
    flushFolder(dirname(file))
    const describe = (installId: string) => {
      this.#database = { folder, file, installId, schemaVersion: schemaVersionOf(db) }
    }
    try {
      this.#db = db
      this.#chain = UNVERIFIED
      describe('')
      migrate(db, {
        beforeUpgrade: (from, to) => {
          if (!upgrading) return
          describe(this.#installId())
          for (const module of this.#modules) module.beforeUpgrade?.(this, from, to)
        },
      })
      this.#shape = checkShape(db)
      this.verifyChainNow()
      if (existsSync(damageMarker(this.paths, folder))) this.checkIntegrityInFull()
      else this.#integrity = checkIntegrity(db)
      describe(unlessDamaged(this, () => this.#installId(), ''))
      for (const module of this.#modules) module.onOpen?.(this)
    } catch (failure) {
      db.close()
      throw failure instanceof AppFailure
        ? failure
        : new AppFailure('database_unreadable', undefined, { cause: failure })
    }
  }

  /** The name of this installation, by which its backups know it. */
  #installId(): string {
    const known = this.#db.get(`SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = 'meta'`)
    if (!known) return ''
    const stored = this.#db.get<{ value: string }>(
      `SELECT value FROM meta WHERE key = 'install_id'`,
    )
    if (stored) return stored.value
    const installId = randomUUID()
    this.#db.transaction(() => {
      this.#db.run(
        `INSERT INTO meta (key, value) VALUES ('install_id', :installId), ('created_at_ms', :now)
         ON CONFLICT (key) DO NOTHING`,
        { installId, now: String(this.clock.nowMs()) },
      )
    })
    return installId
  }

  async #answer(channel: string, input: unknown): Promise<Result> {
    if (this.#closed) return fail('internal')
    if (!isChannel(channel)) return fail('unknown_channel')
    const { target, access } = channels[channel]
    if (target !== 'data') return fail('unknown_channel')
    const handler = this.#handlers.get(channel)
    if (!handler) return fail('not_implemented')

    try {
      const refusal = this.#refusalOf(access)
      if (refusal) return refusal
      const checked = checkInput(channel, input)
      if (!checked.ok) return checked

      if (this.#isNewWrite(checked.data)) {
        this.#around(channel, (module) => module.beforeWrite?.(this))
      }
      const answer = await handler(checked.data as never, this)
      if (channel === 'auth.login' || channel === 'auth.unlock') {
        const how = channel === 'auth.login' ? 'login' : 'unlock'
        this.#around(channel, (module) => module.afterUnlock?.(this, how))
      }
      return ok(answer)
    } catch (failure) {
      return failed(channel, failure)
    }
  }

  #refusalOf(access: Access): Result<never> | undefined {
    if (access === 'public') return undefined
    if (access === 'setup_or_admin' && !this.#hasAdmin()) return undefined
    if (!this.#session) return fail('not_logged_in')
    if (access === 'locked') return undefined
    if (this.#session.locked) return fail('locked')
    const roles = access === 'setup_or_admin' ? ['admin'] : access
    return roles.includes(this.#session.user.role) ? undefined : fail('forbidden')
  }

  #hasAdmin(): boolean {
    return this.#db.get(`SELECT 1 FROM app_user WHERE role = 'admin'`) !== undefined
  }

  /** Into a damaged database nothing is written: there is nothing to prepare for. */
  #isNewWrite(input: object): boolean {
    return (
      'clientId' in input &&
      this.#integrity.ok &&
      !this.#db.get('SELECT 1 FROM event WHERE client_id = ?', [String(input.clientId)])
    )
  }

  /** What the program does by itself around a request never refuses the person's own request. */
  #around(channel: string, hook: (module: DataModule) => void): void {
    for (const module of this.#modules) {
      try {
        hook(module)
      } catch (failure) {
        log(`${module.name}, around ${channel}`, failure)
      }
    }
  }

  #refuseWhenBlocked(): void {
    // A wrong date is the date guard's to refuse, with a code of its own.
    const blocking = this.alarms().find((alarm) => alarm.blocking && alarm.kind !== 'clock_behind')
    if (blocking) throw new AppFailure('chain_broken', { alarm: blocking.kind })
  }
}

function failed(channel: string, failure: unknown): Result<never> {
  if (failure instanceof AppFailure) return failure.toResult()
  if (failure instanceof DbError && failure.kind === 'busy') return fail('already_running')
  log(`${channel} failed`, failure)
  return fail('internal')
}

const UNVERIFIED: ChainCheck = { ok: true, count: 0, headSeq: 0, headHash: GENESIS, tookMs: 0 }

/** Another program that holds the file is told at once, not after a wait. */
const LOCK_WAIT_MS = 250

function openLive(file: string): NodeSqliteDb {
  try {
    return openDb(file, { exclusive: true, busyTimeoutMs: LOCK_WAIT_MS })
  } catch (failure) {
    if (!(failure instanceof DbError)) throw failure
    const code = failure.kind === 'busy' ? 'already_running' : 'database_unreadable'
    throw new AppFailure(code, undefined, { cause: failure })
  }
}
