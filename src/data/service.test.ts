/*
 * Tests the service that answers requests, writes entries and opens databases. Most tests register
 * small handlers under real channel names, because the access and input rules come from the shared
 * channel table. Others drive a database switch, a start or the choice of a folder directly. Time
 * is moved by hand through the centre's clock, and console.error is replaced where a failure is
 * expected to be logged.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import type { AppStatus } from '../shared/answers/core.ts'
import { AppFailure } from '../shared/errors.ts'
import type { DataModule, Handlers } from './module.ts'
import { Service } from './service.ts'
import { currentDatabaseFolder, readPointer } from './store.ts'
import { newId, openCentre, temporaryPaths } from './testing.ts'

const moduleOf = (handlers: Handlers, hooks: Partial<DataModule> = {}): DataModule => ({
  name: 'sample',
  handlers,
  ...hooks,
})

const centreWith = (handlers: Handlers, hooks?: Partial<DataModule>) =>
  openCentre({ modules: [moduleOf(handlers, hooks)] })

test('a request is refused for the first thing that is wrong with it', async () => {
  const { service, ...centre } = openCentre({
    modules: [
      moduleOf({
        'chain.verify': () => service.chain,
        'settings.getLogo': () => ({ png: null }),
        'auth.logout': () => ({}),
        'restore.list': () => [],
      }),
    ],
  })
  const admin = service.session!
  const secretary = { user: { ...admin.user, role: 'secretary' as const }, locked: false }
  // The same faulty input is sent with four sessions to show the order of the checks: login, lock,
  // role, and only then the input. An inherited property name such as toString must not pass as a
  // channel.
  const cases: [string, unknown, typeof admin | null, string][] = [
    ['no.such', {}, admin, 'unknown_channel'],
    ['toString', {}, admin, 'unknown_channel'],
    ['print.getJob', {}, admin, 'unknown_channel'],
    ['cash.status', {}, admin, 'not_implemented'],
    ['chain.verify', { extra: 1 }, null, 'not_logged_in'],
    ['chain.verify', { extra: 1 }, { ...admin, locked: true }, 'locked'],
    ['chain.verify', { extra: 1 }, secretary, 'forbidden'],
    ['chain.verify', { extra: 1 }, admin, 'invalid_input'],
    ['chain.verify', {}, admin, 'ok'],
    ['settings.getLogo', {}, secretary, 'ok'],
    ['auth.logout', {}, { ...admin, locked: true }, 'ok'],
    ['auth.logout', {}, null, 'not_logged_in'],
    ['restore.list', {}, null, 'not_logged_in'],
    ['restore.list', {}, secretary, 'forbidden'],
  ]
  // Drops the events of the opening, so that what remains is one event for each setSession below.
  centre.events.length = 0
  for (const [channel, input, session, expected] of cases) {
    service.setSession(session)
    const result = await service.handle(channel, input)
    expect([channel, result.ok ? 'ok' : result.error.code]).toEqual([channel, expected])
  }
  // The window hears of each change at the desk, and of no refusal.
  expect(centre.events).toEqual(cases.map(() => ({ type: 'status_changed' })))

  // Without an admin, a channel for setup or admin opens to a desk where nobody is logged in.
  service.db.exec('DELETE FROM app_user')
  service.setSession(null)
  expect(await service.handle('restore.list', {})).toEqual({ ok: true, data: [] })
})

test('requests run one after another, only the status overtakes them', async () => {
  const done: string[] = []
  const { service } = centreWith({
    'chain.verify': async () => {
      await new Promise((resolve) => setTimeout(resolve, 20))
      done.push('slow')
      throw new Error('the disk is gone')
    },
    'settings.getLogo': () => (done.push('next'), { png: null }),
    'app.status': () => (done.push('status'), {} as AppStatus),
  })
  // Keeps the expected failure out of the test output and records it for the check below.
  const line = vi.spyOn(console, 'error').mockReturnValue()
  const results = await Promise.all(
    ['chain.verify', 'settings.getLogo', 'app.status'].map((name) => service.handle(name, {})),
  )
  // The status was sent last but does not queue. The logo request waits out the 20 ms of the slow
  // one, and still runs although that one failed.
  expect(done).toEqual(['status', 'slow', 'next'])
  expect(results[0]).toEqual({ ok: false, error: { code: 'internal' } })
  expect(line.mock.calls).toEqual([['[data] chain.verify failed: the disk is gone']])
  line.mockRestore()
})

test('a write is made once, and its retry is answered whatever stands in the way by then', async () => {
  let blocked = false
  // Throws at every call; the service logs it and goes on to the handler.
  const beforeWrite = vi.fn<() => void>(() => {
    throw new Error('never refuses the person’s own request')
  })
  const centre = centreWith(
    {
      'settings.setPayAhead': ({ clientId, months }, ctx) =>
        ctx.write(
          { kind: 'settings.pay_ahead_set', clientId, request: { months } },
          (seq) => seq as never,
          (seq) => seq as never,
        ),
    },
    {
      beforeWrite,
      // Read at each write, so flipping the variable raises or clears the alarm between requests.
      alarms: () => (blocked ? [{ kind: 'integrity_failed', blocking: true }] : []),
    },
  )
  const line = vi.spyOn(console, 'error').mockReturnValue()
  const request = { months: 3, clientId: newId() }
  const send = (input = request) => centre.call('settings.setPayAhead', input)

  expect(await send()).toBe(1)
  // A retry is recognised by its client id before the alarms are looked at, so it still gets entry
  // 1. The same id with other months is a conflict, and only a new id meets the alarm.
  blocked = true
  expect(await send()).toBe(1)
  await expect(send({ ...request, months: 4 })).rejects.toMatchObject({ code: 'conflict' })
  await expect(send({ ...request, clientId: newId() })).rejects.toMatchObject({
    code: 'chain_broken',
    params: { alarm: 'integrity_failed' },
  })
  blocked = false
  // One millisecond more than five minutes before the last entry.
  centre.nowMs -= 5 * 60_000 + 1
  await expect(send({ ...request, clientId: newId() })).rejects.toMatchObject({
    code: 'clock_behind',
  })
  // Undoes the step back and lands seven days and one millisecond after the last entry; a
  // millisecond less is accepted. That write gets number 2, since refused ones use up no number.
  centre.nowMs += 5 * 60_000 + 2 + 7 * 24 * 3_600_000
  await expect(send({ ...request, clientId: newId() })).rejects.toMatchObject({ code: 'date_gap' })
  centre.nowMs -= 1
  expect(await send({ ...request, clientId: newId() })).toBe(2)
  // Called for the five requests with a new client id, even those refused later, but not for the
  // retry or the conflict.
  expect(beforeWrite).toHaveBeenCalledTimes(5)
  line.mockRestore()
})

test('a switch to another database logs out, and a failed one leaves everything as it was', () => {
  const centre = centreWith({})
  const { service } = centre
  const before = { ...service.database }

  const second = service.newDatabaseFolder()
  // The callback fails after the new database is open and before the pointer is written, so the
  // service has to reopen the previous one. The login is cleared only after a successful switch.
  expect(() => service.switchDatabase(second.folder, fail)).toThrow(AppFailure)
  expect(service.database).toEqual(before)
  expect(service.session).not.toBeNull()
  expect(readPointer(service.paths)).toBe(before.folder)

  service.switchDatabase(second.folder)
  // A new database gets a random install id of its own when it is first opened.
  expect(service.database.installId).not.toBe(before.installId)
  expect(service.session).toBeNull()
  expect(readPointer(service.paths)).toBe(second.folder)
  expect(centre.events.at(-1)).toEqual({ type: 'status_changed' })
})

/**
 * Declared below its use, which works because the test body runs only after the whole module has
 * been evaluated.
 */
const fail = () => {
  throw new AppFailure('restore_failed')
}

test('without any database each request is still answered', async () => {
  let damaged = false
  const onOpen = () => {
    if (damaged) throw new Error('the disk is gone')
  }
  const { service } = centreWith({ 'restore.list': () => [] }, { onOpen })
  const refused = { ok: false, error: { code: 'internal' } }
  const line = vi.spyOn(console, 'error').mockReturnValue()
  // Makes the look for an admin fail inside the access check, which must end in a result and not
  // in an exception.
  service.db.exec('ALTER TABLE app_user RENAME TO lost')
  expect(service.authorize('setup_or_admin')).toEqual(refused)
  expect(await service.handle('restore.list', {})).toEqual(refused)
  line.mockRestore()

  // Now neither the new database nor the previous one can be opened, so the service closes itself.
  // From then on it refuses each request before touching a database.
  damaged = true
  expect(() => service.switchDatabase(service.newDatabaseFolder().folder)).toThrow(AppFailure)
  expect(service.authorize('locked')).toEqual(refused)
  expect(await service.handle('restore.list', {})).toEqual(refused)
})

test('a start says why it fails', () => {
  const paths = temporaryPaths()
  const options = { ...openCentre().service.options, paths }
  const start = (changes = {}) => new Service([], { ...options, ...changes })

  expect(() => start({ createFolders: false })).toThrow(
    expect.objectContaining({ code: 'data_folder_missing', params: { folder: paths.dataDir } }),
  )
  // The running service holds the file exclusively, so a second start on the same paths is
  // refused.
  const running = start()
  expect(() => start()).toThrow(expect.objectContaining({ code: 'already_running' }))
  // The version is raised through the running service, which must then close to free the file for
  // the next start.
  running.db.exec('PRAGMA user_version = 99')
  running.close()
  expect(() => start()).toThrow(
    expect.objectContaining({ code: 'db_newer_than_app', params: { database: 99, app: 8 } }),
  )
  writeFileSync(running.database.file, 'not a database at all, by its first bytes')
  expect(() => start()).toThrow(expect.objectContaining({ code: 'database_unreadable' }))
  // Handlers are registered before any folder or file is touched, so the spoiled database does not
  // get in the way of this error.
  const twice = moduleOf({ 'auth.logout': () => ({}) })
  expect(() => new Service([twice, twice], options)).toThrow('Two modules answer "auth.logout".')
})

test.each<[string, { folders: string[]; previews?: string[]; pointer?: string }, string]>([
  ['a new installation', { folders: [] }, 'db-000001'],
  [
    'what the pointer names',
    { folders: ['db-000001', 'db-000002'], pointer: 'db-000001' },
    'db-000001',
  ],
  ['the newest, for a lost pointer', { folders: ['db-000001', 'db-000002'] }, 'db-000002'],
  [
    'the newest, for a pointer to nothing',
    { folders: ['db-000001'], pointer: 'db-000003' },
    'db-000001',
  ],
  [
    'none that a restore only prepared',
    { folders: ['db-000004'], previews: ['db-000004'] },
    'db-000005',
  ],
])('the current database folder: %s', (_, { folders, previews = [], pointer }, expected) => {
  const paths = temporaryPaths()
  for (const folder of folders) {
    // An empty database file is enough here, since the choice of a folder does not open it.
    mkdirSync(join(paths.dataDir, folder), { recursive: true })
    writeFileSync(join(paths.dataDir, folder, 'centre.db'), '')
  }
  for (const folder of previews) {
    writeFileSync(join(paths.dataDir, folder, 'restore-preview.json'), '{}')
  }
  mkdirSync(paths.dataDir, { recursive: true })
  if (pointer)
    writeFileSync(join(paths.dataDir, 'current.json'), JSON.stringify({ folder: pointer }))
  // A folder that was made and never filled, as a start cut off in the middle leaves it.
  if (folders.length > 1) mkdirSync(join(paths.dataDir, 'db-000009'))

  // The last case moves on to number 5 and does not reuse the prepared folder 4. Afterwards the
  // pointer names the chosen folder, also where it was missing or wrong before.
  expect(currentDatabaseFolder(paths)).toBe(expected)
  expect(readPointer(paths)).toBe(expected)
})
