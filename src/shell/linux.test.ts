/*
 * Checks how the Linux system reads the output and exit codes of desktop programs and builds print
 * arguments. The texts are written out here, so no printer or dialog is needed.
 */
import { expect, test } from 'vitest'

import { linux, printArguments } from './linux.ts'

test('printers are read with their names, their descriptions and the default one', () => {
  // The second description is empty, which has to give `undefined` and not an empty name.
  const output = `printer Bureau is idle.  enabled since Sat Dec 26 09:40:51 2026
	Form mounted:
	Description: Épson du bureau
	Location: 
printer Ticket disabled since Sat Dec 26 09:40:51 2026 -
	Description: 
system default destination: Ticket
`
  expect(linux.printers.read(output, 0)).toEqual([
    { name: 'Bureau', displayName: 'Épson du bureau', isDefault: false },
    { name: 'Ticket', displayName: undefined, isDefault: true },
  ])
  expect(linux.printers.read('no system default destination\n', 0)).toEqual([])
})

test.each([
  ['iso_a5_148x210mm', 148, 210],
  ['na_letter_8.5x11in', 215.9, 279.4],
  ['unknown', 210, 297],
])('a printer that holds %s takes %d by %d mm', (media, widthMm, heightMm) => {
  // Inches are converted, 8.5 × 25.4 = 215.9, and a medium without a size falls back to A4.
  const sheet = linux.defaultSheet('Bureau').read(`    media-default (keyword) = ${media}\n`, 0)
  expect(sheet.widthMm).toBeCloseTo(widthMm)
  expect(sheet.heightMm).toBeCloseTo(heightMm)
})

test('a sheet is asked for by its usual name, or by its size', () => {
  // Index 3 follows `-d`, the printer and `-o`.
  const media = (widthMm: number, heightMm: number) =>
    printArguments('Ticket', { widthMm, heightMm })[3]
  expect(media(210, 297)).toBe('media=A4')
  expect(media(80, 203.5)).toBe('media=Custom.80x203.5mm')
})

test('Save as answers the path, null when cancelled, and throws when its dialog fails', () => {
  const { read } = linux.saveAs(
    '/home/a/b.pdf',
    { name: 'PDF', ending: 'pdf' },
    { windowClass: 'Program', pid: 1 },
  )
  expect(read('/home/a/c.pdf\n', 0)).toBe('/home/a/c.pdf')
  // 10 is the code that `saveAs` has the dialog give for cancelling; 1 remains for failure.
  expect(read('', 10)).toBeNull()
  expect(() => read('', 1)).toThrow('no dialog')
})
