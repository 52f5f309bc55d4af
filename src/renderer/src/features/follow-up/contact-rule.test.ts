/*
 * Runs `checkContact` on a fixed day through a table of typed fields and expected results. Each
 * case is laid over `NOTHING_TYPED`, so it names only the fields that are filled in.
 */
import { expect, test } from 'vitest'

import { checkContact, NOTHING_TYPED } from './contact-rule.ts'

/**
 * The range ends 60 days later, on 2027-01-11: 18 days left in November, 31 in December and 11 in
 * January. The cases try both ends and the day just outside each.
 */
const TODAY = '2026-11-12'
const promise = { how: 'phone', outcome: 'promised' } as const

test.each([
  [{}, { problem: { field: 'how' } }],
  [{ how: 'phone' }, { problem: { field: 'outcome' } }],
  [promise, { problem: { field: 'promisedOn', error: 'required' } }],
  [
    { ...promise, promisedOn: '2026-11-11' },
    { problem: { field: 'promisedOn', error: 'invalid' } },
  ],
  [{ ...promise, promisedOn: TODAY }, { contact: { ...promise, promisedOn: TODAY } }],
  [{ ...promise, promisedOn: '2027-01-11' }, { contact: { ...promise, promisedOn: '2027-01-11' } }],
  [
    { ...promise, promisedOn: '2027-01-12' },
    { problem: { field: 'promisedOn', error: 'invalid' } },
  ],
  [
    { how: 'phone', outcome: 'no_answer', promisedOn: TODAY },
    { contact: { how: 'phone', outcome: 'no_answer', promisedOn: null } },
  ],
] as const)('%o', (typed, expected) => {
  expect(checkContact({ ...NOTHING_TYPED, ...typed }, TODAY)).toEqual(expected)
})
