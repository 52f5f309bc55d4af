import type { BackupStatus } from '../../../../shared/answers/backup.ts'

/** What the answers about the backups have told since a close was shown. */
export interface Watch {
  /** When the last of them arrived. */
  at: number
  sawRunning: boolean
  /** How many found no backup running. */
  idle: number
}

export const UNWATCHED: Watch = { at: 0, sawRunning: false, idle: 0 }

export const WATCH_EVERY_MS = 2000
/** About 20 seconds of waiting for a backup that doesn't begin. */
const IDLE_MAX = 10

export const watched = (watch: Watch, { running }: BackupStatus, at: number): Watch => ({
  at,
  sawRunning: watch.sawRunning || running,
  idle: watch.idle + (running ? 0 : 1),
})

/** The verified backup that holds the close. */
export const backupSince = (status: BackupStatus | undefined, closedAtMs: number) =>
  status?.lastVerified && status.lastVerified.createdAtMs >= closedAtMs
    ? status.lastVerified
    : undefined

export function backupStateOf(status: BackupStatus | undefined, watch: Watch, closedAtMs: number) {
  if (backupSince(status, closedAtMs)) return 'made'
  if (status?.running) return 'running'
  return watch.sawRunning || watch.idle >= IDLE_MAX ? 'unconfirmed' : 'running'
}
