/*
 * Checks how backup drives are recognised, filled, thinned out and found. Plain folders under the
 * centre's root play the drives: renaming one imitates a new letter, and replaced functions in the
 * backup state decide which roots are seen and which serial each one has. The last test calls the
 * platform helpers directly, with made-up places.
 */
import { copyFileSync, mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test } from 'vitest'

import { openCentre, type TestCentre } from '../testing.ts'
import { linuxDrives, serialText, windowsDrives } from './drive-places.ts'
import { backupName, manifestText } from './manifest.ts'
import { listPairs, placeOf } from './pairs.ts'
import { backupState } from './state.ts'
import { openBusyCentre } from './testing.ts'

const MARKER = 'orbelane-drive.json'

test('a drive is known by its marker, under whatever letter it comes back', async () => {
  const centre = openBusyCentre()
  const drive = driveOf(centre, 'E')
  const register = (root: string, label: string) =>
    centre.call('backup.registerUsbDrive', { root, label })

  const { driveId } = await register(drive, 'Bleue')
  await centre.call('backup.runNow', {})
  const copiedAtMs = centre.nowMs
  const moved = join(centre.service.paths.root, 'F')
  renameSync(drive, moved)
  const statuses = async () => (await centre.call('backup.status', {})).usbDrives
  // The drive is now offered only under its new root, so the marker inside has to identify it.
  plug(centre, moved)
  expect(await statuses()).toEqual([
    { driveId, label: 'Bleue', present: true, lastCopyAtMs: copiedAtMs },
  ])

  // The clock moves on before the drive is registered again, which shows that the time of the last
  // copy is kept and not set anew.
  centre.nowMs += 60_000
  expect(await register(moved, 'Bleue, grande')).toEqual({
    driveId,
    label: 'Bleue, grande',
    present: true,
    lastCopyAtMs: copiedAtMs,
  })
  // A centre that has never seen this drive takes over the id from the marker it finds there.
  const other = openCentre()
  expect((await other.call('backup.registerUsbDrive', { root: moved, label: 'B' })).driveId).toBe(
    driveId,
  )

  await centre.call('backup.forgetUsbDrive', { driveId })
  await expect(centre.call('backup.forgetUsbDrive', { driveId })).rejects.toThrow('not_found')
  // The root given here is the marker file itself, not a folder.
  await expect(register(join(moved, MARKER), 'x')).rejects.toThrow('not_found')
  // Its backups are still there for a restore.
  expect((await centre.call('restore.list', {})).map(({ source }) => source)).toContain('usb')
})

test('a marker copied to another drive does not make it the registered one', async () => {
  const centre = openBusyCentre()
  const [first, second] = [driveOf(centre, 'E'), driveOf(centre, 'F')]
  const serials = new Map([
    [first, 'a1b2'],
    [second, 'c3d4'],
  ])
  // Set before the registration, so that the first drive is registered with its serial and the
  // second can be told apart from it.
  backupState(centre.service).volumeSerialOf = (root) => serials.get(root) ?? null
  const { driveId } = await centre.call('backup.registerUsbDrive', { root: first, label: 'Bleue' })
  copyFileSync(join(first, MARKER), join(second, MARKER))

  plug(centre, second)
  // With the first drive away, the copied marker is the only one in sight, and its serial does not
  // match.
  renameSync(first, `${first}-away`)
  expect((await centre.call('backup.runNow', {})).copiedToUsb).toEqual([])
  const other = await centre.call('backup.registerUsbDrive', { root: second, label: 'Rouge' })
  expect(other.driveId).not.toBe(driveId)
  expect((await centre.call('backup.runNow', {})).copiedToUsb).toEqual(['Rouge'])
})

test('a drive keeps thirty backups, and whatever a wrong clock dated later', async () => {
  const centre = openBusyCentre()
  const drive = driveOf(centre, 'E')
  await centre.call('backup.registerUsbDrive', { root: drive, label: 'Bleue' })
  const { manifest } = await centre.call('backup.runNow', {})
  const folder = join(drive, 'Orbelane-backups')
  const DAY_MS = 86_400_000
  // Thirty backups dated 1 to 30 days back and one dated a year ahead join the real one just made.
  for (const days of [...Array.from({ length: 30 }, (_, i) => -1 - i), 365]) {
    const createdAtMs = centre.nowMs + days * DAY_MS
    const name = backupName(createdAtMs, 'close', 1)
    const { dbFile, manifestFile } = placeOf(folder, name)
    writeFileSync(dbFile, '')
    writeFileSync(manifestFile, manifestText({ ...manifest, file: `${name}.db`, createdAtMs }))
  }
  centre.nowMs += 1000
  await centre.call('backup.runNow', {})
  const names = listPairs(folder).map(({ name }) => name)
  // Without the one dated ahead there are 32: two real ones and the thirty older. The thirty
  // newest of these reach back 28 days, to 18 August, and the one from 2027 stays in addition.
  expect(names).toHaveLength(31)
  expect(names[0]).toContain('20260818')
  expect(names.at(-1)).toContain('2027')
})

test('drives are found by letter or mount folder, and a volume’s serial is read in one form', () => {
  const letters = (drives: { root: string }[]) => drives.map(({ root }) => root).join(' ')
  // A is there too, but the search starts at C, so it must not show up in either result.
  const there = (root: string) => 'ACDE'.includes(root[0]!)
  // The system drive is given in lower case and must still be left out.
  expect(letters(windowsDrives('d:', there))).toBe('C:\\ E:\\')
  expect(letters(windowsDrives(undefined, there))).toBe('D:\\ E:\\')

  // The same volume, as two runtimes tell it.
  expect([serialText(0x1c2f_9a4en), serialText(0x0000_0a07_1c2f_9a4en), serialText(0n)]).toEqual([
    '1c2f9a4e',
    '1c2f9a4e',
    null,
  ])

  // The mnt folder is never made, so a missing place has to count as empty. Under media both
  // levels are listed, since a drive may be mounted at either.
  const { root } = openCentre().service.paths
  mkdirSync(join(root, 'media', 'salma', 'CLE BLEUE'), { recursive: true })
  expect(linuxDrives(join(root, 'mnt'), join(root, 'media')).map(({ label }) => label)).toEqual([
    'salma',
    'CLE BLEUE',
  ])
})

function driveOf({ service }: TestCentre, name: string): string {
  const drive = join(service.paths.root, name)
  mkdirSync(drive)
  return drive
}

function plug({ service }: TestCentre, root: string): void {
  // Replaces the search of the real machine, so the test sees this one root whatever is plugged
  // in.
  backupState(service).driveRoots = () => [{ root, label: root }]
}
