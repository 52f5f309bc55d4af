/*
 * Pins down how typed piles turn into centimes and when a count is still blank.
 */
import { expect, test } from 'vitest'

import { isUntouched, NO_PILES, type Piles, totalOf } from './count-sums.ts'

// Each row fills in only some piles over NO_PILES. The first is 3 × 200 + 2 × 20 + 12,5 = 652,50
// dirhams, so 652_50 centimes.
test.for<[string, Partial<Piles>, number]>([
  ['notes and coins add up', { 200: '3', 20: ' 2 ', coins: '12,5' }, 652_50],
  ['what is no number of notes counts for nothing', { 200: '3', 50: '12a', 100: '1.5' }, 600_00],
  ['coins are an amount, in any digits', { coins: '٣' }, 3_00],
  ['a pile has 99 999 notes at most', { 200: '99999', 100: '100000' }, 19_999_800_00],
])('%s', ([, typed, totalC]) => {
  expect(totalOf({ ...NO_PILES, ...typed })).toBe(totalC)
})

test('a count with only spaces typed is untouched, one with a 0 is not', () => {
  expect(isUntouched({ ...NO_PILES, 50: ' ' })).toBe(true)
  expect(isUntouched({ ...NO_PILES, 50: '0' })).toBe(false)
})
