/*
 * Checks the level and reasons that backup.status reports, and the alarms that go with them, by
 * moving the centre's clock and rearranging its folders on disk. The limits are tested on both
 * sides, at the exact value and one millisecond beyond. The later tests close and reopen centres
 * on the same paths, because what counts there is which facts survive a restart: those on disk do,
 * those in the process's backup state don't.
 */
import { cpSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import { needsToMount } from '../../../tests/root.ts'
import type { Manifest } from '../../shared/answers/backup.ts'
import { newId, openCentre, type TestCentre } from '../testing.ts'
import { checkProtectedFolderOwner } from './alarms.ts'
import { collectOnce } from './collect.ts'
import { writeHeartbeat } from './collector-reports.ts'
import { manifestText } from './manifest.ts'
import { placeOf } from './pairs.ts'
import { filesIn } from './plain-files.ts'
import { backupState } from './state.ts'
import { mountDisk, openBusyCentre, writeEntries } from './testing.ts'

const MINUTE_MS = 60_000
const DAY_MS = 24 * 60 * MINUTE_MS

const statusOf = (centre: TestCentre) => centre.call('backup.status', {})

test('each warning about the backups begins one millisecond past its limit', async () => {
  const centre = openBusyCentre()
  const drive = join(centre.service.paths.root, 'drive')
  const madeAtMs = centre.nowMs
  // Counts from madeAtMs and not from the previous call, so the steps don't add up and can also go
  // backwards.
  const reasonsAfter = async (ms: number) => {
    centre.nowMs = madeAtMs + ms
    const { level, reasons } = await statusOf(centre)
    return [level, ...reasons]
  }
  // No backup exists yet, so the two days run from the time the database was made. A missing drive
  // alone gives amber.
  expect(await reasonsAfter(2 * DAY_MS)).toEqual(['amber', 'no_usb_drive_registered'])
  expect(await reasonsAfter(2 * DAY_MS + 1)).toEqual([
    'red',
    'no_verified_backup_for_two_days',
    'no_usb_drive_registered',
  ])

  // Back to the start, so that the backup and its copy on the drive both bear the date madeAtMs
  // and one offset measures both.
  centre.nowMs = madeAtMs
  mkdirSync(drive)
  await centre.call('backup.registerUsbDrive', { root: drive, label: 'Bleue' })
  await centre.call('backup.runNow', {})
  expect(await reasonsAfter(2 * DAY_MS)).toEqual(['none'])
  // At seven days the backup is long past its 48 hours, but the drive is exactly at its limit and
  // not yet stale.
  expect(await reasonsAfter(7 * DAY_MS)).toEqual(['red', 'no_verified_backup_for_two_days'])
  expect(await reasonsAfter(7 * DAY_MS + 1)).toEqual([
    'red',
    'no_verified_backup_for_two_days',
    'away_drive_stale',
  ])
  // A clock that was set back makes nonsense of every date.
  expect(await reasonsAfter(-10 * MINUTE_MS)).toEqual(['amber', 'away_drive_stale'])
})

test('on the centre’s PC the backups wait for a task of Windows, which has to report', async () => {
  const centre = openBusyCentre({ collectInProcess: false })
  const { service } = centre
  const reasons = async () => (await statusOf(centre)).reasons
  // Without collecting in process a heartbeat is required, and none has been written so far.
  expect(await reasons()).toContain('protected_folder_not_receiving')

  const beatAt = (atMs: number) => writeHeartbeat(service, { atMs, collected: 0, skipped: [] })
  // The limit is half an hour: a beat exactly that old still counts, one a millisecond older
  // doesn't.
  beatAt(centre.nowMs - 30 * MINUTE_MS)
  expect(await reasons()).not.toContain('protected_folder_not_receiving')
  beatAt(centre.nowMs - 30 * MINUTE_MS - 1)
  expect(await reasons()).toContain('protected_folder_not_receiving')

  await centre.call('backup.runNow', {})
  // The beat below is fresh, but the pair just made has waited in the drop folder for more than
  // half an hour. A task that reports and yet takes nothing is not receiving.
  centre.nowMs += 30 * MINUTE_MS + 1
  beatAt(centre.nowMs)
  expect(await reasons()).toContain('protected_folder_not_receiving')
})

test('the protected folder has to belong to the administrators', async (context) => {
  needsToMount(context)
  const centre = openBusyCentre({ collectInProcess: false })
  const { service, events } = centre
  const unsafe = () => service.alarms().some(({ kind }) => kind === 'protected_folder_unsafe')
  expect(unsafe()).toBe(true)

  // A read-only disk is a folder that this process can't write to, as the protected folder should
  // be.
  mountDisk(service.paths.vaultDir, 'ro')
  await statusOf(centre)
  expect(unsafe()).toBe(false)
  // An ordinary account as owner raises the alarm and the Administrators group clears it. An owner
  // that can't be determined raises none.
  for (const [owner, expected] of [
    ['S-1-5-21-1004336348-1177238915-682003330-1001', true],
    ['S-1-5-32-544', false],
    [null, false],
  ] as const) {
    backupState(service).ownerSidOf = () => Promise.resolve(owner)
    await checkProtectedFolderOwner(service)
    // The owner stands on both sides so that a failure shows which case it was.
    expect([owner, unsafe()]).toEqual([owner, expected])
  }
  expect(events.at(-1)).toEqual({ type: 'status_changed' })
})

test('a database older than its backups takes no entry until each of them is set aside', async () => {
  const centre = openBusyCentre()
  const { paths } = centre.service
  const saved = `${paths.dataDir}-saved`
  const { manifest: first } = await centre.call('backup.runNow', {})
  // Closed before the folder is copied, so that no open connection is still changing the files.
  centre.service.close()
  cpSync(paths.dataDir, saved, { recursive: true })
  const later = openCentre({ paths })
  // The saved copy ends at entry 1. The second backup holds entry 2 and the third entry 3, so the
  // saved database lacks something from both.
  writeEntries(later)
  const { manifest: second } = await later.call('backup.runNow', {})
  writeEntries(later)
  const { manifest: third } = await later.call('backup.runNow', {})
  later.service.close()

  // Somebody puts yesterday's database back by hand.
  rmSync(paths.dataDir, { recursive: true })
  renameSync(saved, paths.dataDir)
  const old = openCentre({ paths })
  const { service } = old
  const alarm = ({ file, headSeq }: Manifest) => [
    { kind: 'database_older_than_backup', blocking: true, params: { file, headSeq } },
  ]
  const setAside = (file: string, clientId = newId()) =>
    old.call('backup.setAside', { file, clientId })
  // The alarm names just one backup, the newest, while the status lists both that the database
  // doesn't contain.
  expect(service.alarms()).toEqual(alarm(third))
  expect((await statusOf(old)).notContained).toEqual([second.file, third.file])
  expect(() => writeEntries(old)).toThrow('chain_broken')
  await expect(old.call('backup.runNow', {})).rejects.toMatchObject({
    code: 'chain_broken',
    params: { alarm: 'database_older_than_backup' },
  })
  // The first backup ends at entry 1, which this database has, so there is nothing to set aside.
  await expect(setAside(first.file)).rejects.toThrow('not_found')

  await setAside(third.file)
  expect(service.alarms()).toEqual(alarm(second))

  // The entry is written and its note is not: the retry has to make up for it.
  const line = vi.spyOn(console, 'error').mockReturnValue()
  // With the drop folder gone the entry can still go into the database, but the note that follows
  // it can't be written.
  renameSync(paths.dropDir, `${paths.dropDir}-away`)
  const clientId = newId()
  await expect(setAside(second.file, clientId)).rejects.toThrow('internal')
  line.mockRestore()
  expect(service.alarms()).toEqual(alarm(second))
  renameSync(`${paths.dropDir}-away`, paths.dropDir)
  // The same clientId lets earlierWrite find the entry already made, so only the note is added.
  // With a new id a second entry would be written.
  await setAside(second.file, clientId)
  expect(service.alarms()).toEqual([])
  // A clientId stands for one request; using it again for another file is refused.
  await expect(setAside(third.file, clientId)).rejects.toThrow('conflict')

  writeEntries(old)
  const { excusedBackups } = await old.call('health.report', {})
  const excused = { how: 'set_aside', atMs: old.nowMs, noteAtMs: old.nowMs }
  // The sequence numbers 2 and 3 follow the one entry of the old database and show that the retry
  // added none.
  expect(excusedBackups).toEqual([
    { ...excused, file: third.file, seq: 2 },
    { ...excused, file: second.file, seq: 3 },
  ])
  service.close()
  expect(openCentre({ paths }).service.alarms()).toEqual([])
})

test('a set-aside note not yet collected lifts the alarm only until the next start', async () => {
  const centre = openBusyCentre()
  const { manifest } = await centre.call('backup.runNow', {})
  const { paths } = centre.service
  const file = 'ob-20260915-120000-close-s000009.db'
  const { manifestFile } = placeOf(paths.vaultDir, 'ob-20260915-120000-close-s000009')
  // Plants a manifest that claims entry 9, while the database ends at entry 1, so the next opening
  // finds a backup it doesn't contain.
  writeFileSync(manifestFile, manifestText({ ...manifest, file, headSeq: 9 }))
  centre.service.close()

  const desk = openCentre({ paths, collectInProcess: false })
  const isBlocked = ({ service }: TestCentre) => service.alarms().some(({ blocking }) => blocking)
  expect(isBlocked(desk)).toBe(true)
  await desk.call('backup.setAside', { file, clientId: newId() })
  // The note still lies in the drop folder. The alarm is lifted because asidesThisRun remembers
  // it, and that set ends with the process.
  expect(isBlocked(desk)).toBe(false)
  desk.service.close()

  const restarted = openCentre({ paths, collectInProcess: false })
  expect(isBlocked(restarted)).toBe(true)
  restarted.service.close()

  const collecting = openCentre({ paths })
  // Once collected, the note counts for good and has left the drop folder; the status call then
  // works out the alarms again.
  collectOnce(collecting.service)
  await statusOf(collecting)
  expect(isBlocked(collecting)).toBe(false)
  expect(filesIn(paths.dropDir)).toEqual([])
})
