import { pageSizeMm } from '../../../../shared/paper.ts'
import { SHEET_HEIGHT_MAX_MM } from '../../../../shared/types/limits.ts'
import type { SheetJob } from './sheet.tsx'

const MM_PER_PX = 25.4 / 96

/** The page on which the sheet is printed: its margin is the sheet's own. */
export function pageRule({ paper, mode }: SheetJob, heightMm: number): string {
  const size = pageSizeMm(paper, mode, heightMm)
  if (size) return `@page { size: ${size.widthMm}mm ${size.heightMm}mm; margin: 0 }`
  return `@page { ${paper === 'a4_two_a5' ? 'size: landscape; ' : ''}margin: 0 }`
}

/** Whole millimetres, with a little more so that the last line stays on the page. */
const pageHeightMm = (heightPx: number) => Math.ceil(heightPx * MM_PER_PX) + 3

/**
 * A measured roll is as long as its sheet, and is refused when that is too long. Any other paper
 * breaks into pages, so that the height only has to be one that the host takes.
 */
export function heightToSend({ paper, mode }: SheetJob, heightPx: number): number {
  const heightMm = pageHeightMm(heightPx)
  return paper === 'ticket80' && mode === 'measured'
    ? heightMm
    : Math.min(heightMm, SHEET_HEIGHT_MAX_MM)
}
