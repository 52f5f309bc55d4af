/*
 * Gathers the copies that a restore could start from and finds a chosen one again by its id. The
 * copies come from the protected folder, the drop folder, the drives, the encrypted copies and the
 * databases left by earlier restores. Listing and finding both gather them afresh, and an id is
 * just source and path, so it stays valid between the two calls as long as the file is still
 * there.
 */
import { basename } from 'node:path'

import type { Manifest, RestoreCandidate, RestoreSource } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import { bizDateOf } from '../clock.ts'
import type { Service } from '../service.ts'
import { databaseFile, listDatabaseFolders } from '../store.ts'
import { protectedPairs } from './collect.ts'
import { backupFoldersOnDrives } from './drives.ts'
import { ENCRYPTED_SUFFIX, encryptedCopies } from './encrypted-copy.ts'
import { inspectCopy } from './inspect.ts'
import { manifestFromName, newestFirst } from './manifest.ts'
import { type BackupPair, listPairs } from './pairs.ts'
import { isPlainFile, sizeOf } from './plain-files.ts'
import { isPrepared } from './prepared.ts'
import { datedAhead } from './status.ts'

/** A copy that could become the live database. */
interface Candidate {
  source: RestoreSource
  file: string
  manifest: Manifest
}

/**
 * An encrypted copy may come with or without a manifest, so the source alone does not tell whether
 * there is one; test for the manifest itself.
 */
export type ChosenCopy = Candidate | { source: 'encrypted'; file: string }

/** Also copies of other installations: a new PC takes up the records of the one it replaces. */
export function listCandidates(ctx: Service): RestoreCandidate[] {
  // As a number, so that it can be subtracted: a copy dated ahead gives 1 and sorts after those
  // with 0, whatever its date. Otherwise a wrong clock could put it on top. Within each group the
  // newest comes first.
  const isAhead = (manifest: Manifest) => Number(datedAhead(ctx, manifest.createdAtMs))
  return everyCandidate(ctx)
    .sort(({ manifest: a }, { manifest: b }) => isAhead(a) - isAhead(b) || newestFirst(a, b))
    .map((candidate) => ({
      id: idOf(candidate),
      source: candidate.source,
      manifest: candidate.manifest,
    }))
}

/** An encrypted copy may lie anywhere on the PC, and its manifest lies inside. */
export function findCandidate(ctx: Service, id: string): ChosenCopy {
  const listed = everyCandidate(ctx).find((candidate) => idOf(candidate) === id)
  if (listed) return listed
  // An encrypted copy outside the list is named by its path after the prefix. It must carry the
  // suffix and be a plain file, or the answer is not_found.
  const file = id.startsWith(ENCRYPTED_ID) ? id.slice(ENCRYPTED_ID.length) : ''
  if (!basename(file).endsWith(ENCRYPTED_SUFFIX) || !isPlainFile(file)) {
    throw new AppFailure('not_found')
  }
  return { source: 'encrypted', file }
}

/**
 * Must equal what idOf writes before the path of an encrypted copy, so that listed and unlisted
 * ones share one form of id.
 */
const ENCRYPTED_ID = 'encrypted:'

const idOf = ({ source, file }: Candidate) => `${source}:${file}`

/** In the order that decides between copies of one backup. */
const everyCandidate = (ctx: Service): Candidate[] => [
  ...protectedPairs(ctx).map(candidateFrom('protected')),
  ...listPairs(ctx.paths.dropDir).map(candidateFrom('drop')),
  ...backupFoldersOnDrives(ctx)
    .flatMap((folder) => listPairs(folder))
    .map(candidateFrom('usb')),
  ...encryptedCopies(ctx).flatMap(({ name, file }): Candidate[] => {
    // The real manifest is encrypted with the copy, so this one is built from the file's name and
    // size. A name that yields none keeps the copy off the list.
    const manifest = manifestFromName(name, sizeOf(file))
    return manifest ? [{ source: 'encrypted', file, manifest }] : []
  }),
  ...previousDatabases(ctx),
]

const candidateFrom =
  (source: RestoreSource) =>
  ({ dbFile, manifest }: BackupPair): Candidate => ({ source, file: dbFile, manifest })

/** The databases that earlier restores left behind. */
function previousDatabases(ctx: Service): Candidate[] {
  return listDatabaseFolders(ctx.paths).flatMap((folder) => {
    // Skips the database that is open now and the folders prepared for a preview, neither of which
    // an earlier restore left behind.
    if (folder === ctx.database.folder || isPrepared(ctx, folder)) return []
    const file = databaseFile(ctx.paths, folder)
    if (!isPlainFile(file)) return []
    try {
      const { head, users, installId, schemaVersion, lastEventAtMs } = inspectCopy(file, 'none')
      // Without entries or users there is nothing to go back to.
      if (head.seq === 0 && users.length === 0) return []
      const createdAtMs = lastEventAtMs ?? 0
      // These folders have no manifest beside them, so one is put together from the database
      // itself. The file field holds the folder's name, and the creation time is that of the last
      // entry; without one it is 0, the start of 1970, which sorts the copy among the oldest.
      const manifest: Manifest = {
        formatVersion: 1,
        file: folder,
        installId,
        appVersion: '',
        schemaVersion,
        createdAtMs,
        bizDate: bizDateOf(createdAtMs),
        trigger: 'before_restore',
        sizeBytes: sizeOf(file),
        sha256: '',
        headSeq: head.seq,
        headHash: head.hash,
      }
      return [{ source: 'previous', file, manifest }]
    } catch {
      // A database that cannot be inspected is left out, so that it does not cost the whole list.
      return []
    }
  })
}
