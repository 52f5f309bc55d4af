/*
 * Restores a backup in two calls. The preview fills a marked database folder, checks it and keeps
 * its token, folder, manifest and chain head in the backup state; the switch takes that state by
 * its token, backs up the live database and then opens the prepared folder in its place. What is
 * needed from the old database or its session has to be read before the switch, since ctx refers
 * to the restored database afterwards. A failure on the way removes the prepared folder unless it
 * has become the live one.
 */
import { randomUUID } from 'node:crypto'

import type { Manifest, RestorePreview } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { askForRecoverySheet } from '../accounts/recovery-code.ts'
import { chainHead } from '../chain.ts'
import { unlessDamaged } from '../damage.ts'
import { openDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import { backupsLeftBehind, refreshBackupAlarms } from './alarms.ts'
import { type ChosenCopy, findCandidate } from './candidates.ts'
import { carryEncryptedCopySetting, decryptWhole, encryptedCopySetting } from './encrypted-copy.ts'
import { dropAsideNote } from './excused.ts'
import { type ChainPoint, CopyRejected, holds, inspectForRestore } from './inspect.ts'
import { logBackup } from './log.ts'
import { copyFlushed, flush, sha256OfFile } from './plain-files.ts'
import { discardPrepared, markPrepared, removePrepared, unmark } from './prepared.ts'
import { refusalOf } from './refusals.ts'
import { hasContent, runBackup } from './run-backup.ts'
import { backupState } from './state.ts'

const REFUSED = { damaged: 'restore_failed', otherwise: 'restore_failed' } as const

/** Brings a copy into a folder of its own, checks it there and tells what it holds. */
export async function previewRestore(
  { candidateId, passphrase }: Input<'restore.preview'>,
  ctx: Service,
): Promise<RestorePreview> {
  // Looked up first, so an unknown id fails while an earlier preview is still usable.
  const copy = findCandidate(ctx, candidateId)
  discardPrepared(ctx)
  const { folder, file } = ctx.newDatabaseFolder()
  try {
    // Marked before any byte arrives, so a process killed halfway leaves a folder that no start
    // opens.
    markPrepared(ctx, folder)
    const manifest = await bringCopy(copy, passphrase, file)
    const { head, chain, lastEventAtMs, users } = inspectForRestore(file)
    const token = randomUUID()
    backupState(ctx).prepared = { token, folder, manifest, head }
    const liveWritesAfterBackup = liveWritesAfter(ctx, head, file)
    return { token, manifest, integrity: 'ok', chain, liveWritesAfterBackup, lastEventAtMs, users }
  } catch (failure) {
    removePrepared(ctx, folder)
    throw refusalOf(failure, REFUSED)
  }
}

/** Makes the prepared copy the live database. The one it replaces stays on disk as it is. */
export async function switchToRestored(
  { token, clientId }: Input<'restore.switch'>,
  ctx: Service,
): Promise<{}> {
  const spec = { kind: 'restore.switched', clientId, request: { token } }
  // A repeated request is answered here, since its token is spent and would fail the check below.
  if (unlessDamaged(ctx, () => ctx.earlierWrite(spec), undefined) !== undefined) return {}
  const state = backupState(ctx)
  const { prepared } = state
  if (prepared?.token !== token) throw new AppFailure('not_found')

  const byAdmin = ctx.session?.user.role === 'admin' && !ctx.session.locked
  // The setting is carried over only when the live chain contains the head of the copy, which
  // means that both are the same database at different times.
  const carried =
    byAdmin && ctx.chain.ok && holds(ctx.db, prepared.head) ? encryptedCopySetting(ctx) : undefined
  const left = { folder: ctx.database.folder, head: headOf(ctx) }
  // Comes before the token is spent: when another backup is busy, the same token can be tried
  // again.
  await backupBeforeRestore(ctx)

  state.prepared = undefined
  try {
    ctx.switchDatabase(prepared.folder, () => {
      const leftBehind = byAdmin ? backupsLeftBehind(ctx) : []
      const detail = {
        file: prepared.manifest.file,
        headSeq: prepared.head.seq,
        headHash: prepared.head.hash,
        previousFolder: left.folder,
        previousHeadSeq: left.head.seq,
        previousHeadHash: left.head.hash,
        leftBehind,
        duringSetup: !byAdmin,
      }
      const seq = ctx.write(
        { ...spec, detail, userId: null, skipClockGuard: true, allowWhenBlocked: true },
        (entry) => {
          askForRecoverySheet(ctx)
          if (carried) carryEncryptedCopySetting(ctx, carried)
          return entry
        },
        (entry) => entry,
      )
      // The switch stands even if the note can't be written.
      try {
        dropAsideNote(ctx, seq, leftBehind)
      } catch (failure) {
        logBackup('the set-aside note of a restore was not written', failure)
      }
    })
  } catch (failure) {
    // If the switch got as far as opening this folder, removing it would delete the live database.
    if (ctx.database.folder !== prepared.folder) removePrepared(ctx, prepared.folder)
    throw refusalOf(failure, REFUSED)
  }
  unmark(ctx, prepared.folder)
  refreshBackupAlarms(ctx)
  ctx.emit({ type: 'status_changed' })
  ctx.emit({ type: 'backup_changed' })
  return {}
}

async function bringCopy(
  copy: ChosenCopy,
  passphrase: string | undefined,
  target: string,
): Promise<Manifest> {
  if (copy.source === 'encrypted') {
    if (passphrase === undefined) throw new AppFailure('passphrase_wrong')
    return decryptWhole(copy.file, passphrase, target)
  }
  if (copy.source === 'previous') {
    compactInto(copy.file, target)
    return copy.manifest
  }
  await copyFlushed(copy.file, target)
  // The hash is taken from the file that was written, so damage done while copying is found too.
  if ((await sha256OfFile(target)) !== copy.manifest.sha256) {
    throw new CopyRejected('the copy does not have the SHA-256 of its manifest')
  }
  return copy.manifest
}

/** Through SQLite, since a killed process leaves its last writes beside the database. */
function compactInto(file: string, target: string): void {
  const db = openDb(file, { readOnly: true })
  try {
    db.vacuumInto(target)
  } finally {
    db.close()
  }
  flush(target)
}

/** How many entries of the live database the copy lacks. */
function liveWritesAfter(ctx: Service, head: ChainPoint, copy: string): number {
  // With the live head at 7 and the copy's at 4 on the same chain, the answer is 3. A live chain
  // that ends at 2 inside a copy that goes on to 5 loses nothing, so 0. Where the two have forked,
  // all live entries count.
  try {
    const live = chainHead(ctx.db)
    if (holds(ctx.db, head)) return live.seq - head.seq
    return live.seq < head.seq && copyHolds(copy, live) ? 0 : live.seq
  } catch {
    // A live database too damaged to be read is why somebody restores.
    return 0
  }
}

function copyHolds(file: string, head: ChainPoint): boolean {
  const db = openDb(file, { readOnly: true })
  try {
    return holds(db, head)
  } finally {
    db.close()
  }
}

function headOf({ db }: Service): ChainPoint {
  try {
    return chainHead(db)
  } catch {
    // An unreadable database still gets a head, with seq 0, so the switch can go on and record it.
    return { seq: 0, hash: '' }
  }
}

/** Whatever stops the backup, the folder of the database that is left stays on the disk. */
async function backupBeforeRestore(ctx: Service): Promise<void> {
  try {
    if (hasContent(ctx)) await runBackup(ctx, 'before_restore')
  } catch (failure) {
    // A busy backup is the one failure that stops the restore; others are swallowed.
    if (failure instanceof AppFailure && failure.code === 'backup_busy') throw failure
  }
}
