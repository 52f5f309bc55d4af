import { randomBytes } from 'node:crypto'
import { existsSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import type { FolderCheck } from '../../shared/answers/core.ts'

export const checkFolder = (path: string, owner: string | null = null): FolderCheck => ({
  path,
  exists: existsSync(path),
  writable: canWriteIn(path),
  owner,
})

/** Tried with a file of its own: the rights that a system tells are not always those that hold. */
export function canWriteIn(folder: string): boolean {
  const probe = join(folder, `.write-probe-${randomBytes(6).toString('hex')}`)
  try {
    writeFileSync(probe, '', { flag: 'wx' })
  } catch {
    return false
  }
  try {
    rmSync(probe)
  } catch {
    // It could be written, which is all that was asked.
  }
  return true
}
