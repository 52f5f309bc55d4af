import type { BackupLevel, BackupStatus } from '../../../shared/answers/backup.ts'
import type { Tone } from './tone.ts'

export const LEVEL_TONE: Record<BackupLevel, Tone> = { none: 'ok', amber: 'warn', red: 'bad' }

/** The level leaves a new centre two days for its first backup; till then, not all is well. */
export const levelShown = ({ level, lastVerified }: BackupStatus): BackupLevel =>
  level === 'none' && !lastVerified ? 'amber' : level

/** The headline of each level speaks of a backup that was made. */
export const headlineOf = ({ level, lastVerified }: BackupStatus) =>
  lastVerified ? (`hero.${level}` as const) : 'status.noBackup'
