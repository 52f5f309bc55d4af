/*
 * Plays the data process against the real `DataHost`, with a scripted child and fake time. The
 * host forks a `FakeChild`, the test makes it speak or end, and then checks what the host posted,
 * what the callers got and how many children exist. `children`, `host` and the clock are renewed
 * before each test, while the `events` mock is shared and only reset. Time moves only when a test
 * advances it, so promises that depend on a limit need that step first.
 */
import type { ChildProcess } from 'node:child_process'
import { EventEmitter } from 'node:events'

import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import type { AppEvent, DataMessage, HostMessage, InitMessage } from '../shared/messages.ts'
import { DataHost } from './data-host.ts'

/** A data process that says what the test tells it to. */
class FakeChild extends EventEmitter {
  pid = 1
  /**
   * The host posts only to a connected child, so after `end` nothing more lands in `received`.
   */
  connected = true
  received: HostMessage[] = []
  killed = false
  send = (message: HostMessage) => this.received.push(message)
  /**
   * Only notes the kill and emits no exit, so to the host a killed child is still there until the
   * test calls `end`.
   */
  kill = () => (this.killed = true)
  say = (message: DataMessage) => this.emit('message', message)
  end = () => {
    this.connected = false
    this.emit('exit')
  }
}

let children: FakeChild[]
let host: DataHost
const events = vi.fn<(event: AppEvent) => void>()

beforeEach(() => {
  vi.useFakeTimers()
  children = []
  const fork = () => {
    const child = new FakeChild()
    children.push(child)
    // The host attaches its listeners after `fork` returns. A spawn emitted at once would be heard
    // by nobody, and the init message would never be posted.
    queueMicrotask(() => child.emit('spawn'))
    return child as unknown as ChildProcess
  }
  host = new DataHost(fork, () => ({ type: 'init' }) as InitMessage)
  events.mockReset()
  host.onEvent(events)
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * No time passes, but the microtasks and promise steps that are pending get to run.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)

test('requests wait for the database and get their own answers, whatever the order', async () => {
  const first = host.request('settings.get', {})
  const second = host.authorize('public')
  await settled()
  const [child] = children
  expect(child!.received).toEqual([{ type: 'init' }])

  child!.say({ type: 'ready' })
  await settled()
  // Numbers are given once the start is over, in the order of asking: 1 and 2.
  expect(child!.received.slice(1)).toEqual([
    { type: 'request', id: 1, channel: 'settings.get', input: {} },
    { type: 'authorize', id: 2, access: 'public' },
  ])
  child!.say({ type: 'response', id: 2, result: { ok: true, data: null } })
  child!.say({ type: 'response', id: 1, result: { ok: true, data: 'settings' } })
  // The first answer removed id 1 from the waiting map, so this one finds no one to resolve.
  child!.say({ type: 'response', id: 1, result: { ok: true, data: 'nobody waits for this' } })
  expect(await first).toEqual({ ok: true, data: 'settings' })
  expect(await second).toEqual({ ok: true, data: null })
  expect(children).toHaveLength(1)
})

test('a crash fails the waiting requests and tells the window; only a retry starts a new process', async () => {
  void host.start()
  // `start` forks before its first await, so the child is already there.
  children[0]!.say({ type: 'ready' })
  await settled()
  const waiting = [host.request('dues.unpaid', {}), host.request('settings.get', {})]
  await settled()
  children[0]!.end()

  const internal = { ok: false, error: { code: 'internal' } }
  expect(await Promise.all(waiting)).toEqual([internal, internal])
  expect(events.mock.calls).toEqual([[{ type: 'status_changed' }]])
  expect(await host.request('app.status', {})).toEqual(internal)
  expect(children).toHaveLength(1)

  // The second call finds the first one still opening and gets the same promise, so there is one
  // fork for both.
  const retries = [host.retry(), host.retry()]
  const held = host.request('app.status', {})
  await settled()
  expect(children).toHaveLength(2)
  children[1]!.say({ type: 'ready' })
  await Promise.all(retries)
  await settled()
  // Ids go on across processes: the two lost requests had 1 and 2, and the one refused after the
  // crash took none.
  expect(children[1]!.received.at(-1)).toMatchObject({ id: 3 })
  children[1]!.say({ type: 'response', id: 3, result: { ok: true, data: 'up' } })
  expect(await held).toEqual({ ok: true, data: 'up' })

  await host.retry()
  expect(children).toHaveLength(2)
})

test('a start that failed keeps its reason until a retry has ended the old process', async () => {
  const error = { code: 'db_newer_than_app', params: { database: 9, app: 8 } } as const
  const request = host.request('app.status', {})
  children[0]!.say({ type: 'fatal', error })
  expect(await request).toEqual({ ok: false, error })

  const retry = host.retry()
  await vi.advanceTimersByTimeAsync(4_999)
  expect(children[0]!.received.at(-1)).toEqual({ type: 'signal', signal: 'shutdown' })
  expect(children[0]!.killed).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(children[0]!.killed).toBe(true)

  // It can't even be killed: there must never be two.
  const line = vi.spyOn(console, 'error').mockReturnValue()
  // No exit has come two seconds after the kill, so the retry ends without a fork.
  await vi.advanceTimersByTimeAsync(2_000)
  await retry
  expect(children).toHaveLength(1)
  expect(line).toHaveBeenCalledOnce()
  line.mockRestore()

  const second = host.retry()
  children[0]!.end()
  await settled()
  children[1]!.say({ type: 'ready' })
  await second
})

test('a process that doesn’t answer in time is given up, and its late messages are ignored', async () => {
  const request = host.request('app.status', {})
  await vi.advanceTimersByTimeAsync(180_000)
  expect(await request).toMatchObject({ error: { code: 'internal' } })
  // The limit has already settled the start, so neither message can replace `internal` as the
  // reason.
  children[0]!.say({ type: 'ready' })
  children[0]!.say({ type: 'fatal', error: { code: 'already_running' } })
  expect(await host.request('app.status', {})).toMatchObject({ error: { code: 'internal' } })
})

test('after the stop nothing is started any more', async () => {
  void host.start()
  children[0]!.say({ type: 'ready' })
  await settled()
  const stop = host.stop()
  children[0]!.end()
  await stop
  // The exit left a failure behind, so this retry does try to open, but the stop mark ends it
  // before the fork.
  await host.retry()
  expect(children).toHaveLength(1)
  expect(await host.request('app.status', {})).toMatchObject({ error: { code: 'internal' } })
})
