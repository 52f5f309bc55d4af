import type { ChainCheck, UserSummary } from './core.ts'

/** What made a backup necessary. */
export type BackupTrigger =
  | 'startup'
  | 'close'
  | 'manual'
  | 'before_migration'
  | 'before_restore'
  | 'before_import'

/**
 * Describes a backup, in the file beside it. One that only a file's name or an older database
 * could tell about has empty texts for what is not known.
 */
export interface Manifest {
  formatVersion: 1
  file: string
  installId: string
  appVersion: string
  schemaVersion: number
  createdAtMs: number
  bizDate: string
  trigger: BackupTrigger
  sizeBytes: number
  sha256: string
  /** The last entry of the copy's chain: 0 and "GENESIS" when it has none. */
  headSeq: number
  headHash: string
}

export interface BackupStatus {
  /** Protected, or still waiting to be. */
  lastVerified: Manifest | null
  lastProtected: Manifest | null
  /** When the task that protects the backups last reported. */
  taskHeartbeatAtMs: number | null
  usbDrives: DriveStatus[]
  encryptedCopy: {
    /** Switched on, and this PC holds the key. */
    enabled: boolean
    folder: string | null
    lastCopyAtMs: number | null
  }
  level: BackupLevel
  reasons: BackupReason[]
  running: boolean
  taskSkipped: SkippedBackup[]
  /** The protected backups that hold entries which the open database lacks. */
  notContained: string[]
}

export type BackupLevel = 'red' | 'amber' | 'none'

export type BackupReason =
  | 'no_verified_backup_for_two_days'
  | 'protected_folder_not_receiving'
  | 'protected_copy_skipped'
  | 'away_drive_stale'
  | 'no_usb_drive_registered'

/** A backup that could not be protected yet. */
export interface SkippedBackup {
  file: string
  reason: SkipReason
}

export type SkipReason = 'sparse' | 'too_large' | 'disk_low' | 'dated_ahead'

export interface BackupRun {
  manifest: Manifest
  /** The labels of the drives that now hold this backup. */
  copiedToUsb: string[]
  encryptedCopyWritten: boolean
}

/** A place where a drive may be mounted. */
export interface DriveCandidate {
  root: string
  label: string
}

export interface DriveStatus {
  driveId: string
  label: string
  present: boolean
  lastCopyAtMs: number | null
}

export interface CopyCheck {
  manifest: Manifest
  integrity: 'ok'
}

/** A protected backup that the open database is no longer compared with. */
export interface ExcusedBackupView {
  file: string
  /** The entry that set it aside, and when that was written. */
  seq: number
  how: 'restore' | 'set_aside'
  atMs: number
  /** When the note of it was protected; null while it waits. */
  noteAtMs: number | null
}

export interface RestoreCandidate {
  id: string
  source: RestoreSource
  manifest: Manifest
}

/** "previous" is a database that an earlier restore left. */
export type RestoreSource = 'protected' | 'drop' | 'usb' | 'encrypted' | 'previous'

export interface RestorePreview {
  /** Names this prepared copy when the switch is asked for. */
  token: string
  manifest: Manifest
  integrity: 'ok'
  chain: ChainCheck
  /** How many entries of the open database the restore would leave behind. */
  liveWritesAfterBackup: number
  lastEventAtMs: number | null
  /** The copy's logins, the admin first. */
  users: UserSummary[]
}
