import type { PrintPaper } from '../../shared/answers/printing.ts'
import type { PaperMode } from '../../shared/types/rules.ts'
import type { PrinterDefault, Sheet } from '../../shell/shell.ts'

const A5: Sheet = { widthMm: 148, heightMm: 210 }
const A4: Sheet = { widthMm: 210, heightMm: 297 }
const A4_ON_ITS_SIDE: Sheet = { ...A4, landscape: true }
const TICKET_WIDTH_MM = 80
const FIXED_TICKET_HEIGHT_MM = 297

/** What the printer is asked for. */
export const printerPaper = (
  paper: PrintPaper,
  mode: PaperMode,
  heightMm: number,
): Sheet | PrinterDefault =>
  mode === 'printer_default'
    ? { size: 'printer default', landscape: paper === 'a4_two_a5' }
    : sheetOf(paper, mode, heightMm)

/** A file has no printer whose default it could take, so its sheet is always named. */
export function sheetOf(paper: PrintPaper, mode: PaperMode, heightMm: number): Sheet {
  if (paper === 'a4_two_a5') return A4_ON_ITS_SIDE
  if (paper === 'a4') return A4
  if (paper === 'a5') return A5
  return {
    widthMm: TICKET_WIDTH_MM,
    heightMm: mode === 'measured' ? heightMm : FIXED_TICKET_HEIGHT_MM,
  }
}
