import { isDeepStrictEqual } from 'node:util'

import type { Manifest } from '../../shared/answers/backup.ts'
import type { Alarm } from '../../shared/answers/core.ts'
import { unlessDamaged } from '../damage.ts'
import type { Service } from '../service.ts'
import { canWriteIn } from '../system/folders.ts'
import { protectedManifests } from './collect.ts'
import { excused } from './excused.ts'
import { holds } from './inspect.ts'
import { newestFirst } from './manifest.ts'
import { listManifests } from './pairs.ts'
import { isPlainFolder } from './plain-files.ts'
import { backupState } from './state.ts'

/** The local Administrators group, which alone may change the protected folder. */
const ADMINISTRATORS = 'S-1-5-32-544'

/** As they were last worked out: every write asks for them. */
export const backupAlarms = (ctx: Service) => backupState(ctx).alarms

/** Works the alarms out again and tells whether they changed. */
export function refreshBackupAlarms(ctx: Service): boolean {
  const state = backupState(ctx)
  const before = state.alarms
  state.alarms = [...olderThanBackup(ctx), ...protectedFolderUnsafe(ctx)]
  return !isDeepStrictEqual(state.alarms, before)
}

/** The same, and the window hears of a change. */
export function tellBackupAlarms(ctx: Service): void {
  if (refreshBackupAlarms(ctx)) ctx.emit({ type: 'status_changed' })
}

/** While this stands, a new backup would push out the one that proves the difference. */
export function olderThanBackupRaised(ctx: Service): boolean {
  tellBackupAlarms(ctx)
  return backupAlarms(ctx).some(({ kind }) => kind === 'database_older_than_backup')
}

/** The protected backups with entries that the open database lacks, and that nothing excuses. */
export function notContained(ctx: Service): Manifest[] {
  const excusedFiles = new Set(excused(ctx).map(({ file }) => file))
  return protectedManifests(ctx)
    .filter((manifest) => !excusedFiles.has(manifest.file) && !contains(ctx, manifest))
    .sort(newestFirst)
}

/** What a restore leaves behind: every backup at hand that the database open now lacks. */
export function backupsLeftBehind(ctx: Service): string[] {
  const waiting = listManifests(ctx.paths.dropDir).map(({ manifest }) => manifest)
  const missing = [...protectedManifests(ctx), ...waiting].filter(
    (manifest) => !contains(ctx, manifest),
  )
  return [...new Set(missing.map(({ file }) => file))].sort()
}

const contains = (ctx: Service, { headSeq, headHash }: Manifest) =>
  unlessDamaged(ctx, () => holds(ctx.db, { seq: headSeq, hash: headHash }), true)

function olderThanBackup(ctx: Service): Alarm[] {
  const [newest] = notContained(ctx)
  if (!newest) return []
  const { file, headSeq } = newest
  return [{ kind: 'database_older_than_backup', blocking: true, params: { file, headSeq } }]
}

function protectedFolderUnsafe(ctx: Service): Alarm[] {
  return isUnsafe(ctx) ? [{ kind: 'protected_folder_unsafe', blocking: false }] : []
}

function isUnsafe(ctx: Service): boolean {
  const { vaultDir } = ctx.paths
  if (!isPlainFolder(vaultDir)) return true
  if (ctx.options.collectInProcess) return false
  const owner = backupState(ctx).vaultOwnerSid
  return canWriteIn(vaultDir) || (typeof owner === 'string' && owner !== ADMINISTRATORS)
}

/** Windows takes a second or more to tell an owner, so nobody waits for it. */
export async function checkProtectedFolderOwner(ctx: Service): Promise<void> {
  if (ctx.options.collectInProcess) return
  const state = backupState(ctx)
  const owner = await state.ownerSidOf(ctx.paths.vaultDir)
  await ctx.exclusive(() => {
    state.vaultOwnerSid = owner
    tellBackupAlarms(ctx)
  })
}
