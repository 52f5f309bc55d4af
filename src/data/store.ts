import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

import { AppFailure } from '../shared/errors.ts'
import type { Paths } from '../shared/messages.ts'
import { makeFolder, writeWhole } from './files.ts'

/** Names the folder of the current database, so that a restore switches by rewriting it alone. */
const POINTER = 'current.json'
/** Marks a folder that a restore prepared and nobody has switched to. */
export const PREVIEW_MARKER = 'restore-preview.json'
/** Marks a folder in whose database the full check found damage: the quick one may not see it. */
const DAMAGE_MARKER = 'damage-found'
const DATABASE = 'centre.db'

/** The installer makes the folders with their rights; in development the program makes them. */
export function ensureFolders(paths: Paths, create: boolean): void {
  if (create) {
    const { root, dataDir, dropDir, vaultDir, statusDir, licenceDir } = paths
    for (const folder of [root, dataDir, dropDir, vaultDir, statusDir, licenceDir]) {
      makeFolder(folder)
    }
    return
  }
  for (const folder of [paths.root, paths.dataDir, paths.dropDir]) {
    if (!existsSync(folder)) throw new AppFailure('data_folder_missing', { folder })
  }
}

/** The folder of the current database; when the pointer is lost, the newest one takes its place. */
export function currentDatabaseFolder(paths: Paths): string {
  const named = readPointer(paths)
  if (named && existsSync(join(paths.dataDir, named))) return named

  const candidates = listDatabaseFolders(paths).filter(
    (folder) => !existsSync(join(paths.dataDir, folder, PREVIEW_MARKER)),
  )
  const chosen =
    candidates.findLast((folder) => existsSync(databaseFile(paths, folder))) ??
    candidates.at(-1) ??
    nextDatabaseFolder(paths)
  makeFolder(join(paths.dataDir, chosen))
  writePointer(paths, chosen)
  return chosen
}

export function readPointer(paths: Paths): string | undefined {
  try {
    const pointer: unknown = JSON.parse(readFileSync(join(paths.dataDir, POINTER), 'utf8'))
    const folder = (pointer as { folder?: unknown } | null)?.folder
    return typeof folder === 'string' && isDatabaseFolderName(folder) ? folder : undefined
  } catch {
    return undefined
  }
}

export function writePointer(paths: Paths, folder: string): void {
  const pointer = join(paths.dataDir, POINTER)
  writeWhole(pointer, `${JSON.stringify({ folder: checkedName(folder) })}\n`, `${pointer}.tmp`)
}

export const databaseFile = (paths: Paths, folder: string) =>
  join(paths.dataDir, checkedName(folder), DATABASE)

export const damageMarker = (paths: Paths, folder: string) =>
  join(paths.dataDir, checkedName(folder), DAMAGE_MARKER)

export function listDatabaseFolders(paths: Paths): string[] {
  if (!existsSync(paths.dataDir)) return []
  return readdirSync(paths.dataDir, { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && isDatabaseFolderName(entry.name))
    .map(({ name }) => name)
    .sort()
}

export function nextDatabaseFolder(paths: Paths): string {
  const last = Number(listDatabaseFolders(paths).at(-1)?.slice('db-'.length) ?? 0)
  return `db-${String(last + 1).padStart(6, '0')}`
}

const isDatabaseFolderName = (name: string) => /^db-\d{6}$/.test(name)

function checkedName(folder: string): string {
  if (!isDatabaseFolderName(folder)) throw new Error(`Not a database folder name: ${folder}`)
  return folder
}
