import { mkdirSync, renameSync, utimesSync } from 'node:fs'
import { basename, join } from 'node:path'

import type { SkippedBackup, SkipReason } from '../../shared/answers/backup.ts'
import { retrying } from '../files.ts'
import { sha256 } from '../fingerprint.ts'
import type { Service } from '../service.ts'
import { asideNoteFile, type ListedNote, listAsideNotes } from './aside-notes.ts'
import {
  acknowledge,
  forgetAcknowledgement,
  isAcknowledged,
  readAcknowledgement,
  SKIPPED_MAX,
  writeHeartbeat,
} from './collector-reports.ts'
import { databasesToKeep } from './keeping.ts'
import { parseBackupName, parseManifest } from './manifest.ts'
import { type BackupPair, listManifests, listPairs, placeOf } from './pairs.ts'
import {
  collectedAtMs,
  copyHashing,
  filesIn,
  isPlainFile,
  isPlainFolder,
  isSparse,
  nameTaken,
  PART,
  readSmall,
  removeFilesEnding,
  removeQuietly,
  sha256OfFileSync,
  sizeOf,
  writeNew,
} from './plain-files.ts'
import { backupState } from './state.ts'

/** A backup dated later than this after the clock was named by a wrong one. */
const AHEAD_LIMIT_MS = 86_400_000

/**
 * Takes the finished backups into the protected folder, whose files are never replaced. On the
 * centre's PC a task of the system does this, with rights that nobody at the desk has.
 */
export function collectOnce(ctx: Service): void {
  if (!ctx.options.collectInProcess) return
  const { dropDir, vaultDir } = ctx.paths
  const incoming = incomingDir(ctx)
  const atMs = ctx.clock.nowMs()
  const skipped: SkippedBackup[] = []
  let collected = 0

  if (!nameTaken(incoming)) passingOver(() => mkdirSync(incoming))
  const ready = [incoming, dropDir, vaultDir].every(isPlainFolder)
  if (ready) {
    removeFilesEnding(incoming, PART)
    for (const pair of listPairs(dropDir)) {
      passingOver(() => {
        const { file, sha256 } = pair.manifest
        const { acknowledged, copied, reason } = collectPair(ctx, pair, atMs)
        if (reason && skipped.length < SKIPPED_MAX) skipped.push({ file, reason })
        if (!acknowledged) return
        if (copied) collected += 1
        acknowledge(ctx, pair.name, { file, sha256, atMs })
      })
    }
    for (const note of listAsideNotes(dropDir)) passingOver(() => collectNote(ctx, note, atMs))
  }
  writeHeartbeat(ctx, { atMs, collected, skipped })
  if (ready) removeOldBackups(ctx, atMs)
}

/** Removes from the drop folder what the collector says it holds, and nothing else. */
export function cleanDrop(ctx: Service): void {
  const { dropDir } = ctx.paths
  for (const listed of listManifests(dropDir)) {
    if (!isAcknowledged(ctx, listed)) continue
    const { dbFile, manifestFile } = placeOf(dropDir, listed.name)
    removeQuietly(dbFile)
    if (!nameTaken(dbFile)) removeQuietly(manifestFile)
  }
  for (const { name, file, bytes } of listAsideNotes(dropDir)) {
    if (readAcknowledgement(ctx, name)?.sha256 !== sha256(bytes)) continue
    removeQuietly(file)
    backupState(ctx).asidesThisRun.delete(name)
  }
}

/** A power cut between the moves of a backup's two files leaves a database that nobody would list. */
export function clearUnfinishedInDrop({ paths }: Service): void {
  for (const file of filesIn(paths.dropDir)) {
    const name = file.slice(0, -'.db'.length)
    if (!file.endsWith('.db') || !parseBackupName(name)) continue
    const { dbFile, manifestFile } = placeOf(paths.dropDir, name)
    if (!nameTaken(manifestFile)) removeQuietly(dbFile)
  }
}

/** The finished backups that the collector has not taken yet. */
export const waitingPairs = (ctx: Service) =>
  listPairs(ctx.paths.dropDir).filter((pair) => !isAcknowledged(ctx, pair))

export const protectedPairs = (ctx: Service) =>
  listPairs(ctx.paths.vaultDir, backupState(ctx).protectedManifests)

/** With or without a database: a manifest still tells what the centre once held. */
export const protectedManifests = (ctx: Service) =>
  listManifests(ctx.paths.vaultDir, backupState(ctx).protectedManifests).map(
    ({ manifest }) => manifest,
  )

interface CollectOutcome {
  /** The protected folder holds the pair whole. */
  acknowledged: boolean
  copied?: boolean
  reason?: SkipReason
}

function collectPair(ctx: Service, pair: BackupPair, atMs: number): CollectOutcome {
  const { sha256 } = pair.manifest
  const { dbFile, manifestFile } = placeOf(ctx.paths.vaultDir, pair.name)
  if (isAcknowledged(ctx, pair) && isPlainFile(dbFile) && isPlainFile(manifestFile)) {
    return { acknowledged: true }
  }
  const needsCopy = !nameTaken(dbFile)
  const reason = refusal(ctx, pair, atMs, needsCopy)
  if (reason) return { acknowledged: false, reason }

  const held = needsCopy
    ? placeInVault(ctx, dbFile, atMs, (part) => copyHashing(pair.dbFile, part) === sha256)
    : isPlainFile(dbFile) && sha256OfFileSync(dbFile) === sha256
  return { acknowledged: held && protectManifest(ctx, pair, manifestFile, atMs), copied: needsCopy }
}

function refusal(
  ctx: Service,
  { name, dbFile }: BackupPair,
  nowMs: number,
  needsCopy: boolean,
): SkipReason | undefined {
  const parsed = parseBackupName(name)
  if (!parsed || parsed.atMs > nowMs + AHEAD_LIMIT_MS) return 'dated_ahead'
  if (!needsCopy) return undefined

  if (isSparse(dbFile)) return 'sparse'
  const { largestDbBytes, keepFreeBytes, freeBytesOf } = backupState(ctx).collectLimits
  const size = sizeOf(dbFile)
  if (size > largestDbBytes) return 'too_large'
  const free = freeBytesOf(ctx.paths.vaultDir)
  return free !== undefined && free - size < keepFreeBytes ? 'disk_low' : undefined
}

/** A manifest already there counts only when it describes the same database. */
function protectManifest(
  ctx: Service,
  { name, manifest, manifestFile }: BackupPair,
  target: string,
  atMs: number,
): boolean {
  const there = nameTaken(target)
  const bytes = readSmall(there ? target : manifestFile)
  if (!bytes || parseManifest(bytes.toString(), name)?.sha256 !== manifest.sha256) return false
  return there || writeIntoVault(ctx, bytes, target, atMs)
}

function collectNote(ctx: Service, { name, bytes }: ListedNote, atMs: number): void {
  const hash = sha256(bytes)
  const target = asideNoteFile(ctx.paths.vaultDir, name)
  if (!nameTaken(target)) writeIntoVault(ctx, bytes, target, atMs)
  else if (!isPlainFile(target) || sha256OfFileSync(target) !== hash) return
  if (readAcknowledgement(ctx, name)?.sha256 === hash) return
  acknowledge(ctx, name, { file: basename(target), sha256: hash, atMs })
}

const writeIntoVault = (ctx: Service, bytes: Uint8Array, target: string, atMs: number) =>
  placeInVault(ctx, target, atMs, (part) => {
    writeNew(part, () => [bytes])
    return true
  })

/** Only what is whole, compared and on the disk gets a name in the protected folder. */
function placeInVault(
  ctx: Service,
  target: string,
  atMs: number,
  fill: (part: string) => boolean,
): boolean {
  const part = join(incomingDir(ctx), `${basename(target)}${PART}`)
  removeQuietly(part)
  try {
    if (!fill(part)) return false
    utimesSync(part, atMs / 1000, atMs / 1000)
    if (nameTaken(target)) throw new Error('a protected file is never replaced')
    retrying(() => renameSync(part, target))
    return true
  } finally {
    removeQuietly(part)
  }
}

/** The manifests stay: the open database is compared with every backup that ever was. */
function removeOldBackups(ctx: Service, nowMs: number): void {
  const waiting = new Set(listManifests(ctx.paths.dropDir).map(({ name }) => name))
  const backups = protectedPairs(ctx).flatMap(({ name, dbFile }) => {
    const parsed = parseBackupName(name)
    const collected = collectedAtMs(dbFile)
    if (!parsed || collected === undefined) return []
    return [{ name, dbFile, trigger: parsed.trigger, collectedAtMs: collected }]
  })
  const kept = databasesToKeep(backups, nowMs)
  for (const { name, dbFile } of backups) {
    if (kept.has(name) || waiting.has(name)) continue
    removeQuietly(dbFile)
    forgetAcknowledgement(ctx, name)
  }
}

const incomingDir = ({ paths }: Service) => join(paths.root, 'incoming')

/** What one backup or note meets must not keep the others out; the next pass tries it again. */
function passingOver(step: () => void): void {
  try {
    step()
  } catch {
    // The status tells when something waits for too long.
  }
}
