import type { CalendarMonths, MonthsMode } from '../../../../shared/answers/billing.ts'
import type { ImportPreview, ImportRow } from '../../../../shared/answers/import.ts'
import { csvOfLines } from '../../../../shared/csv.ts'

export type RowState = 'review' | 'keptOut' | 'skipped' | 'ready'

/** What becomes of a row. A family is imported whole or not at all. */
export function stateOf({ problems, notices }: ImportRow): RowState {
  if (problems.length > 0) return 'review'
  if (notices.includes('family_kept_out')) return 'keptOut'
  return notices.includes('already_enrolled') ? 'skipped' : 'ready'
}

export const isKeptOut = (row: ImportRow) => ['review', 'keptOut'].includes(stateOf(row))

const RANKS: Record<RowState, number> = { review: 0, keptOut: 1, skipped: 2, ready: 2 }

/** The rows to correct first, then those that wait for them. */
export const inOrder = (rows: readonly ImportRow[]) =>
  rows.toSorted((a, b) => RANKS[stateOf(a)] - RANKS[stateOf(b)] || a.line - b.line)

/** The rows that an import leaves out, as a file to correct and import; null when there is none. */
export function rowsToFixOf(text: string, { rows }: Pick<ImportPreview, 'rows'>): string | null {
  const lines = rows.filter(isKeptOut).map(({ line }) => line)
  return lines.length > 0 ? csvOfLines(text, lines) : null
}

export const monthsOf = (calendarMonths: CalendarMonths | null): MonthsMode =>
  calendarMonths ? 'calendar' : 'anchored'
