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

/** What the manifests of a folder said: null for a file that is none. */
export type ManifestMemory = Map<string, Manifest | null>

export function listPairs(folder: string, memory?: ManifestMemory): BackupPair[] {
  const files = filesIn(folder)
  const there = new Set(files)
  return manifestsAmong(files, folder, memory)
    .filter(({ manifest }) => there.has(manifest.file))
    .map((listed) => ({ ...listed, ...placeOf(folder, listed.name) }))
}

/** Every valid manifest of a folder, with or without its database. */
export const listManifests = (folder: string, memory?: ManifestMemory) =>
  manifestsAmong(filesIn(folder), folder, memory)

/** Where a backup of this name has its two files in a folder. */
export const placeOf = (folder: string, name: string) => ({
  dbFile: join(folder, databaseNameOf(name)),
  manifestFile: join(folder, `${name}${MANIFEST_SUFFIX}`),
})

/** The memory is for a folder whose files never change: over the years they become thousands. */
function manifestsAmong(files: string[], folder: string, memory: ManifestMemory = new Map()) {
  const listed: { name: string; manifest: Manifest }[] = []
  for (const file of files) {
    if (!file.endsWith(MANIFEST_SUFFIX)) continue
    const name = file.slice(0, -MANIFEST_SUFFIX.length)
    let manifest = memory.get(name)
    if (manifest === undefined && isBackupName(name)) {
      const bytes = readSmall(join(folder, file))
      // Bytes that can't be read today may be read tomorrow.
      if (!bytes) continue
      manifest = parseManifest(bytes.toString(), name) ?? null
      memory.set(name, manifest)
    }
    if (manifest) listed.push({ name, manifest })
  }
  return listed
}
