/*
 * Puts each typed text through the three amount rules and checks either the error message or the
 * centimes that come out.
 */
import { expect, test } from 'vitest'

import { centimesOf } from '../../lib/form-rules.ts'
import { collectedAmount, countedAmount, positiveAmount } from './amount-rules.ts'

/**
 * An accepted text comes back as text, so '0,00' isn't mistaken for a refusal and gives 0
 * centimes.
 */
const verdict = (rule: typeof countedAmount, typed: string) => {
  const { data, error } = rule.safeParse(typed)
  return data === undefined ? error!.issues[0]!.message : centimesOf(data)
}

// The last rows stand on the limits: 1,000,000,000 centimes still fit the box and one more is
// 'cashTooLarge', while an expense passes at 10,000,000 centimes and fails at 10,000,001.
test.for([
  ['  ', 'required', 'required', 'required'],
  ['-5', 'invalid', 'invalid', 'invalid'],
  ['1,234', 'invalid', 'invalid', 'invalid'],
  ['0,00', 0, 'invalid', 'invalid'],
  [' 250 ', 250_00, 250_00, 250_00],
  ['100 000', 100_000_00, 100_000_00, 100_000_00],
  ['100 000,01', 100_000_01, 100_000_01, 'invalid'],
  ['10 000 000', 10_000_000_00, 10_000_000_00, 'invalid'],
  ['10000000,01', 'cashTooLarge', 'cashTooLarge', 'invalid'],
] as const)('"%s" counted, collected and spent', ([typed, counted, collected, spent]) => {
  expect(verdict(countedAmount, typed)).toBe(counted)
  expect(verdict(collectedAmount, typed)).toBe(collected)
  expect(verdict(positiveAmount, typed)).toBe(spent)
})
