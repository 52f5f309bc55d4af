/*
 * Runs the rules of the offer, group and reason forms on typed values and compares the problems,
 * or the converted result, with what is expected. Each table starts from one valid set of values
 * and changes only what a case names. For a field with several problems, problemsOf reverses the
 * list before it builds the object: a later entry overwrites an earlier one, so the first problem
 * remains.
 */
import { expect, test } from 'vitest'
import type * as z from 'zod'

import { groupRule, slotOf } from './group-rule.ts'
import { offerRule } from './offer-rule.ts'
import { reasonRequest, reasonRule } from './reason-rule.ts'

/** What a form would say, by field: the first problem of each. */
const problemsOf = (rule: z.ZodType, typed: object) =>
  Object.fromEntries(
    (rule.safeParse(typed).error?.issues ?? [])
      .toReversed()
      .map(({ path, message }) => [path.join('.'), message]),
  )

/**
 * Valid as it stands, which the first case below confirms with no changes.
 */
const offer = {
  categoryId: '1',
  kind: 'subject',
  nameFr: 'Maths',
  nameAr: '',
  items: [],
  chooseN: '2',
  archived: false,
}

// The cases for packs depend on the number of items: one is too few and 21 are too many. With
// three items, '03' is read as 3 and passes, while '4' asks for more than there are.
test.each([
  [{}, {}],
  [
    { categoryId: '', nameFr: '  ' },
    { categoryId: 'required', nameFr: 'required' },
  ],
  [{ nameFr: 'x'.repeat(81) }, { nameFr: 'tooLong' }],
  [
    { kind: 'pack', nameFr: '' },
    { nameFr: 'required', items: 'required' },
  ],
  [{ kind: 'pack', items: [1] }, { items: 'packTwoSubjects' }],
  [{ kind: 'pack', items: Array.from({ length: 21 }, (_, at) => at) }, { items: 'invalid' }],
  [{ kind: 'pack_choice', items: [1, 2, 3], chooseN: '03' }, {}],
  [{ kind: 'pack_choice', items: [1, 2, 3], chooseN: '4' }, { chooseN: 'invalid' }],
  [{ kind: 'pack_choice', items: [1, 2, 3], chooseN: '1.5' }, { chooseN: 'invalid' }],
])('an offer typed with %o is refused for %o', (changes, problems) => {
  expect(problemsOf(offerRule, { ...offer, ...changes })).toEqual(problems)
})

// Hours may be typed alone, with an h or in Arabic digits. Midnight is accepted as an end only
// when written 24:00; 00:00 lies before the start. A lesson must also end later than it starts.
test.each([
  ['18', '19h30', {}],
  ['٠٨:٠٠', '24:00', {}],
  ['24:00', '24:00', { 'slots.0.start': 'invalid' }],
  ['18:00', '18:00', { 'slots.0.end': 'invalid' }],
  [' ', '', { 'slots.0.start': 'required', 'slots.0.end': 'required' }],
  ['18:00', '00:00', { 'slots.0.end': 'invalid' }],
])('a lesson from "%s" to "%s" is refused for %o', (start, end, problems) => {
  const slots = [{ weekday: '1', start, end }]
  const group = { offerId: '1', name: 'A', room: '', slots, archived: false }
  expect(problemsOf(groupRule, group)).toEqual(problems)
})

test('a lesson that ends at midnight ends the same day', () => {
  // Minutes count from the start of the day: 18 × 60 + 30 is 1110, and 24 × 60 is 1440.
  const slot = { weekday: 7, startMin: 1110, endMin: 1440 }
  expect(slotOf({ weekday: '7', start: '1830', end: '24' })).toEqual(slot)
})

/**
 * Amount and percentage are both filled, so the cases show that only the chosen one is sent.
 */
const reason = {
  use: 'price',
  labelFr: 'Fratrie',
  labelAr: '',
  suggest: 'none',
  amount: '50',
  percent: '10',
  archived: false,
} as const

// The first four cases pass and expect parts of the request: 50 becomes 5000 centimes and 10
// percent becomes 1000 basis points. The last three are refused and expect the problem by field.
test.each([
  [{}, { suggestC: null, suggestBp: null }],
  [{ suggest: 'amount' }, { suggestC: 50_00, suggestBp: null }],
  [{ suggest: 'percent' }, { suggestC: null, suggestBp: 1000 }],
  [
    { suggest: 'percent', use: 'due' },
    { suggestC: null, suggestBp: null },
  ],
  [{ suggest: 'amount', amount: '0' }, { amount: 'invalid' }],
  [{ suggest: 'amount', amount: '100 000,01' }, { amount: 'invalid' }],
  [{ suggest: 'percent', percent: '' }, { percent: 'required' }],
] as const)('a reason typed with %o gives %o', (changes, expected) => {
  const typed = { ...reason, ...changes }
  const { success, data } = reasonRule.safeParse(typed)
  const outcome = success ? reasonRequest(undefined)(data) : problemsOf(reasonRule, typed)
  // The request has further fields, such as the id and the labels, so only the named ones are
  // compared.
  expect(outcome).toMatchObject(expected)
})
