/*
 * Checks how import rows are classed, sorted and written back to a file, and from which day a
 * missing price is needed. The tests share a builder whose defaults make a ready row, so each case
 * states only what differs.
 */
import { expect, test } from 'vitest'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ImportRow } from '../../../../shared/answers/import.ts'
import { missingPricesOf } from './needed-prices.ts'
import { inOrder, rowsToFixOf, stateOf } from './rows.ts'

const row = (line: number, of: Partial<ImportRow> = {}) =>
  ({ line, problems: [], notices: [], startDate: '2026-09-15', firstPeriod: 0, ...of }) as ImportRow

const rows = [
  row(2),
  row(3, { notices: ['below_list', 'family_kept_out'] }),
  row(4, { notices: ['already_enrolled'] }),
  row(5, { problems: [{ problem: 'missing', field: 'phone1' }] }),
]

test('rows to review come first, then those kept out, the ready and the skipped', () => {
  // Ready and skipped rows have the same rank, so 2 comes before 4 by its line number and not by
  // its state.
  expect(inOrder(rows).map((each) => [each.line, stateOf(each)])).toEqual([
    [5, 'review'],
    [3, 'keptOut'],
    [2, 'ready'],
    [4, 'skipped'],
  ])
})

test('the rows to fix are those that an import leaves out', () => {
  const text = 'Nom,Prix\na,1\nb,2\nc,3\nd,4'
  expect(rowsToFixOf(text, { rows })).toBe('\ufeffNom,Prix\r\nb,2\r\nd,4\r\n')
  expect(rowsToFixOf(text, { rows: [row(2)] })).toBeNull()
})

test.each([
  [null, '2026-10-15'],
  [{ firstMonth: 'full' as const }, '2026-10-01'],
])('a price is needed from the first day billed, with %o', (calendarMonths, needed) => {
  const offers = [
    { id: 1, kind: 'subject' },
    { id: 2, kind: 'course' },
  ] as Catalogue['offers']
  const lacking = (line: number, offerId: number, firstPeriod: number) =>
    row(line, { offerId, firstPeriod, problems: [{ problem: 'no_list_price', field: null }] })
  // Offer 1 lacks a price from periods 2 and 1, and the earlier one decides. The course is needed
  // from its start date, whatever the period. Row 5 has no problem and adds nothing.
  const list = [lacking(2, 1, 2), lacking(3, 2, 1), lacking(4, 1, 1), row(5, { offerId: 1 })]
  expect(missingPricesOf({ rows: list, calendarMonths }, { offers })).toEqual([
    { offer: offers[0], needed },
    { offer: offers[1], needed: '2026-09-15' },
  ])
})
