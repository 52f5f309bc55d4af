import { closeSync, fstatSync, mkdirSync, type Stats, utimesSync } from 'node:fs'
import { basename, join } from 'node:path'

import type { SkippedBackup, SkipReason } from '../../shared/answers/backup.ts'
import type { Paths } from '../../shared/messages.ts'
import { putInPlace } from '../files.ts'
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
import type { CollectLimits } from './limits.ts'
import { parseBackupName, parseManifest } from './manifest.ts'
import { type BackupPair, listManifests, listPairs, type ManifestMemory, placeOf } from './pairs.ts'
import {
  collectedAtMs,
  copyHashing,
  filesIn,
  isPlainFile,
  isPlainFolder,
  isSparse,
  nameTaken,
  openPlain,
  PART,
  piecesUpTo,
  readSmall,
  removeFilesEnding,
  removeQuietly,
  sha256OfFileSync,
  writeNew,
} from './plain-files.ts'
import { backupState } from './state.ts'

/** A backup dated later than this after the clock was named by a wrong one. */
const AHEAD_LIMIT_MS = 86_400_000

/** All that a pass needs: no database. */
interface Pass {
  paths: Paths
  atMs: number
  collectLimits: CollectLimits
  protectedManifests?: ManifestMemory
}

/** On the centre's PC a task of the system makes the pass, with rights that nobody at the desk has. */
export function collectOnce(ctx: Service): void {
  if (!ctx.options.collectInProcess) return
  const { collectLimits, protectedManifests } = backupState(ctx)
  collect({ paths: ctx.paths, atMs: ctx.clock.nowMs(), collectLimits, protectedManifests })
}

/** Takes the finished backups into the protected folder, whose files are never replaced. */
export function collect(pass: Pass): void {
  const { paths, atMs } = pass
  const { dropDir, vaultDir } = paths
  const incoming = incomingDir(pass)
  const skipped: SkippedBackup[] = []
  let collected = 0

  if (!nameTaken(incoming)) passingOver(() => mkdirSync(incoming))
  const ready = [incoming, dropDir, vaultDir].every(isPlainFolder)
  if (ready) {
    removeFilesEnding(incoming, PART)
    for (const pair of listPairs(dropDir)) {
      passingOver(() => {
        const { file, sha256 } = pair.manifest
        const { acknowledged, copied, reason } = collectPair(pass, pair)
        if (reason && skipped.length < SKIPPED_MAX) skipped.push({ file, reason })
        if (!acknowledged) return
        if (copied) collected += 1
        acknowledge(pass, pair.name, { file, sha256, atMs })
      })
    }
    for (const note of listAsideNotes(dropDir)) passingOver(() => collectNote(pass, note))
  }
  writeHeartbeat(pass, { atMs, collected, skipped })
  if (ready) removeOldBackups(pass)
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

function collectPair(pass: Pass, pair: BackupPair): CollectOutcome {
  const { dbFile, manifestFile } = placeOf(pass.paths.vaultDir, pair.name)
  if (isAcknowledged(pass, pair) && isPlainFile(dbFile) && isPlainFile(manifestFile)) {
    return { acknowledged: true }
  }
  const parsed = parseBackupName(pair.name)
  if (!parsed || parsed.atMs > pass.atMs + AHEAD_LIMIT_MS) {
    return { acknowledged: false, reason: 'dated_ahead' }
  }

  const database = nameTaken(dbFile)
    ? { acknowledged: isPlainFile(dbFile) && sha256OfFileSync(dbFile) === pair.manifest.sha256 }
    : copyDatabase(pass, pair, dbFile)
  if (!database.acknowledged) return database
  return { ...database, acknowledged: protectManifest(pass, pair, manifestFile) }
}

/** The desk can change what bears the name at any moment: what is judged is what is copied. */
function copyDatabase(pass: Pass, pair: BackupPair, target: string): CollectOutcome {
  const source = openPlain(pair.dbFile)
  try {
    const opened = fstatSync(source)
    const reason = refusal(pass, opened)
    if (reason) return { acknowledged: false, reason }
    const copied = placeInVault(
      pass,
      target,
      (part) => copyHashing(piecesUpTo(source, opened.size), part) === pair.manifest.sha256,
    )
    return { acknowledged: copied, copied }
  } finally {
    closeSync(source)
  }
}

function refusal({ paths, collectLimits }: Pass, database: Stats): SkipReason | undefined {
  const { largestDbBytes, keepFreeBytes, freeBytesOf } = collectLimits
  if (isSparse(database)) return 'sparse'
  if (database.size > largestDbBytes) return 'too_large'
  const free = freeBytesOf(paths.vaultDir)
  return free !== undefined && free - database.size < keepFreeBytes ? 'disk_low' : undefined
}

/** A manifest already there counts only when it describes the same database. */
function protectManifest(
  pass: Pass,
  { name, manifest, manifestFile }: BackupPair,
  target: string,
): boolean {
  const there = nameTaken(target)
  const bytes = readSmall(there ? target : manifestFile)
  if (!bytes || parseManifest(bytes.toString(), name)?.sha256 !== manifest.sha256) return false
  return there || writeIntoVault(pass, bytes, target)
}

function collectNote(pass: Pass, { name, bytes }: ListedNote): void {
  const hash = sha256(bytes)
  const target = asideNoteFile(pass.paths.vaultDir, name)
  if (!nameTaken(target)) writeIntoVault(pass, bytes, target)
  else if (!isPlainFile(target) || sha256OfFileSync(target) !== hash) return
  if (readAcknowledgement(pass, name)?.sha256 === hash) return
  acknowledge(pass, name, { file: basename(target), sha256: hash, atMs: pass.atMs })
}

const writeIntoVault = (pass: Pass, bytes: Uint8Array, target: string) =>
  placeInVault(pass, target, (part) => {
    writeNew(part, () => [bytes])
    return true
  })

/** Only what is whole, compared and on the disk gets a name in the protected folder. */
function placeInVault(pass: Pass, target: string, fill: (part: string) => boolean): boolean {
  const part = join(incomingDir(pass), `${basename(target)}${PART}`)
  removeQuietly(part)
  try {
    if (!fill(part)) return false
    utimesSync(part, pass.atMs / 1000, pass.atMs / 1000)
    if (nameTaken(target)) throw new Error('a protected file is never replaced')
    putInPlace(part, target)
    return true
  } finally {
    removeQuietly(part)
  }
}

/** The manifests stay: the open database is compared with every backup that ever was. */
function removeOldBackups(pass: Pass): void {
  const waiting = new Set(listManifests(pass.paths.dropDir).map(({ name }) => name))
  const backups = listPairs(pass.paths.vaultDir, pass.protectedManifests).flatMap(
    ({ name, dbFile }) => {
      const parsed = parseBackupName(name)
      const collected = collectedAtMs(dbFile)
      if (!parsed || collected === undefined) return []
      return [{ name, dbFile, trigger: parsed.trigger, collectedAtMs: collected }]
    },
  )
  const kept = databasesToKeep(backups, pass.atMs)
  for (const { name, dbFile } of backups) {
    if (kept.has(name) || waiting.has(name)) continue
    removeQuietly(dbFile)
    forgetAcknowledgement(pass, name)
  }
}

const incomingDir = ({ paths }: Pass) => join(paths.root, 'incoming')

/** What one backup or note meets must not keep the others out; the next pass tries it again. */
function passingOver(step: () => void): void {
  try {
    step()
  } catch {
    // The status tells when something waits for too long.
  }
}
