/*
 * Checks the centre's rule in both directions: what typed text becomes when sent, which problem
 * each wrong text raises, and how a saved phone is shown and read back.
 */
import { expect, test } from 'vitest'

import { centreRule, savedCentreInput, typedOf } from './centre-values.ts'

/**
 * The name is required, so each case starts from a named centre with everything else empty;
 * otherwise the missing name would add a problem of its own.
 */
const NAMED = { ...typedOf(null), name: 'Centre Amandier' }

test.for([
  ['address', '   ', null],
  ['phone', '06 12 34 56 78', '0612345678'],
  ['phone', '+212 6-12-34-56-78', '+212612345678'],
  ['ice', '001 234 567 000 089', '001234567000089'],
  ['ice', '٠٠١٢٣٤٥٦٧٠٠٠٠٨٩', '001234567000089'],
  ['rc', ' 12/345-A ', '12/345-A'],
  ['footerFr', ' Ouvert \r\n\r\n 9 h ', 'Ouvert\n\n9 h'],
  ['footerAr', ' \n \n', null],
] as const)('the %s "%s" is sent as "%s"', ([field, typed, sent]) => {
  // Comparing the whole object also shows that the fields left empty are sent as null.
  expect(centreRule.parse({ ...NAMED, [field]: typed })).toEqual({
    ...savedCentreInput(null),
    name: 'Centre Amandier',
    [field]: sent,
  })
})

test.for([
  ['name', ' ', 'required'],
  ['name', 'x'.repeat(81), 'tooLong'],
  ['phone', '0612345', 'invalid'],
  ['ice', '00123456700008', 'invalid_input'],
  ['if', '#12', 'invalid_input'],
  ['cnss', '1'.repeat(31), 'tooLong'],
  ['footerFr', 'a\nb\nc\nd', 'tooManyLines'],
  ['footerFr', `a\nb\nc\n${'d'.repeat(300)}`, 'tooLong'],
  ['footerAr', 'a\u202eb', 'invalid'],
] as const)('the %s "%s" is refused: %s', ([field, typed, problem]) => {
  const { error } = centreRule.safeParse({ ...NAMED, [field]: typed })
  // The full list is compared, so one problem is expected and no more. The footer with four lines
  // and over 300 characters gives "tooLong" alone, because length is judged before the number of
  // lines.
  expect(error?.issues.map(({ path, message }) => [path[0], message])).toEqual([[field, problem]])
})

test('a saved phone is shown in pairs and sent back as a number', () => {
  const saved = { ...savedCentreInput(null), name: 'Centre Amandier', phone: '+212612345678' }
  expect(typedOf(saved).phone).toBe('06\u00a012\u00a034\u00a056\u00a078')
  // The number comes back in its national form: the +212 that was saved has become a leading 0.
  expect(centreRule.parse(typedOf(saved)).phone).toBe('0612345678')
})
