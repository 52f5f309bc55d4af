import type { PrintPaper } from './answers/printing.ts'
import type { PaperMode } from './types/rules.ts'

export interface PaperSize {
  widthMm: number
  heightMm: number
}

/** A roll is cut at this height when its printer can't measure. */
export const PAPER_SIZES: Record<PrintPaper, PaperSize> = {
  ticket80: { widthMm: 80, heightMm: 297 },
  a5: { widthMm: 148, heightMm: 210 },
  a4_two_a5: { widthMm: 297, heightMm: 210 },
  a4: { widthMm: 210, heightMm: 297 },
}

/** The page asked of the printer for a sheet that high; null when the driver decides. */
export function pageSizeMm(paper: PrintPaper, mode: PaperMode, heightMm: number): PaperSize | null {
  if (mode === 'printer_default') return null
  const size = PAPER_SIZES[paper]
  return paper === 'ticket80' && mode === 'measured' ? { ...size, heightMm } : size
}
