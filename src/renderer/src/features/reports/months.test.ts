/*
 * Pins down the choice of months and the rounding of shares.
 */
import { expect, test } from 'vitest'

import { monthChoices } from './months.ts'
import { partOf } from './part-of.ts'

// Starting from the 31st shows that stepping back doesn't skip the shorter February.
test('the last 24 months are offered, the newest first', () => {
  const months = monthChoices('2027-03-31')
  expect(months).toHaveLength(24)
  expect([...months.slice(0, 4), months.at(-1)]).toEqual([
    '2027-03',
    '2027-02',
    '2027-01',
    '2026-12',
    '2025-04',
  ])
})

// 1 of 8 is 12.5 and rounds up to 13; 5 of 4 is capped at 100.
test.for([
  [1, 3, 33],
  [1, 2, 50],
  [1, 8, 13],
  [2, 3, 67],
  [5, 4, 100],
  [0, 7, 0],
  [-1, 7, null],
  [1, 0, null],
] as const)('%s of %s is %s per cent', ([part, whole, percent]) => {
  expect(partOf(part, whole)).toBe(percent)
})
