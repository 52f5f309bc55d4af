/*
 * Checks typed text against the numbers or strings that are stored, mostly as tables of input and
 * expected outcome. Null marks a refused input. Amounts and percentages are also turned back into
 * field text, so both directions must agree on the comma and the two decimals.
 */
import { expect, test } from 'vitest'

import {
  amountForInput,
  parseAmountC,
  parsePercentBp,
  parseTimeMin,
  percentForInput,
  phoneForContract,
} from './typed-values.ts'

// Only the first comma becomes a point, so "1,250.00" turns into "1.250.00" and matches nothing.
// Ten digits before the decimals are one too many.
test.for<[string, number | null]>([
  ['1 250,00', 125_000],
  ['1\u00a0250,00', 125_000],
  ['1\u202f250,00', 125_000],
  ['1250.75', 125_075],
  ['300', 30_000],
  ['300,5', 30_050],
  ['٣٠٠٫٥'.replace('٫', ','), 30_050],
  ['۳۰۰', 30_000],
  ['999 999 999,99', 99_999_999_999],
  ['1,250.00', null],
  ['300,505', null],
  ['-300', null],
  ['1234567890', null],
  ['300,', null],
  [',5', null],
  ['', null],
])('the amount "%s" is %s centimes', ([typed, centimes]) => {
  expect(parseAmountC(typed)).toBe(centimes)
})

test('an amount goes back into its field as it is typed', () => {
  expect([0, 5, 30_005, 30_050, 125_000].map(amountForInput)).toEqual([
    '0',
    '0,05',
    '300,05',
    '300,50',
    '1250',
  ])
  expect(() => amountForInput(-100)).toThrow(RangeError)
})

test.for<[string, number | null, string | null]>([
  ['10', 1000, '10'],
  ['12,5 %', 1250, '12,5'],
  ['12.05', 1205, '12,05'],
  ['0,01', 1, '0,01'],
  ['100', 10_000, '100'],
  ['0', null, null],
  ['100,01', null, null],
  ['12,555', null, null],
  ['-5', null, null],
])('the percentage "%s" is %s basis points, shown as %s', ([typed, bp, shown]) => {
  expect(parsePercentBp(typed)).toBe(bp)
  // A refused percentage passes its null through `&&`, so the row expects null here as well.
  expect(bp && percentForInput(bp)).toBe(shown)
})

// The second number is wrapped in invisible direction marks. The two long rows of digits have 7
// and 16, just outside the accepted 8 to 15.
test.for<[string, string | null]>([
  ['06 12 34 56 78', '0612345678'],
  ['\u202a+212 6-12.34.56.78\u202c', '+212612345678'],
  ['٠٦١٢٣٤٥٦٧٨', '0612345678'],
  ['1234567', null],
  ['1234567890123456', null],
  ['06+12345678', null],
])('the phone "%s" is stored as %s', ([typed, stored]) => {
  expect(phoneForContract(typed)).toBe(stored)
})

// "830" is read as 8 and 30, since "83" would leave one digit over: 8 × 60 + 30 = 510.
test.for<[string, number | null, number | null]>([
  ['18:30', 1110, 1110],
  ['8:05', 485, 485],
  ['18h', 1080, 1080],
  ['18', 1080, 1080],
  ['830', 510, 510],
  ['1830', 1110, 1110],
  ['0:00', 0, null],
  ['24:00', null, 1440],
  ['24:01', null, null],
  ['99', null, null],
  ['18:3', null, null],
  ['18:60', null, null],
])('the time "%s" is %s as a start and %s as an end', ([typed, start, end]) => {
  expect([parseTimeMin(typed), parseTimeMin(typed, true)]).toEqual([start, end])
})
