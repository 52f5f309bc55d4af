/*
 * Pins down what searchQueryOf makes of typed text: a phone number becomes bare digits, a name
 * keeps its inner blanks, and long text is cut.
 */
import { expect, test } from 'vitest'

import { searchQueryOf } from './search.ts'

// A lone plus has no digit, so it doesn't count as a phone number and stays as typed.
test.each([
  ['   ', ''],
  [' Karima Bennani ', 'Karima Bennani'],
  ['06 12 34 56 78', '0612345678'],
  ['+212 6-12.34.56.78', '212612345678'],
  ['\u202a+212 612\u00a034\u00a056\u00a078\u202c', '212612345678'],
  ['٠٦١٢', '0612'],
  ['2e bac', '2e bac'],
  ['+', '+'],
  ['a'.repeat(90), 'a'.repeat(80)],
])('%j is searched as %j', (typed, query) => {
  expect(searchQueryOf(typed)).toBe(query)
})
