import type { PrintPaper } from '../../shared/answers/printing.ts'
import { pageSizeMm, PAPER_SIZES } from '../../shared/paper.ts'
import type { PaperMode } from '../../shared/types/rules.ts'
import type { PrinterDefault, Sheet } from '../../shell/shell.ts'

/** What the printer is asked for. */
export function printerSheet(
  paper: PrintPaper,
  mode: PaperMode,
  heightMm: number,
): Sheet | PrinterDefault {
  const landscape = paper === 'a4_two_a5'
  const size = pageSizeMm(paper, mode, heightMm)
  if (!size) return { size: 'printer default', landscape }
  return landscape ? { ...PAPER_SIZES.a4, landscape } : size
}

/** A PDF has no printer whose default it could take, so its sheet is always named. */
export const pdfSheet = (paper: PrintPaper, mode: PaperMode, heightMm: number): Sheet =>
  pageSizeMm(paper, mode, heightMm) ?? PAPER_SIZES[paper]
