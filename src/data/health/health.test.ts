/*
 * These tests cover the program's own state: the phase shown at the desk, alarms and the writes
 * they block, confirming a doubtful date, the health report and the write test. Most work on a
 * fresh centre whose clock is set by hand through nowMs, and some damage the database on purpose.
 * Within a test the steps share one chain of events, so counts and dates carry on from one step to
 * the next.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'

import { afterEach, expect, test, vi } from 'vitest'

import type { Alarm } from '../../shared/answers/core.ts'
import { MODULES } from '../modules.ts'
import { newId, openCentre, type TestCentre } from '../testing.ts'

const DAY_MS = 24 * 3_600_000

// Two tests use fake timers; real ones are put back even when such a test fails, or later tests
// would hang on timers that don't move.
afterEach(() => {
  vi.useRealTimers()
})

/**
 * An ordinary write, used to see whether writing is possible at the moment. The new clientId makes
 * each call a new entry, not a repeat.
 */
const write = (centre: TestCentre) =>
  centre.call('settings.setGraceDays', { days: 3, clientId: newId() })

test('the phase tells which screen the person at the desk gets', async () => {
  const centre = openCentre()
  const { service } = centre
  const phase = async () => (await centre.call('app.status', {})).phase

  // The admin is held at the recovery sheet until a confirmed recovery row exists; the secretary
  // isn't.
  expect(await phase()).toBe('recovery_sheet')
  centre.as('secretary')
  expect(await phase()).toBe('ready')
  // Locking keeps the session's user, so the screen can still name Nadia; without a session the
  // phase is login.
  service.signal('lock')
  expect(await centre.call('app.status', {})).toMatchObject({
    phase: 'locked',
    user: { name: 'Nadia' },
    users: [{ role: 'admin' }, { role: 'secretary' }],
    lockMinutes: 10,
    bizDate: '2026-09-15',
    setupDone: false,
  })
  service.setSession(null)
  expect(await phase()).toBe('login')

  centre.as('admin')
  service.db.exec(
    `INSERT INTO recovery (id, code_hash, issued_at_ms, confirmed) VALUES (1, '', 0, 1)`,
  )
  expect(await phase()).toBe('ready')
  // With no users left, setup wins even over a session that is still set.
  service.db.exec('DELETE FROM app_user')
  expect(await phase()).toBe('setup')
})

test('a row that was changed by hand stops every write until the chain is whole again', async () => {
  const centre = openCentre()
  const { db } = centre.service
  const alarms = async () => (await centre.call('app.status', {})).alarms
  await write(centre)
  await write(centre)
  expect(await alarms()).toEqual([])

  // The trigger refuses updates of events, so it has to go before a row can be changed by hand.
  db.exec('DROP TRIGGER event_no_update')
  const { hash } = db.get<{ hash: string }>('SELECT hash FROM event WHERE seq = 2')!
  // Changing the letter case is enough to break the chain at entry 2, leaving one entry that still
  // verifies.
  db.run('UPDATE event SET hash = upper(hash) WHERE seq = 2')
  expect(await centre.call('chain.verify', {})).toMatchObject({ ok: false, brokenAt: 2, count: 1 })
  expect(await alarms()).toEqual([{ kind: 'chain_broken', blocking: true, params: { at: 2 } }])
  await expect(write(centre)).rejects.toMatchObject({ code: 'chain_broken' })

  // With the old hash back, the health report verifies the chain anew, and that lifts the block
  // without a restart.
  db.run('UPDATE event SET hash = ? WHERE seq = 2', [hash])
  expect((await centre.call('health.report', {})).chain.ok).toBe(true)
  await write(centre)
})

test.each([
  ['in its middle', 'entry 5 '],
  ['at its end', 'entry 9 '],
])('a file damaged %s still opens, and a backup takes its place', async (_, text) => {
  const before = openCentre()
  const { service } = before
  const nothing = () => {}
  for (let n = 1; n <= 9; n += 1) {
    // Eight characters 300 times make 2400 bytes per entry, so the nine entries spread over
    // several pages and damage to one page leaves others readable.
    const detail = { text: `entry ${n} `.repeat(300) }
    service.write({ kind: 'test.write', clientId: newId(), request: {}, detail }, nothing, nothing)
  }
  await before.call('backup.runNow', {})
  // Closed before its bytes are edited, so that the entries stand in the main file and no open
  // connection writes over the damage.
  service.close()
  const { file } = service.database
  const bytes = readFileSync(file)
  // Rounds down to the start of the page that holds the text: an offset of 10000 gives 8192, and
  // the bytes from there up to 12288 are overwritten.
  const page = 4096 * Math.floor(bytes.indexOf(text) / 4096)
  writeFileSync(file, bytes.fill(0xff, page, page + 4096))

  const lines = vi.spyOn(console, 'error').mockReturnValue()
  const centre = openCentre({ paths: service.paths })
  const alarms = async () => (await centre.call('app.status', {})).alarms.map(({ kind }) => kind)
  expect(await alarms()).toEqual(['chain_broken', 'integrity_failed'])
  await expect(write(centre)).rejects.toMatchObject({ code: 'chain_broken' })

  // Restoring goes in three steps: list the backups, preview one to get a token, then switch with
  // that token.
  const [backup] = await centre.call('restore.list', {})
  const { token } = await centre.call('restore.preview', { candidateId: backup!.id })
  await centre.call('restore.switch', { token, clientId: newId() })
  lines.mockRestore()
  expect(await alarms()).toEqual([])
  await write(centre.as('admin'))
})

test('a doubtful date is confirmed by a person, a clock behind by the admin alone', async () => {
  const centre = openCentre()
  const confirm = (kind: 'behind' | 'gap') =>
    centre.call('clock.confirm', { kind, clientId: newId() })
  const kinds = () => centre.service.db.all<{ kind: string }>('SELECT kind FROM event ORDER BY seq')
  await write(centre)
  // There is no gap yet, so this confirms nothing and writes no entry; the list of kinds at the
  // end has none for it.
  await confirm('gap')

  // Eight days without an entry make the date doubtful. A secretary may confirm a gap, after which
  // writes go on.
  centre.nowMs += 8 * DAY_MS
  await expect(write(centre)).rejects.toMatchObject({ code: 'date_gap' })
  await centre.as('secretary').call('clock.confirm', { kind: 'gap', clientId: newId() })
  await write(centre.as('admin'))

  // The clock now stands a day before the last entry. Only an admin may confirm that, and the role
  // is checked before the state of the clock.
  centre.nowMs -= DAY_MS
  await expect(write(centre)).rejects.toMatchObject({ code: 'clock_behind' })
  centre.as('secretary')
  await expect(confirm('behind')).rejects.toMatchObject({ code: 'forbidden' })
  centre.as('admin')
  await confirm('behind')
  await write(centre)
  expect(kinds().map(({ kind }) => kind)).toEqual([
    'settings.grace_days_set',
    'clock.gap_confirmed',
    'settings.grace_days_set',
    'clock.behind_confirmed',
    'settings.grace_days_set',
  ])
})

test('the business date follows the centre’s time zone, and the date alarms the dated entries', async () => {
  const centre = openCentre()
  const status = () => centre.call('app.status', {})
  const nothing = () => {}
  // Writes an entry of the given kind past the clock guard, so that it can be stored whatever the
  // date looks like.
  const wayOut = (kind: string) => {
    const spec = { kind, clientId: newId(), request: {}, skipClockGuard: true }
    centre.service.write(spec, nothing, nothing)
  }
  // The centre is an hour ahead of UTC here, so 23:30 on the 15th is already 00:30 on the 16th
  // there.
  centre.goTo('2026-07-15', '23:30')
  expect((await status()).bizDate).toBe('2026-07-16')

  // This kind of entry doesn't count as a date to measure from: thirty days later there is still
  // no alarm, and an ordinary write goes through.
  wayOut('auth.recovery_code_used')
  centre.nowMs += 30 * DAY_MS
  expect((await status()).alarms).toEqual([])
  await write(centre)
  centre.nowMs += DAY_MS
  // This kind does count. It is written a day after the ordinary entry, so half a day back the
  // clock is behind it, though still ahead of the ordinary one. Eight days on from there is 7.5
  // days after it, which is a gap.
  wayOut('restore.switched')
  centre.nowMs -= DAY_MS / 2
  expect((await status()).alarms).toEqual([{ kind: 'clock_behind', blocking: true }])
  centre.nowMs += 8 * DAY_MS
  expect((await status()).alarms).toEqual([{ kind: 'date_gap', blocking: false }])
})

test('the date can be confirmed while a backup is newer than the database, and for no other alarm', async () => {
  // The extra module hands out this very array, so pushing and popping changes the centre's alarms
  // at once.
  const standing: Alarm[] = []
  const alarming = { name: 'alarming', handlers: {}, alarms: () => standing }
  const centre = openCentre({ modules: [...MODULES, alarming] })
  const confirm = () => centre.call('clock.confirm', { kind: 'gap', clientId: newId() })
  await write(centre)
  centre.nowMs += 8 * DAY_MS

  const params = { file: 'newer.db', headSeq: 9 }
  standing.push({ kind: 'database_older_than_backup', blocking: true, params })
  // A blocking alarm of another kind refuses the confirmation. Once it is popped, the newer backup
  // alone lets the date be confirmed but still blocks ordinary writes.
  standing.push({ kind: 'integrity_failed', blocking: true })
  await expect(confirm()).rejects.toMatchObject({ code: 'chain_broken' })
  standing.pop()
  await confirm()
  await expect(write(centre)).rejects.toMatchObject({
    code: 'chain_broken',
    params: { alarm: 'database_older_than_backup' },
  })
})

test('the health report tells the facts of this installation', async () => {
  const centre = openCentre()
  const report = await centre.call('health.report', {})
  expect(report).toMatchObject({
    packaged: false,
    startupWarnings: [],
    database: {
      path: centre.service.database.file,
      schemaVersion: 8,
      journalMode: 'wal',
      synchronous: 'full',
      foreignKeys: true,
      recursiveTriggers: true,
    },
    folders: { data: { exists: true, writable: true, owner: null } },
    clock: { bizDate: '2026-09-15', timeZone: 'Africa/Casablanca' },
    askingWindows: false,
  })
  expect(report.database.sizeBytes).toBeGreaterThan(0)
  // Checking whether the folder is writable must leave no file behind in it.
  expect(readdirSync(centre.service.paths.dropDir)).toEqual([])
})

test('a health report waits for Windows only a moment, then uses its last answer', async () => {
  vi.useFakeTimers()
  const centre = openCentre()
  const waiting: (() => void)[] = []
  // Makes a probe whose promise stays open until the test calls the function it put in waiting.
  const slowly =
    <Value>(value: Value) =>
    () =>
      new Promise<Value>((resolve) => waiting.push(() => resolve(value)))
  const probes = { ownerSidOf: slowly('S-1-5-18'), windowsOffsetMinutes: slowly(-300) }
  // Puts the slow probes in the service's state before the first report asks for them.
  centre.service.state('core.probes', () => probes)
  const report = async () => {
    // Not awaited yet: the report waits on a timer, which moves only when the next line advances
    // it.
    const answer = centre.call('health.report', {})
    await vi.advanceTimersByTimeAsync(1500)
    const { askingWindows, folders, clock } = await answer
    return [askingWindows, folders.vault.owner, clock.osOffsetMatches]
  }

  expect((await report()).slice(0, 2)).toEqual([true, null])
  for (const answer of waiting.splice(0)) answer()
  await vi.advanceTimersByTimeAsync(0)
  // The second report answers from what the first round found. An offset of -300 minutes isn't the
  // centre's, so the match is false.
  expect(await report()).toEqual([false, 'S-1-5-18', false])
  // Four new questions are open: the owners of three folders and the offset. Ten minutes later the
  // old answer no longer serves, yet no further questions are added while these wait.
  expect(waiting).toHaveLength(4)
  await vi.advanceTimersByTimeAsync(600_000)
  expect((await report()).slice(0, 2)).toEqual([true, null])
  expect(waiting).toHaveLength(4)
})

test('the write test writes until it is stopped, refused, forgotten or left alone', async () => {
  vi.useFakeTimers()
  const centre = openCentre()
  const { service } = centre
  const status = () => centre.call('health.writeTestStatus', {})
  // The test writes one entry per 100 ms, so ticks is the number of entries expected while nothing
  // stops it.
  const run = async (ticks: number) => {
    await centre.call('health.writeTestStart', {})
    await vi.advanceTimersByTimeAsync(100 * ticks)
  }

  await run(2)
  // Starting again while it runs neither resets the count nor adds a second timer: 2 + 1 entries
  // make 3.
  await run(1)
  expect(await status()).toEqual({ running: true, lastConfirmed: 3, foundAtStart: 0 })
  await centre.call('health.writeTestStop', {})
  await vi.advanceTimersByTimeAsync(1000)
  expect(await status()).toEqual({ running: false, lastConfirmed: 3, foundAtStart: 0 })

  await run(1)
  // After the lock the next tick writes nothing, so the count stays at 4.
  service.signal('lock')
  await vi.advanceTimersByTimeAsync(100)
  centre.as('admin')
  expect(await status()).toMatchObject({ running: false, lastConfirmed: 4 })

  await run(1)
  // A clock set back a day gets the next write refused. That ends the test for good: putting the
  // clock right doesn't resume it.
  centre.nowMs -= DAY_MS
  await vi.advanceTimersByTimeAsync(100)
  centre.nowMs += DAY_MS
  expect(await status()).toMatchObject({ running: false, lastConfirmed: 5 })

  // Of 2000 ticks only 1800 write, which is three minutes at 100 ms; with the 5 from before that
  // makes 1805.
  await run(2000)
  expect(await status()).toMatchObject({ running: false, lastConfirmed: 1805 })
  expect(await centre.call('chain.verify', {})).toMatchObject({ ok: true, count: 1805 })
  // Opening the same folder again starts the count afresh, and the entries already there are
  // reported as found at the start.
  service.switchDatabase(service.database.folder)
  expect(await centre.as('admin').call('health.writeTestStatus', {})).toMatchObject({
    foundAtStart: 1805,
  })
})
