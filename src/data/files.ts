import { closeSync, fsyncSync, mkdirSync, openSync, renameSync, statSync, writeSync } from 'node:fs'
import { dirname } from 'node:path'

/** Writes a file that is there whole or not at all, also after a power cut. */
export function writeWhole(path: string, content: string | Uint8Array, temporary = `${path}.part`) {
  const file = openSync(temporary, 'w')
  try {
    const bytes = Buffer.from(content)
    for (let written = 0; written < bytes.length;) {
      written += writeSync(file, bytes, written)
    }
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
  putInPlace(temporary, path)
}

/** Gives a finished file its name. Once it has it, nothing fails any more. */
export function putInPlace(finished: string, path: string): void {
  retrying(() => renameSync(finished, path))
  flushFolder(dirname(path))
}

/** Makes a folder, and those above it that are missing, so that a power cut leaves them all. */
export function makeFolder(folder: string): void {
  if (statSync(folder, { throwIfNoEntry: false })?.isDirectory()) return
  const above = dirname(folder)
  if (above !== folder) makeFolder(above)
  mkdirSync(folder)
  flushFolder(above)
}

/** A name belongs to its folder: until that is flushed, a power cut can take the name back. */
export function flushFolder(folder: string): void {
  try {
    const opened = openSync(folder, 'r')
    try {
      fsyncSync(opened)
    } finally {
      closeSync(opened)
    }
  } catch {
    // Windows flushes no folder, nor does every drive. The name is given all the same.
  }
}

const HELD_BY_ANOTHER = new Set(['EPERM', 'EACCES', 'EBUSY'])
const PATIENCE_MS = 1000
const PAUSE_MS = 25

/** On Windows a virus scanner holds a new file for a moment, and a move or a removal fails. */
export function retrying<T>(step: () => T): T {
  const giveUpAt = performance.now() + PATIENCE_MS
  for (;;) {
    try {
      return step()
    } catch (failure) {
      const { code } = failure as NodeJS.ErrnoException
      if (!code || !HELD_BY_ANOTHER.has(code) || performance.now() > giveUpAt) throw failure
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, PAUSE_MS)
    }
  }
}
