import { closeSync, fsyncSync, openSync, renameSync, writeSync } from 'node:fs'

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
  retrying(() => renameSync(temporary, path))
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
