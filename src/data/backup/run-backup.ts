import type { BackupRun, BackupTrigger } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import { clockStateOf, refuseOnWrongDate } from '../date-guard.ts'
import { DbError } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import { olderThanBackupRaised, tellBackupAlarms } from './alarms.ts'
import { cleanDrop, clearUnfinishedInDrop, collectOnce } from './collect.ts'
import { copyToDrives } from './drives.ts'
import { writeEncryptedCopy } from './encrypted-copy.ts'
import { CopyRejected } from './inspect.ts'
import { logBackup } from './log.ts'
import { makeBackup } from './make-backup.ts'
import { backupState } from './state.ts'
import { newestWholeBackup } from './status.ts'

/** Makes a backup and carries it to every place that is to have one. */
export async function runBackup(ctx: Service, trigger: BackupTrigger): Promise<BackupRun> {
  const state = backupState(ctx)
  if (state.running) throw new AppFailure('backup_busy')
  if (olderThanBackupRaised(ctx)) {
    throw new AppFailure('chain_broken', { alarm: 'database_older_than_backup' })
  }
  refuseOnWrongDate(ctx.db, ctx.clock.nowMs())

  state.running = true
  try {
    clearUnfinishedInDrop(ctx)
    const pair = makeBackup(ctx, trigger)
    collectOnce(ctx)
    const copiedToUsb = await copyToDrives(ctx, pair)
    const encryptedCopyWritten = writeEncryptedCopy(ctx, pair)
    cleanDrop(ctx)
    tellBackupAlarms(ctx)
    return { manifest: pair.manifest, copiedToUsb, encryptedCopyWritten }
  } catch (failure) {
    const cause = failure instanceof AppFailure && failure.cause
    if (cause instanceof CopyRejected || cause instanceof DbError) lookForDamage(ctx)
    throw failure
  } finally {
    state.running = false
    ctx.emit({ type: 'backup_changed' })
  }
}

/** What is wrong with a copy may be wrong with its original, where the start's checks missed it. */
function lookForDamage(ctx: Service): void {
  if (!ctx.integrity.ok) return
  ctx.checkIntegrityInFull()
  ctx.verifyChainNow()
  ctx.emit({ type: 'status_changed' })
}

/**
 * The one backup that no date and no alarm stops. Its tables are those of the old schema, so its
 * chain can't be worked out again.
 */
export function backupBeforeUpgrade(ctx: Service): void {
  const nowMs = ctx.clock.nowMs()
  const { state, lastDatedAtMs } = clockStateOf(ctx.db, nowMs)
  // A doubtful clock, which nobody could confirm yet, must not date it after the last entry.
  const atMs = state === 'ok' ? nowMs : Math.min(nowMs, lastDatedAtMs ?? nowMs)
  try {
    makeBackup(ctx, 'before_migration', { depth: 'integrity_only', atMs })
  } catch (failure) {
    if (!(failure instanceof AppFailure) || failure.code !== 'backup_failed') throw failure
    throw new AppFailure('update_copy_failed', undefined, { cause: failure })
  }
  try {
    collectOnce(ctx)
    cleanDrop(ctx)
  } catch (failure) {
    // The verified copy is there; the next pass protects it.
    logBackup('the copy before the update is not protected yet', failure)
  }
}

const STARTUP_AFTER_MS = 20 * 3_600_000
const STARTUP_DELAY_MS = 5000

/** The check waits for a moment, so that nobody waits for a backup when the program starts. */
export function scheduleStartupBackup(ctx: Service): void {
  cancelStartupBackup(ctx)
  const state = backupState(ctx)
  state.startupTimer = setTimeout(() => {
    state.startupTimer = undefined
    ctx
      .exclusive(() => startupBackupIfDue(ctx))
      .catch((failure: unknown) => {
        const code = failure instanceof AppFailure ? failure.code : 'unexpected error'
        logBackup(`the start-up backup was not made: ${code}`)
      })
  }, STARTUP_DELAY_MS).unref()
}

export function cancelStartupBackup(ctx: Service): void {
  const state = backupState(ctx)
  clearTimeout(state.startupTimer)
  state.startupTimer = undefined
}

async function startupBackupIfDue(ctx: Service): Promise<void> {
  if (backupState(ctx).running) return
  collectOnce(ctx)
  cleanDrop(ctx)
  if (!hasContent(ctx) || olderThanBackupRaised(ctx)) return
  const nowMs = ctx.clock.nowMs()
  if (clockStateOf(ctx.db, nowMs).state !== 'ok') return
  const newest = newestWholeBackup(ctx)
  if (newest && nowMs - newest.createdAtMs <= STARTUP_AFTER_MS) return
  await runBackup(ctx, 'startup')
}

/** A new installation holds nothing that anybody could miss. */
export const hasContent = ({ db }: Service) =>
  db.get('SELECT 1 FROM app_user UNION ALL SELECT 1 FROM event LIMIT 1') !== undefined
