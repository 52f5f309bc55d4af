import { readFileSync } from 'node:fs'
import { join } from 'node:path'

import type { Paths } from '../shared/messages.ts'
import type { DesktopShell } from '../shell/shell.ts'

/** Written by the installer, which also makes the folders and their rights. */
const DATA_ROOT_FILE = 'data-root.txt'
const FALLBACK_DATA_ROOT = 'C:\\ProgramData\\Orbelane'
const DATA_FOLDER_NAME = 'Orbelane'

export interface DataPlace {
  paths: Paths
  createFolders: boolean
  collectInProcess: boolean
}

/** Where the centre's data lives, and who makes its folders and protects its backups. */
export function resolvePaths(
  { installed, places }: Pick<DesktopShell, 'installed' | 'places'>,
  env = process.env,
  platform: NodeJS.Platform = process.platform,
): DataPlace {
  if (installed && platform === 'win32') {
    const root = packagedDataRoot(places.resources, (path) => readFileSync(path, 'utf8'))
    return { paths: pathsUnder(root), createFolders: false, collectInProcess: false }
  }
  const chosen = installed ? undefined : env.ORBELANE_HOME
  const root = chosen || join(places.accountData, `${DATA_FOLDER_NAME}-dev`)
  return { paths: pathsUnder(root), createFolders: true, collectInProcess: true }
}

/** What a damaged or forged file says is not followed: the data stays where it always was. */
export function packagedDataRoot(resources: string, readText: (path: string) => string): string {
  try {
    const text = readText(`${resources}\\${DATA_ROOT_FILE}`)
    const root = text.replace(/\r?\n$/, '').replace(/\\+$/, '')
    return isPlainLocalFolder(root) ? root : FALLBACK_DATA_ROOT
  } catch {
    return FALLBACK_DATA_ROOT
  }
}

/** A folder of a local drive, without network paths, variables or ways up. */
function isPlainLocalFolder(path: string): boolean {
  const folder = '[^<>:"/\\\\|?*%\\u0000-\\u001f]+'
  return (
    path.length <= 200 &&
    new RegExp(`^[A-Za-z]:(\\\\${folder})+$`).test(path) &&
    !path.split('\\').some((name) => name === '.' || name === '..')
  )
}

export const pathsUnder = (root: string): Paths => ({
  root,
  dataDir: join(root, 'data'),
  dropDir: join(root, 'drop'),
  vaultDir: join(root, 'vault'),
  statusDir: join(root, 'status'),
  licenceDir: join(root, 'licence'),
})
