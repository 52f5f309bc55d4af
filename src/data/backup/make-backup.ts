/*
 * Makes one backup in three stages: a snapshot in staging, an inspection of that snapshot, and the
 * move into the drop folder under a free name. The manifest is filled from the snapshot and not
 * from the live database, so it describes just what was copied. Any failure on the way is logged
 * and comes out as 'backup_failed', with its cause attached.
 */
import type { BackupTrigger, Manifest } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import { bizDateOf } from '../clock.ts'
import { putInPlace, writeWhole } from '../files.ts'
import type { Service } from '../service.ts'
import { acknowledgementFile } from './collector-reports.ts'
import { type Depth, inspectCopy } from './inspect.ts'
import { logBackup } from './log.ts'
import { backupName, databaseNameOf, manifestText } from './manifest.ts'
import { type BackupPair, placeOf } from './pairs.ts'
import { flush, nameTaken, removeQuietly, sha256OfFileSync, sizeOf } from './plain-files.ts'
import { clearStaging, stagedFile } from './staging.ts'

/** Leaves a verified copy of the open database in the drop folder, or nothing at all. */
export function makeBackup(
  ctx: Service,
  trigger: BackupTrigger,
  { depth = 'full', atMs = ctx.clock.nowMs() }: { depth?: Depth; atMs?: number } = {},
): BackupPair {
  let placed: string | undefined
  try {
    const snapshot = stagedFile(ctx, 'snapshot')
    ctx.db.vacuumInto(snapshot)
    flush(snapshot)
    const { schemaVersion, installId, head } = inspectCopy(snapshot, depth)

    // The name may run ahead of createdAtMs, which keeps the asked instant even when freeName had
    // to take a later second.
    const name = freeName(ctx, atMs, trigger, head.seq)
    const { dbFile, manifestFile } = placeOf(ctx.paths.dropDir, name)
    const manifest: Manifest = {
      formatVersion: 1,
      file: databaseNameOf(name),
      installId: installId || ctx.database.installId,
      appVersion: ctx.options.appVersion,
      schemaVersion,
      createdAtMs: atMs,
      bizDate: bizDateOf(atMs),
      trigger,
      sizeBytes: sizeOf(snapshot),
      sha256: sha256OfFileSync(snapshot),
      headSeq: head.seq,
      headHash: head.hash,
    }
    // Noted before the move, so that a failure during it or while writing the manifest also
    // removes the database.
    placed = dbFile
    putInPlace(snapshot, dbFile)
    // The manifest makes it a backup, so it comes last and at once.
    writeWhole(manifestFile, manifestText(manifest), `${snapshot}.json`)
    return { name, manifest, dbFile, manifestFile }
  } catch (failure) {
    if (placed) removeQuietly(placed)
    clearStaging(ctx)
    logBackup('the backup was not made', failure)
    throw new AppFailure('backup_failed', undefined, { cause: failure })
  }
}

/**
 * One second each, so a name is at most an hour ahead of the clock.
 */
const NAMES_TRIED = 3600

/** The protected folder never sees a name twice: a second backup of a second takes the next one. */
function freeName(ctx: Service, nowMs: number, trigger: BackupTrigger, headSeq: number): string {
  // If the names for 12:00:00 and 12:00:01 are taken, the backup gets 12:00:02. One leftover file
  // is enough to take a name, even an acknowledgement whose backup is gone from both folders.
  const { dropDir, vaultDir, statusDir } = ctx.paths
  for (let second = 0; second < NAMES_TRIED; second += 1) {
    const name = backupName(nowMs + second * 1000, trigger, headSeq)
    const inDrop = placeOf(dropDir, name)
    const inVault = placeOf(vaultDir, name)
    const taken = [
      inDrop.dbFile,
      inDrop.manifestFile,
      inVault.dbFile,
      inVault.manifestFile,
      acknowledgementFile(statusDir, name),
    ].some(nameTaken)
    if (!taken) return name
  }
  throw new Error('no free name for the backup')
}
