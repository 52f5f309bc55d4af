import * as fc from 'fast-check'
import { expect, test } from 'vitest'

import { cellText, csvOfLines, readCsv } from './csv.ts'

test.each([
  ['a last line without an end', 'a;b\r\n1;2', ['2: 1|2']],
  ['every kind of line end', 'a;b\r1;2\n3;4\r\n5;6\n', ['2: 1|2', '3: 3|4', '4: 5|6']],
  ['a blank row, which keeps its number', 'a;b\n ; \n\n1;2\n', ['4: 1|2']],
  ['signs in quotes', 'a;b\n"1;""x""\r\ny";2\n3;4', ['2: 1;"x"\r\ny|2', '3: 3|4']],
  ['a quote inside a cell', 'a;b\n5" x;"2"3', ['2: 5" x|23']],
  ['a separator at the very end', 'a;b\n1;', ['2: 1|']],
  ['commas, and ";" in quotes', '"a;b",c\n"1;",2', ['2: 1;|2']],
  ['tabs', 'a\tb\n1;2\t3,4', ['2: 1;2|3,4']],
  ['commas, and tabs in its cells', 'a,b\tc\n1,2', ['2: 1|2']],
  ['a byte-order mark, dropped in front alone', '\ufeffa;b\n\ufeff1;2', ['2: \ufeff1|2']],
])('a spreadsheet is read with %s', (_, text, rows) => {
  expect(readCsv(text).records.map(({ line, cells }) => `${line}: ${cells.join('|')}`)).toEqual(
    rows,
  )
})

test.each([
  '',
  '\ufeff',
  'a;b',
  'a;b\n ;\n',
  ' ;\n1;2',
  'a;b\n"1;2\n',
  'a;b\n"',
  'a;b\n\ufffd;2',
  'a\0;\0b\n1',
])('%j is no readable file', (text) => {
  expect(() => readCsv(text)).toThrow('import_unreadable')
})

test('what is written is read back, in its columns, whatever stands in the cells', async () => {
  const cell = fc.string({
    unit: fc.constantFrom('a', 'é', 'ع', ' ', '"', ',', ';', '\t', '\r', '\n', '\ufeff'),
  })
  const row = fc
    .array(cell, { minLength: 2, maxLength: 4 })
    .filter((cells) => cells.some((text) => text.trim()))
  await fc.assert(
    fc.property(
      fc.constantFrom(',', ';', '\t'),
      fc.array(row, { minLength: 2 }),
      (separator, rows) => {
        const text = '\ufeff' + rows.map((cells) => cells.map(cellText).join(separator)).join('\n')
        const lines = rows.map((_, index) => index + 1).toReversed()
        for (const file of [text, csvOfLines(text, lines)]) {
          const { header, records } = readCsv(file)
          expect([header, ...records.map(({ cells }) => cells)]).toEqual(rows)
        }
      },
    ),
  )
})

test('the rows to correct are written as they were, in the order of the file', () => {
  const text = 'Nom,Prix\nA,"1,5"\nB;C,2\nD,3\n'
  expect(csvOfLines(text, [9, 4, 3])).toBe('\ufeffNom,Prix\r\n"B;C",2\r\nD,3\r\n')
})
