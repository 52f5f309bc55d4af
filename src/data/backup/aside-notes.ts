import { join } from 'node:path'

import * as z from 'zod'

import { parseRecord } from '../parse-record.ts'
import { backupFile, count, sha256Text } from './manifest.ts'
import { collectedAtMs, filesIn, readSmall, recordText } from './plain-files.ts'

/**
 * Says in the protected folder, where nobody at the desk can change it, which backups an entry of
 * the chain set aside.
 */
export interface AsideNote {
  seq: number
  hash: string
  files: string[]
}

export interface ListedNote {
  name: string
  file: string
  /** What was read and parsed, so that its hash speaks of the same bytes. */
  bytes: Buffer
  note: AsideNote
  atMs: number
}

const NOTE_SUFFIX = '.json'
const NOTE_NAME = /^ob-aside-s(\d{6,15})-([0-9a-f]{16})$/
const NAME_HASH_LENGTH = 16
/** A restore names every backup that it leaves behind, and those of years may be many. */
const NOTE_MAX_BYTES = 16 * 1024 * 1024

const noteRule = z.object({
  formatVersion: z.literal(1),
  kind: z.literal('set_aside'),
  seq: count,
  hash: sha256Text,
  files: z.array(backupFile).min(1),
})

export const asideNoteName = (seq: number, hash: string) =>
  `ob-aside-s${String(seq).padStart(6, '0')}-${hash.slice(0, NAME_HASH_LENGTH)}`

export const asideNoteFile = (folder: string, name: string) => join(folder, `${name}${NOTE_SUFFIX}`)

export const asideNoteText = ({ seq, hash, files }: AsideNote) =>
  recordText({ formatVersion: 1, kind: 'set_aside', seq, hash, files })

export function listAsideNotes(folder: string): ListedNote[] {
  return filesIn(folder).flatMap((entry) => {
    const name = entry.slice(0, -NOTE_SUFFIX.length)
    if (!entry.endsWith(NOTE_SUFFIX) || !NOTE_NAME.test(name)) return []
    const file = asideNoteFile(folder, name)
    const bytes = readSmall(file, NOTE_MAX_BYTES)
    const note = bytes && parseAsideNote(bytes.toString(), name)
    const atMs = collectedAtMs(file)
    return note && atMs !== undefined ? [{ name, file, bytes, note, atMs }] : []
  })
}

function parseAsideNote(text: string, name: string): AsideNote | undefined {
  const [, seq, hash] = NOTE_NAME.exec(name) ?? []
  const note = parseRecord(text, noteRule)
  return note && note.seq === Number(seq) && note.hash.startsWith(hash!) ? note : undefined
}
