/*
 * Prints each document of DOCUMENTS once, one after another, and writes its first page as a grey
 * PNG into the given folder.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import type { PrintPaper } from '../../src/shared/answers/printing.ts'
import type { Pages } from '../window/pages.ts'
import { DOCUMENTS } from './documents.ts'
import { printed } from './press.ts'
import { pictureOf } from './reading.ts'

const PAPERS: Record<keyof typeof DOCUMENTS, PrintPaper> = {
  receipt: 'ticket80',
  sample_receipt: 'ticket80',
  close_sheet: 'ticket80',
  calibration: 'a5',
  recovery_sheet: 'a5',
  payout_slip: 'a4_two_a5',
  family_statement: 'a4',
  month_report: 'a4',
}

/** One picture of each sheet, on the paper that it is made for. */
export async function drawSheets(pages: Pages, folder: string): Promise<void> {
  mkdirSync(folder, { recursive: true })
  for (const document of Object.values(DOCUMENTS)) {
    const { pdf } = await printed(pages, document, { paper: PAPERS[document.kind] })
    // `close_sheet` is written as `close-sheet.png`, over an earlier picture of that name; a sheet
    // that runs to more pages shows its first one here.
    writeFileSync(join(folder, `${document.kind.replaceAll('_', '-')}.png`), pictureOf(pdf))
  }
}
