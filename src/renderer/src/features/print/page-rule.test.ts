/*
 * Puts each table row through heightToSend and then pageRule, so that the height told to the host
 * and the style rule built from it are checked as a pair.
 */
import { expect, test } from 'vitest'

import { heightToSend, pageRule } from './page-rule.ts'
import type { SheetJob } from './sheet.tsx'

test.each<[SheetJob, sheetPx: number, heightMm: number, rule: string]>([
  [{ paper: 'ticket80', mode: 'measured' }, 96, 29, 'size: 80mm 29mm; margin: 0'],
  [{ paper: 'ticket80', mode: 'measured' }, 500, 136, 'size: 80mm 136mm; margin: 0'],
  // Too long for the host, which then refuses it rather than cut the receipt.
  [{ paper: 'ticket80', mode: 'measured' }, 12_000, 3178, 'size: 80mm 3178mm; margin: 0'],
  [{ paper: 'ticket80', mode: 'fixed_80x297' }, 500, 136, 'size: 80mm 297mm; margin: 0'],
  [{ paper: 'ticket80', mode: 'printer_default' }, 500, 136, 'margin: 0'],
  [{ paper: 'a4', mode: 'measured' }, 12_000, 3000, 'size: 210mm 297mm; margin: 0'],
  [{ paper: 'a4_two_a5', mode: 'measured' }, 500, 136, 'size: 297mm 210mm; margin: 0'],
  [{ paper: 'a4_two_a5', mode: 'printer_default' }, 500, 136, 'size: landscape; margin: 0'],
])('the page size follows the paper %o and a sheet %i px high', (job, sheetPx, heightMm, rule) => {
  // The 12,000 px rows differ here: a measured ticket keeps its 3178, while a4 is held at 3000.
  expect(heightToSend(job, sheetPx)).toBe(heightMm)
  expect(pageRule(job, heightMm)).toBe(`@page { ${rule} }`)
})
