/*
 * Checks which typed limits are accepted and their value in centimes: blank is null, 100 000
 * passes and one centime more fails.
 */
import { expect, test } from 'vitest'

import { expenseLimitRule } from './expense-limit.ts'

test.for([
  [' ', null],
  ['0', 0],
  ['1 500,5', 150_050],
  ['100 000', 10_000_000],
])('"%s" is the limit %s', ([typed, amountC]) => {
  expect(expenseLimitRule.parse(typed)).toBe(amountC)
})

test.for(['100 000,01', '250 DH', '1.250', '-5'])('"%s" is no limit', (typed) => {
  expect(expenseLimitRule.safeParse(typed).success).toBe(false)
})
