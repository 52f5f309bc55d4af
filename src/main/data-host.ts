import type { ChildProcess } from 'node:child_process'

import type { UserSummary } from '../shared/answers/core.ts'
import { fail, type Result, type ResultError } from '../shared/errors.ts'
import type { AppEvent, DataMessage, HostMessage, InitMessage, Signal } from '../shared/messages.ts'
import type { Access } from '../shared/types/access.ts'
import { log } from './log.ts'

/**
 * How long a new data process may take to open the database: the first start after an update
 * copies it before it upgrades it, and every start verifies the whole chain.
 */
const START_LIMIT_MS = 180_000
/** How long it may take to end when asked, and then how long to be gone when killed. */
const STOP_LIMIT_MS = 5_000
const GONE_LIMIT_MS = 2_000

/** The one data process: started, asked, told and ended here, and never two of them at once. */
export class DataHost {
  readonly #fork: () => ChildProcess
  readonly #init: () => InitMessage
  readonly #waiting = new Map<number, (result: Result) => void>()
  readonly #listeners: ((event: AppEvent) => void)[] = []
  #child: ChildProcess | undefined
  #start: Promise<void> | undefined
  #opening = false
  #stopped = false
  #lastId = 0
  #fatal: ResultError | undefined

  constructor(fork: () => ChildProcess, init: () => InitMessage) {
    this.#fork = fork
    this.#init = init
  }

  /** Answers once the database is open, or once it is known that it won't be. Never fails. */
  start(): Promise<void> {
    return (this.#start ??= this.#attempt(() => this.#open()))
  }

  /** A fresh data process in place of one that failed; otherwise nothing. */
  retry(): Promise<void> {
    if (!this.#start || this.#opening || !this.#fatal) return this.#start ?? Promise.resolve()
    this.#start = this.#attempt(async () => {
      if (this.#child && !(await end(this.#child))) {
        console.error('[main] the data process that failed could not be ended')
        this.#fatal = INTERNAL
        return
      }
      this.#fatal = undefined
      await this.#open()
    })
    return this.#start
  }

  request(channel: string, input: unknown): Promise<Result> {
    return this.#ask((id) => ({ type: 'request', id, channel, input }))
  }

  authorize(access: Access): Promise<Result<UserSummary | null>> {
    return this.#ask((id) => ({ type: 'authorize', id, access })) as Promise<
      Result<UserSummary | null>
    >
  }

  signal(signal: Signal): void {
    if (this.#child) post(this.#child, { type: 'signal', signal })
  }

  onEvent(listener: (event: AppEvent) => void): void {
    this.#listeners.push(listener)
  }

  /** For the end of the program: nothing is started any more. */
  async stop(): Promise<void> {
    this.#stopped = true
    if (this.#child) await end(this.#child)
  }

  async #attempt(step: () => Promise<void>): Promise<void> {
    this.#opening = true
    await step()
    this.#opening = false
  }

  async #ask(message: (id: number) => HostMessage): Promise<Result> {
    do await this.start()
    while (this.#opening)
    const child = this.#child
    if (this.#fatal || !child) return failed(this.#fatal)
    const id = (this.#lastId += 1)
    return new Promise((resolve) => {
      this.#waiting.set(id, resolve)
      post(child, message(id))
    })
  }

  /** Starts one data process and waits until it has opened the database, or failed. */
  async #open(): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<ResultError | undefined>()
    const limit = setTimeout(resolve, START_LIMIT_MS, INTERNAL)
    this.#launch(resolve)
    this.#fatal = await promise
    clearTimeout(limit)
  }

  /** `opened` hears how the start went; what it hears later changes nothing. */
  #launch(opened: (failure?: ResultError) => void): void {
    if (this.#stopped) return opened(INTERNAL)
    const couldNotStart = (failure: unknown) => {
      log('the data process could not be started', failure)
      opened(INTERNAL)
    }
    let child: ChildProcess
    try {
      child = this.#fork()
    } catch (failure) {
      return couldNotStart(failure)
    }
    this.#child = child
    child.on('spawn', () => post(child, this.#init()))
    child.on('message', (message) => this.#receive(message as DataMessage, opened))
    child.on('exit', () => {
      this.#lose()
      opened(this.#fatal)
    })
    child.on('error', (failure) => {
      if (child.pid !== undefined) return
      this.#child = undefined
      couldNotStart(failure)
    })
  }

  #receive(message: DataMessage, opened: (failure?: ResultError) => void): void {
    switch (message.type) {
      case 'ready':
        opened()
        return
      case 'fatal':
        opened(message.error)
        return
      case 'response':
        this.#waiting.get(message.id)?.(message.result)
        this.#waiting.delete(message.id)
        return
      case 'event':
        this.#tell(message.event)
    }
  }

  /** The process is gone: whoever still waits is answered, and the window reads the status again. */
  #lose(): void {
    this.#child = undefined
    this.#fatal ??= INTERNAL
    const waiting = [...this.#waiting.values()]
    this.#waiting.clear()
    for (const answer of waiting) answer(failed(this.#fatal))
    this.#tell({ type: 'status_changed' })
  }

  #tell(event: AppEvent): void {
    for (const listener of this.#listeners) listener(event)
  }
}

const INTERNAL: ResultError = { code: 'internal' }

const failed = ({ code, params } = INTERNAL) => fail(code, params)

/** Asks the process to close the database and end; answers whether it is gone. */
async function end(child: ChildProcess): Promise<boolean> {
  const gone = new Promise<true>((resolve) => child.once('exit', () => resolve(true)))
  post(child, { type: 'signal', signal: 'shutdown' })
  if (await within(STOP_LIMIT_MS, gone)) return true
  child.kill('SIGKILL')
  return within(GONE_LIMIT_MS, gone)
}

async function within(ms: number, gone: Promise<true>): Promise<boolean> {
  const { promise, resolve } = Promise.withResolvers<false>()
  const limit = setTimeout(resolve, ms, false)
  const answer = await Promise.race([gone, promise])
  clearTimeout(limit)
  return answer
}

function post(child: ChildProcess, message: HostMessage): void {
  // A process that ends at this moment is told by its exit, not by a message that failed.
  if (child.connected) child.send(message, () => {})
}
