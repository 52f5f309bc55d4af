import { join } from 'node:path'

import { writeWhole } from '../files.ts'
import type { Service } from '../service.ts'
import { listDatabaseFolders, PREVIEW_MARKER, readPointer } from '../store.ts'
import {
  isPlainFile,
  namesIn,
  recordText,
  removeFolderQuietly,
  removeQuietly,
} from './plain-files.ts'
import { backupState } from './state.ts'

/** While a database folder holds this, no start takes it for the centre's database. */
const markerOf = ({ paths }: Service, folder: string) => join(paths.dataDir, folder, PREVIEW_MARKER)

export const isPrepared = (ctx: Service, folder: string) => isPlainFile(markerOf(ctx, folder))

export function markPrepared(ctx: Service, folder: string): void {
  writeWhole(markerOf(ctx, folder), recordText({ atMs: ctx.clock.nowMs() }))
}

export function unmark(ctx: Service, folder: string): void {
  removeQuietly(markerOf(ctx, folder))
}

/** The marker goes last: without it, what is left would pass for a database of the centre. */
export function removePrepared(ctx: Service, folder: string): void {
  const place = join(ctx.paths.dataDir, folder)
  const names = () => namesIn(place).filter((name) => name !== PREVIEW_MARKER)
  for (const name of names()) removeFolderQuietly(join(place, name))
  if (names().length === 0) removeFolderQuietly(place)
}

export function discardPrepared(ctx: Service): void {
  const state = backupState(ctx)
  const { prepared } = state
  state.prepared = undefined
  if (prepared && prepared.folder !== ctx.database.folder) removePrepared(ctx, prepared.folder)
}

/**
 * Removes what was prepared and never switched to, each time a database was opened. During a switch
 * the open database is the prepared one, and the pointer still names the one before it.
 */
export function clearAbandonedPreviews(ctx: Service): void {
  backupState(ctx).prepared = undefined
  const current = ctx.database.folder
  for (const folder of listDatabaseFolders(ctx.paths)) {
    if (!isPrepared(ctx, folder)) continue
    if (folder > current) removePrepared(ctx, folder)
    if (folder === current && readPointer(ctx.paths) === current) unmark(ctx, folder)
  }
}
