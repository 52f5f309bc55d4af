import { randomUUID } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'

import * as z from 'zod'

import type { DriveStatus } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { flushFolder, makeFolder, putInPlace, writeWhole } from '../files.ts'
import type { Service } from '../service.ts'
import { logBackup } from './log.ts'
import { newestFirst } from './manifest.ts'
import { type BackupPair, listPairs, placeOf } from './pairs.ts'
import {
  copyFlushed,
  isPlainFile,
  isPlainFolder,
  PART,
  readRecord,
  recordText,
  removeFilesEnding,
  removeQuietly,
  sha256OfFile,
} from './plain-files.ts'
import { backupState } from './state.ts'

const SETTING = 'backup.usbDrives'
/** At a drive's root. It tells the drive whatever letter or folder it is mounted under. */
const MARKER_FILE = 'orbelane-drive.json'
const BACKUP_FOLDER = 'Orbelane-backups'
const KEPT_ON_A_DRIVE = 30
/** A root that answers slowly holds everything up, so the status makes do with a recent look. */
const LOOK_AGAIN_AFTER_MS = 60_000

interface StoredDrive {
  driveId: string
  label: string
  registeredAtMs: number
  lastCopyAtMs: number | null
  lastRoot: string
  /** Null where the system gives none. */
  volumeSerial: string | null
}

const markerRule = z.object({
  driveId: z.string().min(1).max(64),
  label: z.string().catch(''),
  createdAtMs: z.number().catch(0),
})

/** Registered again, a drive is renamed and keeps its history, also the one it has from another PC. */
export function registerDrive(
  { root, label }: Input<'backup.registerUsbDrive'>,
  ctx: Service,
): DriveStatus {
  if (!isPlainFolder(root)) throw new AppFailure('not_found')
  const state = backupState(ctx)
  const drives = storedDrives(ctx)
  const nowMs = ctx.clock.nowMs()
  const volumeSerial = state.volumeSerialOf(root)
  const found = readMarker(root)
  const known = drives.find(({ driveId }) => driveId === found?.driveId)
  const marker = found && !isCopied(known, volumeSerial) ? found : undefined
  const driveId = marker?.driveId ?? randomUUID()
  try {
    const createdAtMs = marker?.createdAtMs ?? nowMs
    writeWhole(join(root, MARKER_FILE), recordText({ driveId, label, createdAtMs }))
    makeFolder(join(root, BACKUP_FOLDER))
  } catch (failure) {
    throw new AppFailure('backup_failed', undefined, { cause: failure })
  }
  const earlier = marker && known
  const drive: StoredDrive = {
    driveId,
    label,
    registeredAtMs: earlier?.registeredAtMs ?? nowMs,
    lastCopyAtMs: earlier?.lastCopyAtMs ?? null,
    lastRoot: root,
    volumeSerial,
  }
  ctx.setSetting(
    SETTING,
    earlier ? drives.map((one) => (one === earlier ? drive : one)) : [...drives, drive],
  )
  state.plugged = undefined
  return { driveId, label, present: true, lastCopyAtMs: drive.lastCopyAtMs }
}

/** Nothing on the drive is touched: a restore can still read it. */
export function forgetDrive({ driveId }: Input<'backup.forgetUsbDrive'>, ctx: Service): {} {
  const drives = storedDrives(ctx)
  const others = drives.filter((drive) => drive.driveId !== driveId)
  if (others.length === drives.length) throw new AppFailure('not_found')
  ctx.setSetting(SETTING, others)
  backupState(ctx).plugged = undefined
  return {}
}

export function driveStatuses(ctx: Service): DriveStatus[] {
  const plugged = pluggedIn(ctx)
  return storedDrives(ctx).map(({ driveId, label, lastCopyAtMs }) => ({
    driveId,
    label,
    present: plugged.has(driveId),
    lastCopyAtMs,
  }))
}

/** When each drive had its last copy: one that never had any counts from its registration. */
export const driveFreshness = (ctx: Service): number[] =>
  storedDrives(ctx).map(({ lastCopyAtMs, registeredAtMs }) => lastCopyAtMs ?? registeredAtMs)

/** On every drive at hand, registered or not: a new PC has registered none. */
export const backupFoldersOnDrives = (ctx: Service): string[] =>
  placesToLook(ctx)
    .map((root) => join(root, BACKUP_FOLDER))
    .filter(isPlainFolder)

/** Gives the labels of the drives that now hold the backup. One that fails is left out. */
export async function copyToDrives(ctx: Service, pair: BackupPair): Promise<string[]> {
  const labels: string[] = []
  const plugged = pluggedIn(ctx, { fresh: true })
  for (const { driveId, label } of storedDrives(ctx)) {
    const root = plugged.get(driveId)
    if (root === undefined) continue
    const folder = join(root, BACKUP_FOLDER)
    try {
      await copyPair(pair, folder)
    } catch (failure) {
      logBackup('no copy on a USB drive', failure)
      continue
    }
    keepNewest(folder, pair)
    const { dbFile, manifestFile } = placeOf(folder, pair.name)
    // Without its marker it is not the drive, but the folder in which the drive was mounted.
    if (![dbFile, manifestFile, join(root, MARKER_FILE)].every(isPlainFile)) {
      logBackup('the copy on a USB drive disappeared after it was written')
      continue
    }
    noteCopy(ctx, driveId, root)
    labels.push(label)
  }
  return labels
}

/** The manifest comes last, so a drive pulled out half-way never shows half a backup. */
async function copyPair({ name, manifest, ...source }: BackupPair, folder: string): Promise<void> {
  const { dbFile, manifestFile } = placeOf(folder, name)
  // Never with its parents: a drive that was just pulled out would come to lie on the PC's own disk.
  if (!isPlainFolder(folder)) {
    mkdirSync(folder)
    flushFolder(dirname(folder))
  }
  removeFilesEnding(folder, PART)
  let placed = false
  try {
    await copyFlushed(source.dbFile, `${dbFile}${PART}`)
    if ((await sha256OfFile(`${dbFile}${PART}`)) !== manifest.sha256) {
      throw new Error('the copy on the drive differs from the backup')
    }
    putInPlace(`${dbFile}${PART}`, dbFile)
    placed = true
    await copyFlushed(source.manifestFile, `${manifestFile}${PART}`)
    putInPlace(`${manifestFile}${PART}`, manifestFile)
  } catch (failure) {
    removeFilesEnding(folder, PART)
    if (placed) removeQuietly(dbFile)
    throw failure
  }
}

/** A backup dated later than the new one neither counts nor goes, whatever clock dated it. */
function keepNewest(folder: string, just: BackupPair): void {
  const older = listPairs(folder)
    .filter(({ manifest }) => newestFirst(just.manifest, manifest) < 0)
    .sort((a, b) => newestFirst(a.manifest, b.manifest))
  for (const { dbFile, manifestFile } of older.slice(KEPT_ON_A_DRIVE - 1)) {
    removeQuietly(dbFile)
    removeQuietly(manifestFile)
  }
}

function noteCopy(ctx: Service, driveId: string, root: string): void {
  const volumeSerial = backupState(ctx).volumeSerialOf(root)
  const drives = storedDrives(ctx).map((drive) =>
    drive.driveId === driveId
      ? {
          ...drive,
          lastCopyAtMs: ctx.clock.nowMs(),
          lastRoot: root,
          volumeSerial: drive.volumeSerial ?? volumeSerial,
        }
      : drive,
  )
  ctx.setSetting(SETTING, drives)
}

/** Where each drive's marker lies now, by the drive's id. */
function pluggedIn(ctx: Service, { fresh = false } = {}): ReadonlyMap<string, string> {
  const state = backupState(ctx)
  const { driveRoots, plugged } = state
  const nowMs = performance.now()
  if (!fresh && plugged?.driveRoots === driveRoots && nowMs - plugged.atMs < LOOK_AGAIN_AFTER_MS) {
    return plugged.rootOf
  }
  const drives = storedDrives(ctx)
  const rootOf = new Map<string, string>()
  for (const root of placesToLook(ctx)) {
    const driveId = readMarker(root)?.driveId
    if (driveId === undefined || rootOf.has(driveId)) continue
    const drive = drives.find((one) => one.driveId === driveId)
    if (drive?.volumeSerial && state.volumeSerialOf(root) !== drive.volumeSerial) continue
    rootOf.set(driveId, root)
  }
  state.plugged = { atMs: nowMs, driveRoots, rootOf }
  return rootOf
}

/** The marker of a registered drive on a volume that is known to be another one. */
const isCopied = (known: StoredDrive | undefined, volumeSerial: string | null) =>
  Boolean(known?.volumeSerial && volumeSerial && known.volumeSerial !== volumeSerial)

function placesToLook(ctx: Service): string[] {
  const shown = backupState(ctx).driveRoots()
  const last = storedDrives(ctx).map(({ lastRoot }) => lastRoot)
  return [...new Set([...shown.map(({ root }) => root), ...last])]
}

const readMarker = (root: string) => readRecord(join(root, MARKER_FILE), markerRule)

function storedDrives(ctx: Service): StoredDrive[] {
  const stored = ctx.getSetting<unknown>(SETTING, [])
  return Array.isArray(stored) ? (stored as StoredDrive[]) : []
}
