import type { BackupLevel } from '../../../shared/answers/backup.ts'
import type { Tone } from './tone.ts'

export const LEVEL_TONE: Record<BackupLevel, Tone> = { none: 'ok', amber: 'warn', red: 'bad' }
