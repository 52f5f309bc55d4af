import { join } from 'node:path'

import type { Manifest } from '../../shared/answers/backup.ts'
import { databaseNameOf, isBackupName, MANIFEST_SUFFIX, parseManifest } from './manifest.ts'
import { filesIn, readSmall } from './plain-files.ts'

/** A finished backup: a database and, beside it, the manifest that describes it. */
export interface BackupPair {
  name: string
  manifest: Manifest
  dbFile: string
  manifestFile: string
}

interface ListedManifest extends BackupPair {
  hasDb: boolean
}

/** What the manifests of a folder said: null for a file that is none. */
export type ManifestMemory = Map<string, Manifest | null>

export const listPairs = (folder: string, memory?: ManifestMemory): BackupPair[] =>
  listManifests(folder, memory).filter(({ hasDb }) => hasDb)

/** Every valid manifest of a folder, also without its database. Only what never changes is remembered. */
export function listManifests(
  folder: string,
  memory: ManifestMemory = new Map(),
): ListedManifest[] {
  const files = filesIn(folder)
  const there = new Set(files)
  return files.flatMap((file) => {
    const name = file.slice(0, -MANIFEST_SUFFIX.length)
    if (!file.endsWith(MANIFEST_SUFFIX) || !isBackupName(name)) return []
    const place = placeOf(folder, name)
    if (!memory.has(name)) {
      const bytes = readSmall(place.manifestFile)
      // Bytes that can't be read today may be read tomorrow.
      if (bytes) memory.set(name, parseManifest(bytes.toString(), name) ?? null)
    }
    const manifest = memory.get(name)
    return manifest ? [{ name, manifest, ...place, hasDb: there.has(databaseNameOf(name)) }] : []
  })
}

/** Where a backup of this name has its two files in a folder. */
export const placeOf = (folder: string, name: string) => ({
  dbFile: join(folder, databaseNameOf(name)),
  manifestFile: join(folder, `${name}${MANIFEST_SUFFIX}`),
})
