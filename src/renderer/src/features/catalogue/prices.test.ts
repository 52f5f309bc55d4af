/*
 * Checks how the state of each price and the start of the school year follow from a given day.
 */
import { expect, test } from 'vitest'

import { priceStates, schoolYearStart } from './prices.ts'

test('of two prices from one day the later is in force, and one to come changes nothing yet', () => {
  // The entry moments are equal, so the order of the list alone decides between the two prices of
  // September.
  const prices = ['2026-12-01', '2026-09-01', '2026-09-01', '2026-06-01'].map((validFrom) => ({
    validFrom,
    amountC: 300_00,
    atMs: 0,
  }))
  const states = (today: string) => priceStates(prices, today).join(' ')
  expect(states('2026-12-01')).toBe('inForce past past past')
  expect(states('2026-11-30')).toBe('coming inForce past past')
  expect(states('2026-05-31')).toBe('coming coming coming coming')
})

// Without a month, September counts: 2027-08-31 still belongs to the year begun on 2026-09-01.
test.for([
  ['2026-11-19', undefined, '2026-09-01'],
  ['2027-08-31', undefined, '2026-09-01'],
  ['2026-09-01', undefined, '2026-09-01'],
  ['2026-11-19', 1, '2026-01-01'],
] as const)('on %s, a school year from month %s began on %s', ([today, month, start]) => {
  expect(schoolYearStart(today, month)).toBe(start)
})
