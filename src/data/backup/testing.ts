import { execFileSync } from 'node:child_process'
import fs, { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'

import { expect, onTestFinished } from 'vitest'

import { newId, openCentre, type TestCentre } from '../testing.ts'
import { listPairs } from './pairs.ts'
import { sha256OfFileSync } from './plain-files.ts'
import { backupState } from './state.ts'

/** Makes entries that say nothing, so that the chain grows. */
export function writeEntries(centre: TestCentre, count = 1): void {
  for (let i = 0; i < count; i += 1) {
    const nothing = () => {}
    centre.service.write({ kind: 'test', clientId: newId(), request: null }, nothing, nothing)
  }
}

/** A centre with an entry, so that there is something to lose. */
export function openBusyCentre(options?: Parameters<typeof openCentre>[0]): TestCentre {
  const centre = openCentre(options)
  writeEntries(centre)
  return centre
}

export const PASSPHRASE = 'l’été à Fès, 1998'

/** Its backups go everywhere: a drive and a folder for encrypted copies lie in its own root. */
export async function openCentreWithCopies(): Promise<TestCentre> {
  const centre = openBusyCentre()
  // The real cost of a key is the accounts' to test.
  backupState(centre.service).scryptCost = 2
  const { root } = centre.service.paths
  const [drive, folder] = [join(root, 'drive'), join(root, 'away')]
  mkdirSync(drive)
  mkdirSync(folder)
  await centre.call('backup.registerUsbDrive', { root: drive, label: 'Bleue' })
  const choice = { enabled: true, folder, passphrase: PASSPHRASE }
  await centre.call('backup.configureEncryptedCopy', choice)
  return centre
}

/** As a bad sector does. */
export function alterByte(file: string): void {
  const bytes = readFileSync(file)
  bytes[bytes.length >> 1]! ^= 1
  writeFileSync(file, bytes)
}

/** Whatever is listed as a backup has to be one, down to its last byte. */
export function expectWholePairs(...folders: string[]): void {
  for (const { dbFile, manifest } of folders.flatMap((folder) => listPairs(folder))) {
    expect(sha256OfFileSync(dbFile)).toBe(manifest.sha256)
  }
}

/** Puts a small disk of its own at a folder: it can be full, or read-only even for an administrator. */
export function mountDisk(folder: string, options: string): void {
  execFileSync('mount', ['-t', 'tmpfs', '-o', options, 'tmpfs', folder], { stdio: 'ignore' })
  onTestFinished(() => void execFileSync('umount', [folder]))
}

/** Runs some work and steps in before each thing that it does to the disk, itself or by SQLite. */
export async function atEachStep(work: () => Promise<unknown>, stepIn: () => void): Promise<void> {
  const undo: (() => void)[] = []
  let steppingIn = false
  const watch = (owner: object, name: string) => {
    const functions = owner as Record<string, AnyFunction>
    const original = functions[name]!
    functions[name] = function (this: unknown, ...values) {
      if (!steppingIn) {
        steppingIn = true
        stepIn()
        steppingIn = false
      }
      return original.apply(this, values)
    }
    undo.push(() => (functions[name] = original))
  }
  for (const name of CHANGES_TO_FILES) watch(fs, name)
  watch(DatabaseSync.prototype, 'exec')
  syncBuiltinESMExports()
  try {
    await work()
  } finally {
    for (const step of undo) step()
    syncBuiltinESMExports()
  }
}

type AnyFunction = (...values: unknown[]) => unknown

const CHANGES_TO_FILES = [
  'openSync',
  'writeSync',
  'fsyncSync',
  'renameSync',
  'unlinkSync',
  'rmSync',
  'mkdirSync',
  'utimesSync',
  'open',
  'write',
  'fsync',
] as const
