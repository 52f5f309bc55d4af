/*
 * Tests the data process from outside, by forking it and talking to it over its message port.
 * DataProcess pairs each request with its response by id, and settles `opened` with the first
 * "ready" or "fatal". One test cuts the process off in the middle of writing and compares the
 * answers it gave with the rows on disk. The other checks that two processes can't hold one
 * database together.
 */
import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'

import { expect, onTestFinished, test } from 'vitest'

import type { Result } from '../shared/errors.ts'
import type { DataMessage, HostMessage, Paths } from '../shared/messages.ts'
import { verifyChain } from './chain.ts'
import { openDb } from './db/adapter.ts'
import { currentDatabaseFolder, databaseFile } from './store.ts'
import { newId, temporaryPaths } from './testing.ts'

/** The real process, asked as the host asks it. */
class DataProcess {
  readonly #child: ChildProcess
  /**
   * Entries stay after their answer has come, since the next id is taken from the size of this
   * map. Deleting them would hand out an id twice.
   */
  readonly #waiting = new Map<number, (result: Result) => void>()
  readonly opened: Promise<DataMessage>

  constructor(paths: Paths) {
    this.#child = fork(join(import.meta.dirname, 'process.ts'), [], { serialization: 'advanced' })
    onTestFinished(() => void this.#child.kill('SIGKILL'))
    const { promise, resolve } = Promise.withResolvers<DataMessage>()
    this.opened = promise
    this.#child.on('message', (sent) => {
      const message = sent as DataMessage
      if (message.type === 'response') this.#waiting.get(message.id)?.(message.result)
      if (message.type === 'ready' || message.type === 'fatal') resolve(message)
    })
    this.#post({
      type: 'init',
      paths,
      appVersion: '1.0.0',
      build: 'test',
      shipped: false,
      createFolders: true,
      collectInProcess: true,
    })
  }

  request(channel: string, input: unknown): Promise<Result> {
    const id = this.#waiting.size + 1
    return new Promise((resolve) => {
      this.#waiting.set(id, resolve)
      this.#post({ type: 'request', id, channel, input })
    })
  }

  signal(signal: 'lock' | 'shutdown'): void {
    this.#post({ type: 'signal', signal })
  }

  /** Ends it as a power cut would, or by closing its port as a dying host does. */
  async cut(how: 'kill' | 'orphan'): Promise<void> {
    // Listening starts before the cut, or a quick exit could be missed and the wait would not end.
    const gone = once(this.#child, 'exit')
    if (how === 'kill') this.#child.kill('SIGKILL')
    else this.#child.disconnect()
    await gone
  }

  #post(message: HostMessage): void {
    // With a callback, a failed send is reported there and doesn't raise an "error" event on the
    // child, as it would once the port is closed.
    this.#child.send(message, () => {})
  }
}

test('every answered write survives the process, killed at any moment', async () => {
  const lives = Array.from({ length: 6 }, async (_, index) => {
    const paths = temporaryPaths()
    const data = new DataProcess(paths)
    // Asked without waiting for "ready": the init message was sent first, so the process handles
    // it first.
    const early = data.request('app.status', {})
    expect(await early).toMatchObject({ ok: true, data: { phase: 'setup' } })
    const admin = { name: 'Salma', password: 'une longue phrase', clientId: newId() }
    expect(await data.request('setup.createAdmin', admin)).toMatchObject({ ok: true })

    const answered: string[] = []
    // Each loop sends its next write when the last one is answered. After the cut no answer comes,
    // the pending promise stays open, and the loop rests there.
    const write = async () => {
      const clientId = newId()
      const { ok } = await data.request('settings.setPayAhead', { months: 3, clientId })
      if (ok) answered.push(clientId)
      return write()
    }
    void write()
    void write()
    await expect.poll(() => answered.length, { interval: 5 }).toBeGreaterThan(3)
    // Spreads the cuts over different moments: 0 ms for the first life, 23 for the second, up to
    // 115 for the sixth.
    await new Promise((resolve) => setTimeout(resolve, index * 23))
    await data.cut(index === 0 ? 'orphan' : 'kill')

    const db = openDb(databaseFile(paths, currentDatabaseFolder(paths)), { exclusive: true })
    const stored = new Set(
      db.all<{ id: string }>('SELECT client_id AS id FROM event').map(({ id }) => id),
    )
    // Only this direction is checked. A write may be stored although the cut swallowed its answer.
    expect(answered.filter((id) => !stored.has(id))).toEqual([])
    expect(verifyChain(db)).toMatchObject({ ok: true, count: stored.size })
    db.close()

    expect(await new DataProcess(paths).opened).toEqual({ type: 'ready' })
  })
  await Promise.all(lives)
})

test('a second process is refused the database, and a shutdown gives it back', async () => {
  const paths = temporaryPaths()
  const first = new DataProcess(paths)
  expect(await first.opened).toEqual({ type: 'ready' })
  const second = new DataProcess(paths)
  expect(await second.opened).toEqual({ type: 'fatal', error: { code: 'already_running' } })
  // The refused process stays alive without a service, and so answers requests with "internal".
  expect(await second.request('app.status', {})).toEqual({ ok: false, error: { code: 'internal' } })

  first.signal('shutdown')
  // Each attempt starts a fresh process, because one that was refused doesn't try again. It
  // succeeds once the first has let go of the database.
  await expect.poll(() => new DataProcess(paths).opened).toEqual({ type: 'ready' })
})
