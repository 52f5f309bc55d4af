import type { BackupStatus, DriveStatus } from '../../../../shared/answers/backup.ts'
import type { Tone } from '../../components/tone.ts'

/** The drive that has waited longest for a copy; one that never had any waits longest of all. */
export const oldest = (drives: readonly DriveStatus[]) =>
  drives.reduce<DriveStatus | undefined>(
    (kept, drive) => (kept && lastCopyOf(kept) <= lastCopyOf(drive) ? kept : drive),
    undefined,
  )

const lastCopyOf = ({ lastCopyAtMs }: DriveStatus) => lastCopyAtMs ?? -Infinity

/** What a fact's cell is washed in, when something is to be done about it. */
export type Wash = 'warn' | 'bad'

interface ProtectedState {
  tone: Tone
  key: 'protectedStopped' | 'protectedSkipped' | 'none' | 'protectedWaiting' | 'upToDate'
  wash?: Wash
}

export function protectedState({
  reasons,
  lastProtected,
  lastVerified,
}: BackupStatus): ProtectedState {
  if (reasons.includes('protected_folder_not_receiving')) {
    return { tone: 'bad', key: 'protectedStopped', wash: 'bad' }
  }
  if (reasons.includes('protected_copy_skipped')) {
    return { tone: 'warn', key: 'protectedSkipped', wash: 'warn' }
  }
  if (!lastProtected) return { tone: 'mute', key: 'none' }
  return lastVerified && lastVerified.file !== lastProtected.file
    ? { tone: 'info', key: 'protectedWaiting' }
    : { tone: 'ok', key: 'upToDate' }
}
