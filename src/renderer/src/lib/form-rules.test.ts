/*
 * Checks the form rules by the first message they give, since that is the one shown under a field.
 */
import { expect, test } from 'vitest'
import * as z from 'zod'

import {
  currentPassword,
  MISMATCH,
  newPassword,
  personNameField,
  typedTwice,
} from './form-rules.ts'

/**
 * Gives undefined for an accepted value. A rule on a single value has an empty path, which
 * `filter` drops, leaving the bare message; a form's issue reads `confirm: passwordMismatch`.
 */
const firstMessage = (rule: z.ZodType, value: unknown) => {
  const issue = rule.safeParse(value).error?.issues[0]
  return issue && [issue.path.join('.'), issue.message].filter(Boolean).join(': ')
}

// Names are trimmed before they are measured, passwords are not. Length counts UTF-16 units: 41
// emoji take 82, over the limit of 80.
test.for<[z.ZodType, string, string | undefined]>([
  [newPassword, '', 'required'],
  [newPassword, ' '.repeat(7), 'passwordTooShort'],
  [newPassword, ' '.repeat(8), undefined],
  [newPassword, 'x'.repeat(201), 'tooLong'],
  [currentPassword, 'x', undefined],
  [currentPassword, '', 'required'],
  [personNameField, '   ', 'required'],
  [personNameField, ` ${'x'.repeat(80)} `, undefined],
  [personNameField, 'x'.repeat(81), 'tooLong'],
  [personNameField, '😀'.repeat(41), 'tooLong'],
])(
  '%#. a password or a name is judged by its presence and its length',
  ([rule, value, message]) => {
    expect(firstMessage(rule, value)).toBe(message)
  },
)

test('a password typed twice differently is told at the second field', () => {
  const form = z.object({ password: newPassword, confirm: z.string() }).refine(typedTwice, MISMATCH)
  expect(firstMessage(form, { password: 'longenough', confirm: '' })).toBe(
    'confirm: passwordMismatch',
  )
  expect(firstMessage(form, { password: 'longenough', confirm: 'longenough' })).toBeUndefined()
})
