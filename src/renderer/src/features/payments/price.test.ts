/*
 * Pins down the rules behind a price change: from which month it may start, which months are
 * offered, and which amounts need a reason or are refused. Amounts are typed as text with a
 * decimal comma and expected in centimes.
 */
import { expect, test } from 'vitest'

import { checkPrice, firstPeriodWithoutDue, priceMonths } from './price.ts'
import { due, enrolment } from './testing.ts'

// An enrolment since 15 September: its month 2 starts on 15 November.
const START = '2026-09-15'

// The limit of a week includes its first day: 8 November is seven days before the 15th. With dues
// for 5 and 6 alone the answer is 7, so it follows the last due and not the first gap.
test.each([
  ['from a week before its first day on, a month keeps its price', '2026-11-08', [0, 1], 3],
  ['before that, it may take another', '2026-11-07', [0, 1], 2],
  ['a month paid ahead keeps its price', '2026-11-08', [5, 6], 7],
  ['an enrolment yet to come may change from its first month on', '2026-09-07', [], 0],
])('%s', (_, today, periods, first) => {
  const dues = enrolment(1, { dues: periods.map((period) => due(period, { period })) })
  expect(firstPeriodWithoutDue(START, today, dues)).toBe(first)
})

test('a price change offers twelve months, fewer near the last period or the last date', () => {
  const offered = (anchor: string, first: number) =>
    priceMonths(anchor, first, 'calendar').map(({ period, start }) => `${period} ${start}`)
  expect(offered(START, 1)).toHaveLength(12)
  expect(offered(START, 1).at(0)).toBe('1 2026-10-01')
  // Period 1195 counted from January 2000 is August 2099, which leaves five months up to December.
  expect(offered('2000-01-01', 1195)).toHaveLength(5)
  expect(offered('2099-11-10', 0)).toEqual(['0 2099-11-10', '1 2099-12-01'])
})

// A price equal to the list drops the reason given, one centime less requires it, one more is
// refused. Without a list price a reason is optional and kept. 100000 itself still passes.
test.each([
  ['300', 300_00, 1, { amountC: 300_00, reasonId: null }],
  ['299,99', 300_00, 1, { amountC: 299_99, reasonId: 1 }],
  ['299,99', 300_00, null, { problem: 'reason_required' }],
  ['300,01', 300_00, 1, { problem: 'price_above_list' }],
  ['500', null, null, { amountC: 500_00, reasonId: null }],
  ['100000', null, 1, { amountC: 100_000_00, reasonId: 1 }],
  ['100000,01', null, 1, { problem: 'invalid' }],
  ['-1', 300_00, 1, { problem: 'invalid' }],
])('%s with a list price of %s and reason %s', (text, listC, reasonId, expected) => {
  expect(checkPrice({ text, listC, reasonId })).toEqual(expected)
})
