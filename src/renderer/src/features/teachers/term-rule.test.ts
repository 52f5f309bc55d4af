/*
 * Checks the rules for typed pay terms: which modes a target offers, what is sent for accepted
 * input, and which problem each refused field shows.
 */
import { expect, test } from 'vitest'

import { modesFor, MONTHLY_TARGET, termRequest, termRule, type TermValues } from './term-rule.ts'

/**
 * The starting point that each case overrides. As it stands it would be refused, since `percent`
 * needs a rate, so an accepted case must bring its own figure or another mode.
 */
const TYPED: TermValues = { target: '3', mode: 'percent', rate: '', amount: '', from: '2026-11-03' }

test('a monthly amount is offered for the whole month alone, the other pay modes for a group', () => {
  expect(modesFor('3')).toEqual(['percent', 'per_student', 'per_session', 'per_hour', 'none'])
  expect(modesFor(MONTHLY_TARGET)).toEqual(['monthly', 'none'])
})

// The figure must match the mode, and text left in the other one is neither checked nor sent.
// '12,5' percent becomes 1250, '100 000' becomes 10,000,000 centimes, and '0,01' is the least
// amount accepted, 1 centime.
test.for<[Partial<TermValues>, object]>([
  [{ rate: '12,5' }, { groupId: 3, rateBp: 1250, amountC: null }],
  [
    { rate: '100', amount: 'left from before' },
    { rateBp: 10_000, amountC: null },
  ],
  [
    { mode: 'per_hour', amount: '100 000' },
    { rateBp: null, amountC: 100_000_00 },
  ],
  [
    { target: 'monthly', mode: 'monthly', amount: '0,01' },
    { groupId: null, amountC: 1 },
  ],
  [
    { target: 'monthly', mode: 'none' },
    { groupId: null, rateBp: null, amountC: null },
  ],
])('the pay terms typed as %o are accepted', ([typed, sent]) => {
  const accepted = termRule.parse({ ...TYPED, ...typed })
  expect(termRequest(7, accepted)).toMatchObject(sent)
})

// Each case lists all the problems expected, so an extra one fails too. Without a target the empty
// rate goes unreported, as mode and figure are judged only once a target is known.
test.for<[Partial<TermValues>, Partial<TermValues>]>([
  [
    { target: '', from: '' },
    { target: 'required', from: 'required' },
  ],
  [{ mode: '' }, { mode: 'required' }],
  [{ target: 'monthly', mode: 'per_hour', amount: '100' }, { mode: 'required' }],
  [{ rate: ' ' }, { rate: 'required' }],
  [{ rate: '100,01' }, { rate: 'invalid' }],
  [{ rate: '12,345' }, { rate: 'invalid' }],
  [{ mode: 'per_session', amount: '' }, { amount: 'required' }],
  [{ mode: 'per_session', amount: '0' }, { amount: 'invalid' }],
  [{ mode: 'per_session', amount: '100 000,01' }, { amount: 'invalid' }],
])('%o is refused', ([typed, problems]) => {
  const { issues } = termRule.safeParse({ ...TYPED, ...typed }).error!
  // A form shows the first problem of each field.
  const shown = issues.toReversed().map(({ path, message }) => [path[0], message])
  // For a repeated key `Object.fromEntries` keeps the last entry, hence the reversed list above:
  // the first problem of a field is written last and wins.
  expect(Object.fromEntries(shown)).toEqual(problems)
})
