/*
 * Prints calibration pages through the whole program and measures the PDF files that come out. The
 * first tests compare the sheet and its ruler with the true size, the last one checks that a
 * failed job doesn't hold up those behind it. Adding a printer takes root, so beforeEach asks for
 * that before it starts anything.
 */
import { beforeEach, expect, test } from 'vitest'

import type { PrinterSetting } from '../../src/shared/types/rules.ts'
import { needsRoot } from '../root.ts'
import { pagesOf, ticksOf } from '../sheets/reading.ts'
import { PrintService } from './print-service.ts'
import { Program } from './program.ts'

let service: PrintService
let program: Program
beforeEach(async (context) => {
  needsRoot(context, 'to add a printer to the print service')
  service = await PrintService.start()
  // Registered before the program starts, so that the printer is removed even when that start
  // fails.
  context.onTestFinished(() => service.close())
  program = await Program.start()
  context.onTestFinished(() => program.close())
})

const print = (paper: PrinterSetting['paper'], mode: PrinterSetting['mode'], name?: string) =>
  program.ask('print.calibration', { printer: { name: name ?? service.printer, paper, mode } })
const done = { ok: true, data: {} }

test.each([
  ['ticket80', 'fixed_80x297', [80, 297], 81],
  ['a5', 'measured', [148, 210], 149],
  // The printer holds A4.
  ['a5', 'printer_default', [210, 297], 149],
] as const)('a page for %s, %s, comes out at its true size', async (paper, mode, size, ticks) => {
  expect(await print(paper, mode)).toEqual(done)
  const pdf = await service.lastPrinted()
  expectOnePage(pdf, size)
  const ruler = ticksOf(pdf)
  // The ruler has a tick at both ends: 80 mm make 81 ticks, 148 mm make 149, also when A5 is
  // printed on an A4 sheet.
  expect(ruler).toHaveLength(ticks)
  // Ticks 10 and 70 lie 60 mm apart. One digit allows an error below 0.05, so a page scaled by 0.1
  // % (60.06) already fails.
  expect(ruler[70]! - ruler[10]!).toBeCloseTo(60, 1)
})

test('two copies lie side by side on one sheet of A4', async () => {
  expect(await print('a4_two_a5', 'measured')).toEqual(done)
  expectOnePage(await service.lastPrinted(), [210, 297])
})

test('the next page is printed after a printer that refuses and a browser that was killed', async () => {
  // Both are asked before either is answered, so the good job is already there when the other is
  // refused.
  const [refused, next] = [print('a5', 'measured', 'Nobody'), print('a5', 'measured')]
  expect(await refused).toEqual({ ok: false, error: { code: 'printer_error' } })
  expect(await next).toEqual(done)

  // Held still, the browser can't be done first; what is asked after the job is answered behind it.
  program.signalPrinting('SIGSTOP')
  // Not awaited here, as the stopped browser can't finish the job; the answer comes after the
  // kill.
  const underWay = print('a5', 'measured')
  await program.ask('app.status', {})
  program.signalPrinting('SIGKILL')
  expect(await underWay).toEqual({ ok: false, error: { code: 'printer_error' } })
  expect(await print('a5', 'measured')).toEqual(done)
})

/** The printer's driver rounds to whole points. */
function expectOnePage(pdf: Buffer, [widthMm, heightMm]: readonly [number, number]) {
  const [page, ...more] = pagesOf(pdf)
  expect(more).toEqual([])
  // A point is about 0.35 mm, so rounding both sides stays well below the limit of 1 mm.
  expect(Math.hypot(page!.widthMm - widthMm, page!.heightMm - heightMm)).toBeLessThan(1)
}
