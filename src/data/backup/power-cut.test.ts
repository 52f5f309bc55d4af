/*
 * Stands in for a disk that loses what was not flushed. Spies on the synchronous open and fsync
 * calls of node:fs note what a folder contains at the moment it is flushed, and the tests then ask
 * which names under a root are missing from that record. The watching has to start before a centre
 * is opened, or flushes made during its opening go unseen. One test lets folder flushes fail
 * instead and expects a backup and a restore to succeed all the same.
 */
import fs, { readdirSync, statSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { dirname, join, relative } from 'node:path'

import { expect, onTestFinished, test, vi } from 'vitest'

import { readPointer } from '../store.ts'
import { newId, openCentre, temporaryPaths, type TestCentre } from '../testing.ts'
import { atEachStep, openBusyCentre, openCentreWithCopies } from './testing.ts'

test('every folder and file of a new installation outlives a power cut', () => {
  const disk = watchDisk()
  const { root } = temporaryPaths()
  const dataDir = join(root, 'new', 'home', 'data')
  openCentre({ paths: { ...temporaryPaths(), root: dirname(dataDir), dataDir } })
  expect(disk.atRisk(root)).toEqual([])
})

test('a backup, a registered drive and the copy’s key outlive a power cut once answered', async () => {
  const disk = watchDisk()
  const centre = await openCentreWithCopies()
  const { root } = centre.service.paths
  // Of the folders that the test made itself, and those for work under way, nothing was answered.
  const atRisk = () =>
    disk.atRisk(root).filter((name) => !/^(drive|away|incoming|drop.\.staging)$/.test(name))
  expect(atRisk()).toEqual([])

  // With this folder gone, the next backup has to make it again, so its new name in the drive has
  // to be flushed too.
  fs.rmdirSync(join(root, 'drive', 'Orbelane-backups'))
  const whenAcknowledged: string[][] = []
  await atEachStep(
    () => centre.call('backup.runNow', {}),
    () => {
      // The first list pushed belongs to the earliest step at which the status folder has an
      // entry. If that never happened, whenAcknowledged[0] would be undefined and the comparison
      // with an empty list would fail.
      if (readdirSync(join(root, 'status')).length === 0) return
      whenAcknowledged.push(atRisk().filter((name) => /^(drop|vault).ob-/.test(name)))
    },
  )
  expect(whenAcknowledged[0]).toEqual([])
  expect(atRisk()).toEqual([])
})

test('a power cut does not undo a restore that was answered', async () => {
  const disk = watchDisk()
  const centre = await restoredCentre()
  expect(disk.atRisk(centre.service.paths.dataDir)).toEqual([])
})

test('where no folder can be flushed, backups and restores go on without', async () => {
  onFolderFlush(() => {
    throw Object.assign(new Error('operation not permitted'), { code: 'EPERM' })
  })
  const { service } = await restoredCentre()
  expect([service.database.folder, readPointer(service.paths)]).toEqual(['db-000002', 'db-000002'])
})

async function restoredCentre(): Promise<TestCentre> {
  const centre = openBusyCentre()
  await centre.call('backup.runNow', {})
  const [copy] = await centre.call('restore.list', {})
  const { token } = await centre.call('restore.preview', { candidateId: copy!.id })
  await centre.call('restore.switch', { token, clientId: newId() })
  return centre
}

/** A disk that keeps no more than it must: the names that a folder held when it was last flushed. */
function watchDisk() {
  const flushed = new Map<string, string[]>()
  const idOf = (path: string) => {
    const { ino, birthtimeNs } = statSync(path, { bigint: true })
    // Inode and birth time tell a replaced file from the flushed one that had the same path.
    return `${path} ${ino} ${birthtimeNs}`
  }
  onFolderFlush((folder) => {
    const names = readdirSync(folder).map((name) => idOf(join(folder, name)))
    flushed.set(folder, names)
  })
  return {
    // A folder that was never flushed has no record, so all its entries count as at risk.
    atRisk: (root: string) =>
      readdirSync(root, { recursive: true, encoding: 'utf8' })
        .map((name) => join(root, name))
        .filter((path) => !flushed.get(dirname(path))?.includes(idOf(path)))
        .map((path) => relative(root, path)),
  }
}

function onFolderFlush(flush: (folder: string) => void): void {
  const { openSync, fsyncSync } = fs
  // fsync gets a bare handle, so the path is remembered at opening; a reused handle number
  // overwrites its older path.
  const opened = new Map<number, string>()
  const spies = [
    vi.spyOn(fs, 'openSync').mockImplementation((path, ...rest) => {
      const file = openSync(path, ...rest)
      opened.set(file, String(path))
      return file
    }),
    vi.spyOn(fs, 'fsyncSync').mockImplementation((file) => {
      if (fs.fstatSync(file).isDirectory()) flush(opened.get(file)!)
      else fsyncSync(file)
    }),
  ]
  // Without this, modules that import these functions by name would keep calling the real ones.
  syncBuiltinESMExports()
  onTestFinished(() => {
    for (const spy of spies) spy.mockRestore()
    syncBuiltinESMExports()
  })
}
