import { expect } from 'vitest'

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
  const centre = withoutDrives(openCentre(options))
  writeEntries(centre)
  return centre
}

/** Keeps a test off the drives of the PC that runs it. */
export function withoutDrives(centre: TestCentre): TestCentre {
  backupState(centre.service).driveRoots = () => []
  return centre
}

/** Whatever is listed as a backup has to be one, down to its last byte. */
export function expectWholePairs(...folders: string[]): void {
  for (const { dbFile, manifest } of folders.flatMap((folder) => listPairs(folder))) {
    expect(sha256OfFileSync(dbFile)).toBe(manifest.sha256)
  }
}
