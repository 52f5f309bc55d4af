import * as z from 'zod'

import type { ExcusedBackupView } from '../../shared/answers/backup.ts'
import { unlessDamaged } from '../damage.ts'
import { writeWhole } from '../files.ts'
import { parseRecord } from '../parse-record.ts'
import type { Service } from '../service.ts'
import {
  type AsideNote,
  asideNoteFile,
  asideNoteName,
  asideNoteText,
  listAsideNotes,
} from './aside-notes.ts'
import { collectOnce, protectedManifests } from './collect.ts'
import { backupState } from './state.ts'

/** The protected backups that an entry of the open database set aside, how and when. */
export function excusedBackups(ctx: Service): ExcusedBackupView[] {
  const excusedOnes = excused(ctx)
  if (excusedOnes.length === 0) return []
  const there = new Set(protectedManifests(ctx).map(({ file }) => file))
  return excusedOnes
    .filter(({ file }) => there.has(file))
    .sort((a, b) => a.seq - b.seq || (a.file < b.file ? -1 : 1))
}

/**
 * The backups with which the open database is no longer compared. The entry alone doesn't excuse
 * one: its note has to lie in the protected folder, or on its way there from this very process.
 */
export function excused(ctx: Service): ExcusedBackupView[] {
  const entries = unlessDamaged(ctx, () => ctx.db.all<AsideEntry>(ASIDE_ENTRIES), [])
  if (entries.length === 0) return []
  const notes = trustedNotes(ctx)
  const byFile = new Map<string, ExcusedBackupView>()
  for (const entry of entries) {
    const { seq, hash, atMs, kind } = entry
    const note = notes.get(asideNoteName(seq, hash))
    if (note?.seq !== seq || note.hash !== hash) continue
    const named = new Set(note.files)
    const how = kind === 'restore.switched' ? 'restore' : 'set_aside'
    for (const file of setAsideBy(entry)) {
      if (!named.has(file) || byFile.has(file)) continue
      byFile.set(file, { file, seq, how, atMs, noteAtMs: note.noteAtMs })
    }
  }
  return [...byFile.values()]
}

/**
 * Leaves the note of an entry for the collector. A retry may come after the first try failed, so
 * only a note that the protected folder holds is not written again.
 */
export function dropAsideNote(ctx: Service, seq: number, files: readonly string[]): void {
  const entry = ctx.db.get<{ hash: string }>('SELECT hash FROM event WHERE seq = ?', [seq])
  if (!entry || files.length === 0) return
  const name = asideNoteName(seq, entry.hash)
  if (listAsideNotes(ctx.paths.vaultDir).some((note) => note.name === name)) return
  writeWhole(
    asideNoteFile(ctx.paths.dropDir, name),
    asideNoteText({ seq, hash: entry.hash, files: [...files] }),
  )
  backupState(ctx).asidesThisRun.add(name)
  collectOnce(ctx)
}

const ASIDE_ENTRIES = `
  SELECT seq, at_ms AS atMs, kind, hash, detail
  FROM event
  WHERE kind IN ('restore.switched', 'backup.set_aside')
  ORDER BY seq`

interface AsideEntry {
  seq: number
  atMs: number
  kind: 'restore.switched' | 'backup.set_aside'
  hash: string
  detail: string
}

const restoreDetail = z.object({ leftBehind: z.array(z.string()) })
const setAsideDetail = z.object({ file: z.string() })

function setAsideBy({ kind, detail }: AsideEntry): string[] {
  if (kind === 'restore.switched') return parseRecord(detail, restoreDetail)?.leftBehind ?? []
  const file = parseRecord(detail, setAsideDetail)?.file
  return file === undefined ? [] : [file]
}

interface TrustedNote extends AsideNote {
  noteAtMs: number | null
}

/** By name. What lies in the drop folder is trusted only when this very process put it there. */
function trustedNotes(ctx: Service): Map<string, TrustedNote> {
  const notes = new Map<string, TrustedNote>()
  const { asidesThisRun } = backupState(ctx)
  const waiting = asidesThisRun.size > 0 ? listAsideNotes(ctx.paths.dropDir) : []
  for (const { name, note } of waiting) {
    if (asidesThisRun.has(name)) notes.set(name, { ...note, noteAtMs: null })
  }
  for (const { name, note, atMs } of listAsideNotes(ctx.paths.vaultDir)) {
    notes.set(name, { ...note, noteAtMs: atMs })
  }
  return notes
}
