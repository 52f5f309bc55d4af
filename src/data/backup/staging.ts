import { randomBytes } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'

import type { Service } from '../service.ts'
import { removeFolderQuietly } from './plain-files.ts'

/**
 * Where copies are made and looked at. Nothing in here is ever taken for a backup, so what a killed
 * process left is gone with the next copy.
 */
const stagingFolder = ({ paths }: Service) => join(paths.dropDir, '.staging')

/** The name for a new copy. It is new each time, since a file that a virus scanner holds stays. */
export function stagedFile(ctx: Service, purpose: 'snapshot' | 'check'): string {
  clearStaging(ctx)
  mkdirSync(stagingFolder(ctx), { recursive: true })
  return join(stagingFolder(ctx), `${purpose}-${randomBytes(6).toString('hex')}.db`)
}

export function clearStaging(ctx: Service): void {
  removeFolderQuietly(stagingFolder(ctx))
}
