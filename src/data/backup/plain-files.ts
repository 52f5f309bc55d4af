import { createHash } from 'node:crypto'
import {
  closeSync,
  constants,
  createReadStream,
  createWriteStream,
  type Dirent,
  fstatSync,
  fsyncSync,
  lstatSync,
  openSync,
  readdirSync,
  readSync,
  rmSync,
  type Stats,
  unlinkSync,
  writeSync,
} from 'node:fs'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'

import type * as z from 'zod'

import { retrying } from '../files.ts'
import { parseRecord } from '../parse-record.ts'

/** What a file is called until it is whole. */
export const PART = '.part'
const READ_BYTES = 1_048_576
const SMALL_FILE_BYTES = 65_536
const SPARSE_MARGIN_BYTES = 1_048_576
const BLOCK_BYTES = 512

/** What bears this name itself: a link is a link, wherever it points. */
function examine(path: string): Stats | undefined {
  try {
    return lstatSync(path, { throwIfNoEntry: false })
  } catch {
    return undefined
  }
}

export const isPlainFile = (path: string) => examine(path)?.isFile() ?? false
export const isPlainFolder = (path: string) => examine(path)?.isDirectory() ?? false
export const nameTaken = (path: string) => examine(path) !== undefined

export function sizeOf(path: string): number {
  return lstatSync(path).size
}

/** When a file came into its folder: its time in whole milliseconds. */
export function collectedAtMs(file: string): number | undefined {
  const found = examine(file)
  return found?.isFile() ? Math.floor(found.mtimeMs) : undefined
}

/** Takes clearly less room than its size: a copy of it would need more than the free room tells. */
export const isSparse = ({ size, blocks }: Stats) =>
  size - blocks * BLOCK_BYTES >= SPARSE_MARGIN_BYTES

/** The names in a folder, in order; none when it can't be read. */
export const namesIn = (folder: string) => entriesOf(folder, () => true)
export const filesIn = (folder: string) => entriesOf(folder, (entry) => entry.isFile())
export const foldersIn = (folder: string) => entriesOf(folder, (entry) => entry.isDirectory())

function entriesOf(folder: string, wanted: (entry: Dirent) => boolean): string[] {
  if (!isPlainFolder(folder)) return []
  try {
    const entries = readdirSync(folder, { withFileTypes: true })
    return entries
      .filter(wanted)
      .map(({ name }) => name)
      .sort()
  } catch {
    return []
  }
}

/** The bytes of a small regular file; a larger one is not what it is taken for. */
export function readSmall(file: string, maxBytes = SMALL_FILE_BYTES): Buffer | undefined {
  try {
    const pieces: Buffer[] = []
    let size = 0
    for (const piece of piecesOf(file)) {
      size += piece.length
      if (size > maxBytes) return undefined
      pieces.push(Buffer.from(piece))
    }
    return Buffer.concat(pieces)
  } catch {
    return undefined
  }
}

/** What a small file says, when it is JSON and follows the rule. */
export function readRecord<Rule extends z.ZodType>(
  file: string,
  rule: Rule,
): z.output<Rule> | undefined {
  const bytes = readSmall(file)
  return bytes && parseRecord(bytes.toString(), rule)
}

export const recordText = (record: object) => `${JSON.stringify(record)}\n`

/**
 * Opens a regular file for reading, never what a link leads to. Whoever can write its folder may
 * swap it between the look and the opening, so what was opened has to be what was looked at.
 */
export function openPlain(file: string): number {
  const named = lstatSync(file, { bigint: true })
  if (!named.isFile()) throw new Error('not a regular file')
  // A named pipe would wait for a writer. Windows has neither flag.
  const { O_RDONLY, O_NOFOLLOW, O_NONBLOCK } = constants
  const handle = openSync(file, O_RDONLY | (O_NOFOLLOW ?? 0) | (O_NONBLOCK ?? 0))
  const opened = fstatSync(handle, { bigint: true })
  if (opened.isFile() && opened.dev === named.dev && opened.ino === named.ino) return handle
  closeSync(handle)
  throw new Error('not a regular file')
}

export function* piecesOf(file: string): Generator<Buffer> {
  const source = openPlain(file)
  try {
    yield* piecesUpTo(source, fstatSync(source).size)
  } finally {
    closeSync(source)
  }
}

/** The pieces share their memory: each is gone with the next one. */
export function* piecesUpTo(source: number, size: number): Generator<Buffer> {
  const piece = Buffer.allocUnsafe(Math.min(READ_BYTES, size))
  for (let left = size; left > 0;) {
    const read = readSync(source, piece, { length: Math.min(piece.length, left) })
    if (read === 0) return
    left -= read
    yield piece.subarray(0, read)
  }
}

export function sha256OfFileSync(file: string): string {
  const hash = createHash('sha256')
  for (const piece of piecesOf(file)) hash.update(piece)
  return hash.digest('hex')
}

/** For files on slow drives: the data process answers the status meanwhile. */
export async function sha256OfFile(file: string): Promise<string> {
  const hash = createHash('sha256')
  for await (const piece of createReadStream(file, { highWaterMark: READ_BYTES })) {
    hash.update(piece as Buffer)
  }
  return hash.digest('hex')
}

/** The hash is that of the bytes that landed in the copy, whatever happens to the source. */
export function copyHashing(pieces: Iterable<Uint8Array>, target: string): string {
  const hash = createHash('sha256')
  writeNew(target, function* () {
    for (const piece of pieces) {
      hash.update(piece)
      yield piece
    }
  })
  return hash.digest('hex')
}

/** Copies to a new file that is on the disk in the end, without holding up the data process. */
export async function copyFlushed(source: string, target: string): Promise<void> {
  // The bytes alone: the system's own copying would make a read-only copy of a read-only file.
  await pipeline(
    createReadStream(source, { highWaterMark: READ_BYTES }),
    createWriteStream(target, { flags: 'wx', flush: true }),
  )
}

/** Writes a file that must not be there yet. In the end the disk has it whole, or nothing of it. */
export function writeNew(target: string, pieces: () => Iterable<Uint8Array>): void {
  const file = openSync(target, 'wx')
  let whole = false
  try {
    for (const piece of pieces()) {
      for (let written = 0; written < piece.length;) {
        written += writeSync(file, piece, written)
      }
    }
    fsyncSync(file)
    whole = true
  } finally {
    closeSync(file)
    if (!whole) removeQuietly(target)
  }
}

/** Waits until the disk has what another library wrote. */
export function flush(path: string): void {
  // Windows flushes only what is open for writing.
  const file = openSync(path, 'r+')
  try {
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}

/** Removes a file or a link, never a folder. What can't be removed stays. */
export function removeQuietly(file: string): void {
  try {
    retrying(() => unlinkSync(file))
  } catch {
    // The next clearing finds it again.
  }
}

export function removeFilesEnding(folder: string, ending: string): void {
  for (const name of filesIn(folder)) {
    if (name.endsWith(ending)) removeQuietly(join(folder, name))
  }
}

/** Only for folders that the backups made themselves. */
export function removeFolderQuietly(folder: string): void {
  try {
    retrying(() => rmSync(folder, { recursive: true, force: true }))
  } catch {
    // The next clearing finds it again.
  }
}
