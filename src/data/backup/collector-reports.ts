import { join } from 'node:path'

import * as z from 'zod'

import type { SkippedBackup } from '../../shared/answers/backup.ts'
import type { Paths } from '../../shared/messages.ts'
import { writeWhole } from '../files.ts'
import { backupFile, instant } from './manifest.ts'
import type { BackupPair } from './pairs.ts'
import { readRecord, recordText, removeQuietly } from './plain-files.ts'

/** What the collector says it holds in the protected folder: a backup, or a note. */
export interface Acknowledgement {
  file: string
  sha256: string
  atMs: number
}

/** The data process, which reads the reports, or the collector, which writes them. */
interface InFolders {
  paths: Paths
}

const HEARTBEAT_FILE = 'heartbeat.json'
export const SKIPPED_MAX = 50

const acknowledgementRule = z.object({
  file: z.string(),
  sha256: z.string(),
  atMs: instant.catch(0),
}) satisfies z.ZodType<Acknowledgement>

const skippedRule = z.object({
  file: backupFile,
  reason: z.enum(['sparse', 'too_large', 'disk_low', 'dated_ahead']),
}) satisfies z.ZodType<SkippedBackup>

const heartbeatRule = z.object({
  atMs: instant.nullable().catch(null),
  skipped: z.array(z.unknown()).catch([]),
})

export const readAcknowledgement = ({ paths }: InFolders, name: string) =>
  readRecord(acknowledgementFile(paths.statusDir, name), acknowledgementRule)

export const isAcknowledged = (
  ctx: InFolders,
  { name, manifest }: Pick<BackupPair, 'name' | 'manifest'>,
) => readAcknowledgement(ctx, name)?.sha256 === manifest.sha256

export function acknowledge({ paths }: InFolders, name: string, what: Acknowledgement): void {
  writeWhole(acknowledgementFile(paths.statusDir, name), recordText(what))
}

export function forgetAcknowledgement({ paths }: InFolders, name: string): void {
  removeQuietly(acknowledgementFile(paths.statusDir, name))
}

export const acknowledgementFile = (statusDir: string, name: string) =>
  join(statusDir, `${name}.ack.json`)

/** When the collector last made its pass; null when it never did, or when nobody can tell. */
export const readHeartbeatAtMs = (ctx: InFolders) => heartbeatOf(ctx)?.atMs ?? null

/** What the last pass left unprotected, and why. */
export const readTaskSkipped = (ctx: InFolders): SkippedBackup[] =>
  (heartbeatOf(ctx)?.skipped ?? [])
    .slice(0, SKIPPED_MAX)
    .flatMap((skipped) => skippedRule.safeParse(skipped).data ?? [])

const heartbeatOf = ({ paths }: InFolders) =>
  readRecord(join(paths.statusDir, HEARTBEAT_FILE), heartbeatRule)

export function writeHeartbeat(
  { paths }: InFolders,
  pass: { atMs: number; collected: number; skipped: SkippedBackup[] },
): void {
  writeWhole(join(paths.statusDir, HEARTBEAT_FILE), recordText({ version: 1, ...pass }))
}
