/*
 * Works out how well the backups stand from what lies on disk now: the protected folder, the drop
 * folder, the collector's reports and the drives. backupStatus gathers these, reasonsOf turns them
 * into a list of warnings, and levelOf reduces that list to one colour. Nothing is written here.
 * Dates too far ahead of the clock are left out when the newest backup is chosen, so a wrong clock
 * can't make an old state look fresh.
 */
import type {
  BackupLevel,
  BackupReason,
  BackupStatus,
  Manifest,
} from '../../shared/answers/backup.ts'
import { unlessDamaged } from '../damage.ts'
import { BEHIND_TOLERANCE_MS } from '../date-guard.ts'
import type { Service } from '../service.ts'
import { notContained } from './alarms.ts'
import { protectedPairs, waitingPairs } from './collect.ts'
import { readHeartbeatAtMs, readTaskSkipped } from './collector-reports.ts'
import { driveFreshness, driveStatuses } from './drives.ts'
import { encryptedCopyStatus } from './encrypted-copy.ts'
import { newestFirst } from './manifest.ts'
import { type BackupPair, listPairs } from './pairs.ts'
import { backupState } from './state.ts'

const HOUR_MS = 3_600_000
const VERIFIED_LIMIT_MS = 48 * HOUR_MS
/**
 * Applies to the age of the heartbeat as well as to that of a pair still waiting.
 */
const COLLECT_LIMIT_MS = HOUR_MS / 2
const DRIVE_LIMIT_MS = 7 * 24 * HOUR_MS

/** How well the centre's records would survive the loss of this PC. */
export function backupStatus(ctx: Service): BackupStatus {
  const inVault = protectedPairs(ctx)
  // A pair in the drop folder counts as verified before it is protected. One that lies in both
  // folders does no harm, since only the newest manifest is taken.
  const lastVerified = newestOf(ctx, [...inVault, ...listPairs(ctx.paths.dropDir)])
  const reasons = reasonsOf(ctx, lastVerified)
  return {
    lastVerified,
    lastProtected: newestOf(ctx, inVault),
    taskHeartbeatAtMs: readHeartbeatAtMs(ctx),
    usbDrives: driveStatuses(ctx),
    encryptedCopy: encryptedCopyStatus(ctx),
    level: levelOf(reasons),
    reasons,
    running: backupState(ctx).running,
    taskSkipped: readTaskSkipped(ctx),
    notContained: notContained(ctx)
      .map(({ file }) => file)
      .sort(),
  }
}

/** A copy made before an update holds an older schema, so it doesn't count as a whole backup. */
export const newestWholeBackup = (ctx: Service): Manifest | null =>
  newestOf(
    ctx,
    [...protectedPairs(ctx), ...listPairs(ctx.paths.dropDir)].filter(
      ({ manifest }) => manifest.trigger !== 'before_migration',
    ),
  )

/** Told by a clock that was wrong then, or is now. */
export const datedAhead = ({ clock }: Service, atMs: number) =>
  atMs > clock.nowMs() + BEHIND_TOLERANCE_MS

/**
 * Backups of another installation may lie in the same folders, hence the check of installId. Gives
 * null when none is left.
 */
function newestOf(ctx: Service, pairs: BackupPair[]): Manifest | null {
  const ours = pairs
    .map(({ manifest }) => manifest)
    .filter(
      ({ installId, createdAtMs }) =>
        installId === ctx.database.installId && !datedAhead(ctx, createdAtMs),
    )
  return ours.sort(newestFirst)[0] ?? null
}

/** In the order in which the screens tell them. */
function reasonsOf(ctx: Service, lastVerified: Manifest | null): BackupReason[] {
  const nowMs = ctx.clock.nowMs()
  // Without a backup the 48 hours run from the making of the database. If that is unknown too, the
  // age is 0 and no warning comes.
  const verifiedAtMs = lastVerified?.createdAtMs ?? databaseMadeAtMs(ctx) ?? nowMs
  const copiedAtMs = driveFreshness(ctx)
  // The order of these fields is the order of the answer, since Object.keys keeps it. The Record
  // type makes the compiler ask for a line for each new reason.
  const found: Record<BackupReason, boolean> = {
    no_verified_backup_for_two_days: nowMs - verifiedAtMs > VERIFIED_LIMIT_MS,
    protected_folder_not_receiving: !isReceiving(ctx, nowMs),
    protected_copy_skipped: readTaskSkipped(ctx).length > 0,
    away_drive_stale: copiedAtMs.some(
      (atMs) => nowMs - atMs > DRIVE_LIMIT_MS || datedAhead(ctx, atMs),
    ),
    no_usb_drive_registered: copiedAtMs.length === 0,
  }
  return (Object.keys(found) as BackupReason[]).filter((reason) => found[reason])
}

function isReceiving(ctx: Service, nowMs: number): boolean {
  const isRecent = (atMs: number) => nowMs - atMs <= COLLECT_LIMIT_MS
  // Comes before the shortcut for collecting in process, so a pair stuck for over half an hour is
  // reported there too. With nothing waiting, every() is true.
  if (!waitingPairs(ctx).every(({ manifest }) => isRecent(manifest.createdAtMs))) return false
  if (ctx.options.collectInProcess) return true
  const heartbeat = readHeartbeatAtMs(ctx)
  return heartbeat !== null && isRecent(heartbeat)
}

const RED: readonly BackupReason[] = [
  'no_verified_backup_for_two_days',
  'protected_folder_not_receiving',
]

function levelOf(reasons: readonly BackupReason[]): BackupLevel {
  // One red reason outweighs any number of amber ones.
  if (reasons.some((reason) => RED.includes(reason))) return 'red'
  return reasons.length > 0 ? 'amber' : 'none'
}

function databaseMadeAtMs(ctx: Service): number | undefined {
  const read = () =>
    ctx.db.get<{ value: string }>(`SELECT value FROM meta WHERE key = 'created_at_ms'`)
  const made = unlessDamaged(ctx, read, undefined)
  // Other text than digits counts as unknown, so that no NaN gets into the comparison of dates.
  return made && /^\d+$/.test(made.value) ? Number(made.value) : undefined
}
