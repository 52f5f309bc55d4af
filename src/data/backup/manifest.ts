import * as z from 'zod'

import type { BackupTrigger, Manifest } from '../../shared/answers/backup.ts'
import { bizDateOf } from '../clock.ts'
import { parseRecord } from '../parse-record.ts'

const TRIGGERS = [
  'startup',
  'close',
  'manual',
  'before_migration',
  'before_restore',
  'before_import',
] as const satisfies readonly BackupTrigger[]

const NAME = new RegExp(
  `^ob-(\\d{4})(\\d\\d)(\\d\\d)-(\\d\\d)(\\d\\d)(\\d\\d)-(${TRIGGERS.join('|')})-s(\\d{6,})$`,
)
const DATABASE_SUFFIX = '.db'
export const MANIFEST_SUFFIX = '.manifest.json'

/** The name of a backup, to which the endings of its files are added. */
export function backupName(atMs: number, trigger: BackupTrigger, headSeq: number): string {
  const [date, time] = new Date(atMs).toISOString().replace(/[-:]/g, '').split(/[T.]/)
  return `ob-${date}-${time}-${trigger}-s${String(headSeq).padStart(6, '0')}`
}

export interface ParsedBackupName {
  atMs: number
  trigger: BackupTrigger
  headSeq: number
}

export function parseBackupName(name: string): ParsedBackupName | undefined {
  const [, year, month, day, hours, minutes, seconds, trigger, head] = NAME.exec(name) ?? []
  const headSeq = Number(head)
  if (!Number.isSafeInteger(headSeq)) return undefined
  const atMs = Date.UTC(
    Number(year),
    Number(month) - 1,
    Number(day),
    Number(hours),
    Number(minutes),
    Number(seconds),
  )
  return { atMs, trigger: trigger as BackupTrigger, headSeq }
}

export const isBackupName = (text: string) => parseBackupName(text) !== undefined

export const databaseNameOf = (name: string) => `${name}${DATABASE_SUFFIX}`

const isBackupFile = (file: string) =>
  file.endsWith(DATABASE_SUFFIX) && isBackupName(file.slice(0, -DATABASE_SUFFIX.length))

export const count = z.int().min(0)
/** The last instant that a date can show. */
export const instant = count.max(8_640_000_000_000_000)
export const sha256Text = z.string().regex(/^[0-9a-f]{64}$/)
export const backupFile = z.string().refine(isBackupFile)

const manifestRule = z.object({
  formatVersion: z.literal(1),
  file: backupFile,
  installId: z.string(),
  appVersion: z.string(),
  schemaVersion: count,
  createdAtMs: instant,
  bizDate: z.string().regex(/^\d{4}-\d\d-\d\d$/),
  trigger: z.enum(TRIGGERS),
  sizeBytes: count,
  sha256: sha256Text,
  headSeq: count,
  headHash: z.string(),
}) satisfies z.ZodType<Manifest>

/** Fields that the format doesn't know are left out. Inside an encrypted copy no name is known. */
export function parseManifest(text: string, name?: string): Manifest | undefined {
  const manifest = parseRecord(text, manifestRule)
  return name === undefined || manifest?.file === databaseNameOf(name) ? manifest : undefined
}

export const manifestText = (manifest: Manifest) => `${JSON.stringify(manifest, null, 2)}\n`

/** All that the name of an encrypted copy tells: its own manifest needs the passphrase. */
export function manifestFromName(name: string, sizeBytes: number): Manifest | undefined {
  const parsed = parseBackupName(name)
  if (!parsed) return undefined
  const { atMs, trigger, headSeq } = parsed
  return {
    formatVersion: 1,
    file: databaseNameOf(name),
    installId: '',
    appVersion: '',
    schemaVersion: 0,
    createdAtMs: atMs,
    bizDate: bizDateOf(atMs),
    trigger,
    sizeBytes,
    sha256: '',
    headSeq,
    headHash: '',
  }
}

/** Of two copies made at once, the one with the longer chain counts as newer. */
export function newestFirst(a: Manifest, b: Manifest): number {
  return (
    b.createdAtMs - a.createdAtMs ||
    b.headSeq - a.headSeq ||
    (a.file === b.file ? 0 : a.file < b.file ? 1 : -1)
  )
}
