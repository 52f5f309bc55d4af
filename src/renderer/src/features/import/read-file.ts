import { IMPORT_TEXT_MAX } from '../../../../shared/types/limits.ts'
import { call } from '../../lib/call.ts'
import { EMPTY_MAPPING } from './columns.ts'

/** A unit of text takes three bytes at most, so a longer file is too long whatever it holds. */
const BYTES_MAX = 3 * IMPORT_TEXT_MAX
export const MILLIONS_MAX = Math.floor(IMPORT_TEXT_MAX / 1_000_000)

export interface ReadFile {
  name: string
  text: string
  /** The titles of the file's first line. */
  columns: string[]
}

export type FileProblem = 'tooLarge' | 'unreadable' | 'empty' | 'notUtf8' | 'noColumns'

export async function readFile(file: File): Promise<ReadFile | FileProblem> {
  if (file.size > BYTES_MAX) return 'tooLarge'
  const text = await textOf(file)
  if (text === null) return 'unreadable'
  const problem = textProblem(text)
  if (problem) return problem
  const { columns } = await call('import.preview', {
    text,
    mapping: EMPTY_MAPPING,
    offers: {},
    groups: {},
    priceReasonId: null,
  })
  return columns.length > 0 ? { name: file.name, text, columns } : 'noColumns'
}

/** Always as UTF-8: a file's own text() would follow the mark of another encoding. */
async function textOf(file: File): Promise<string | null> {
  try {
    return new TextDecoder().decode(await file.arrayBuffer())
  } catch {
    return null
  }
}

function textProblem(text: string): FileProblem | null {
  if (text.length > IMPORT_TEXT_MAX) return 'tooLarge'
  if (text.trim() === '') return 'empty'
  // What the decoder makes of bytes that are not UTF-8.
  return text.includes('\ufffd') ? 'notUtf8' : null
}
