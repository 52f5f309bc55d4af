import { join } from 'node:path'

import * as z from 'zod'

import type { SkippedBackup } from '../../shared/answers/backup.ts'
import { writeWhole } from '../files.ts'
import type { Service } from '../service.ts'
import { backupFile, instant } from './manifest.ts'
import type { BackupPair } from './pairs.ts'
import { readRecord, recordText, removeQuietly } from './plain-files.ts'

/** What the collector says it holds in the protected folder: a backup, or a note. */
export interface Acknowledgement {
  file: string
  sha256: string
  atMs: number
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

export const readAcknowledgement = ({ paths }: Service, name: string) =>
  readRecord(acknowledgementFile(paths.statusDir, name), acknowledgementRule)

export const isAcknowledged = (
  ctx: Service,
  { name, manifest }: Pick<BackupPair, 'name' | 'manifest'>,
) => readAcknowledgement(ctx, name)?.sha256 === manifest.sha256

export function acknowledge({ paths }: Service, name: string, what: Acknowledgement): void {
  writeWhole(acknowledgementFile(paths.statusDir, name), recordText(what))
}

export function forgetAcknowledgement({ paths }: Service, name: string): void {
  removeQuietly(acknowledgementFile(paths.statusDir, name))
}

export const acknowledgementFile = (statusDir: string, name: string) =>
  join(statusDir, `${name}.ack.json`)

/** When the collector last made its pass; null when it never did, or when nobody can tell. */
export const readHeartbeatAtMs = (ctx: Service) => heartbeatOf(ctx)?.atMs ?? null

/** What the last pass left unprotected, and why. */
export const readTaskSkipped = (ctx: Service): SkippedBackup[] =>
  (heartbeatOf(ctx)?.skipped ?? [])
    .slice(0, SKIPPED_MAX)
    .flatMap((skipped) => skippedRule.safeParse(skipped).data ?? [])

const heartbeatOf = ({ paths }: Service) =>
  readRecord(join(paths.statusDir, HEARTBEAT_FILE), heartbeatRule)

export function writeHeartbeat(
  { paths }: Service,
  pass: { atMs: number; collected: number; skipped: SkippedBackup[] },
): void {
  writeWhole(join(paths.statusDir, HEARTBEAT_FILE), recordText({ version: 1, ...pass }))
}
