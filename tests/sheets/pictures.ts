import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import type { PrintPaper } from '../../src/shared/answers/printing.ts'
import { Pages } from '../window/pages.ts'
import { DOCUMENTS } from './documents.ts'
import { printed } from './press.ts'
import { pictureOf } from './reading.ts'

/** Draws one picture of each printed sheet, for the README. */
const FOLDER = join(import.meta.dirname, '../../docs/sheets')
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

mkdirSync(FOLDER, { recursive: true })
const pages = await Pages.open()
for (const document of Object.values(DOCUMENTS)) {
  const { pdf } = await printed(pages, document, { paper: PAPERS[document.kind] })
  const name = `${document.kind.replaceAll('_', '-')}.png`
  writeFileSync(join(FOLDER, name), pictureOf(pdf, 110, ['-png']))
}
await pages.close()
