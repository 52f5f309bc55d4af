/*
 * Drives the backup code through test centres whose clock is the plain number centre.nowMs, so a
 * test moves time by assigning to it. Three ways to a backup are covered: on demand, some seconds
 * after the date is confirmed, and before a schema upgrade. Results are read back from the
 * folders, as files and manifests, and from the recorded events and the lines sent to
 * console.error.
 */
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, onTestFinished, test, vi } from 'vitest'

import { MODULES } from '../modules.ts'
import { openCentre } from '../testing.ts'
import { protectedPairs } from './collect.ts'
import { inspectCopy } from './inspect.ts'
import { listPairs } from './pairs.ts'
import { filesIn } from './plain-files.ts'
import { backupState } from './state.ts'
import { openBusyCentre, writeEntries } from './testing.ts'

const HOUR_MS = 3_600_000

test('a backup gets a name of its own, and one that fails leaves no file', async () => {
  const centre = openBusyCentre()
  const { service, events } = centre
  const runNow = () => centre.call('backup.runNow', {})

  const first = await runNow()
  const second = await runNow()
  // The clock stands still between the two runs, so the second name takes the next free second,
  // 120001, while createdAtMs keeps the real time in both.
  expect([first, second].map(({ manifest }) => [manifest.file, manifest.createdAtMs])).toEqual([
    ['ob-20260915-120000-manual-s000001.db', centre.nowMs],
    ['ob-20260915-120001-manual-s000001.db', centre.nowMs],
  ])
  expect(events.at(-1)).toEqual({ type: 'backup_changed' })

  // A row that points nowhere, as a fault in the program or in the memory of the PC makes it.
  service.db.exec('PRAGMA foreign_keys = OFF')
  // With foreign keys off SQLite accepts an offer 99 that doesn't exist. The fault only shows when
  // the copy is checked.
  service.db.run('INSERT INTO class_group (offer_id, name) VALUES (99, ?)', ['Maths 1'])
  const line = vi.spyOn(console, 'error').mockReturnValue()
  await expect(runNow()).rejects.toThrow('backup_failed')
  expect(line.mock.calls).toEqual([
    ['[backup] the backup was not made: foreign_key_check found a row that points nowhere'],
  ])
  line.mockRestore()
  expect(filesIn(service.paths.dropDir)).toEqual([])
  expect(existsSync(join(service.paths.dropDir, '.staging'))).toBe(false)

  // Emptied in place, because events above is the same array; a new array would leave it behind.
  centre.events.length = 0
  centre.nowMs -= HOUR_MS
  await expect(runNow()).rejects.toThrow('clock_behind')
  // The date is refused before runBackup enters its try block, so its finally, which emits
  // backup_changed, never runs.
  expect(events).toEqual([])
})

test('a start is followed by a backup when the last whole one is older than 20 hours', async () => {
  // Only these two are faked: the start-up delay can be stepped through while the rest of the
  // timing stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const centre = openCentre({ modules: MODULES })
  backupState(centre.service).driveRoots = () => []
  const { service } = centre
  const startupsAfter = async (ms: number) => {
    centre.nowMs += ms
    service.dateConfirmed()
    // One millisecond short of the delay of 5000, so the first count shows that nothing ran too
    // early.
    await vi.advanceTimersByTimeAsync(4999)
    const early = protectedPairs(service).length
    await vi.advanceTimersByTimeAsync(1)
    // Answered once the backup is made.
    await centre.call('backup.status', {})
    return [early, protectedPairs(service).length]
  }
  expect(await startupsAfter(0)).toEqual([0, 1])
  // Exactly 20 hours is still recent enough; the next call adds the millisecond that makes a
  // backup due.
  expect(await startupsAfter(20 * HOUR_MS)).toEqual([1, 1])
  expect(await startupsAfter(1)).toEqual([1, 2])
  expect(protectedPairs(service)[1]!.manifest.trigger).toBe('startup')

  writeEntries(centre)
  // The newest backup is far too old by now, but a jump of eight days past the last entry leaves
  // the clock in doubt, and that stops the start-up backup.
  expect(await startupsAfter(8 * 24 * HOUR_MS)).toEqual([2, 2])

  service.setSession(null)
  const empty = openCentre()
  empty.service.db.exec('DELETE FROM app_user')
  await vi.advanceTimersByTimeAsync(5000)
  await empty.service.exclusive(() => {})
  expect(protectedPairs(empty.service)).toEqual([])
})

test('an older database is copied before it is upgraded, whatever the date, or not upgraded', async () => {
  const centre = openBusyCentre()
  const { paths, database } = centre.service
  // Turns the database into one of schema 7, which the next opening has to bring to 8.
  centre.service.db.exec('DROP TABLE payer_contact; PRAGMA user_version = 7')
  centre.service.close()
  const old = readFileSync(database.file)

  const start = () => openCentre({ paths, today: '2026-09-24', createFolders: false }).service
  const line = vi.spyOn(console, 'error').mockReturnValue()

  // Only the copy itself counts: that it can't be reported as protected stops nobody.
  rmSync(paths.statusDir, { recursive: true })
  const upgraded = start()
  expect(upgraded.database.schemaVersion).toBe(8)
  expect(listPairs(paths.dropDir).map(({ manifest }) => manifest)).toMatchObject([
    {
      trigger: 'before_migration',
      schemaVersion: 7,
      installId: database.installId,
      // Nobody has confirmed yet that eight days went by.
      createdAtMs: centre.nowMs,
    },
  ])
  upgraded.close()

  writeFileSync(database.file, old)
  rmSync(paths.dropDir, { recursive: true })
  // A plain file where the drop folder belongs makes the staging folder impossible to create, so
  // the copy fails and the upgrade must not begin.
  writeFileSync(paths.dropDir, 'no folder')
  expect(start).toThrow('update_copy_failed')
  expect(inspectCopy(database.file, 'none').schemaVersion).toBe(7)
  line.mockRestore()
})
