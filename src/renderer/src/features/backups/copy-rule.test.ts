/*
 * Runs copyRule on typed forms, with the copy already on or not, and compares the message for each
 * refused field. The rows fix the lower bound: 12 characters of passphrase pass, 11 don't.
 */
import { expect, test } from 'vitest'

import { copyRule } from './copy-rule.ts'

const OFF = { enabled: false, folder: '', passphrase: '', confirm: '' }
const ON = { ...OFF, enabled: true, folder: 'D:\\Copies' }
const twice = (passphrase: string) => ({ passphrase, confirm: passphrase })

test.each([
  [false, OFF, {}],
  [false, { ...ON, folder: '  ' }, { folder: 'required', passphrase: 'required' }],
  [false, { ...ON, ...twice('a'.repeat(12)) }, {}],
  [false, { ...ON, ...twice('a'.repeat(11)) }, { passphrase: 'passphraseTooShort' }],
  [false, { ...ON, ...twice('a'.repeat(201)) }, { passphrase: 'tooLong' }],
  [true, ON, {}],
  [true, { ...ON, confirm: 'a' }, { confirm: 'passphraseMismatch' }],
  [
    true,
    { ...ON, folder: 'a'.repeat(261), confirm: 'a' },
    { folder: 'tooLong', confirm: 'passphraseMismatch' },
  ],
])('with the copy on: %s, %j is refused for %j', (wasOn, typed, problems) => {
  const { error } = copyRule(wasOn).safeParse(typed)
  // An accepted form has no error and gives {}. A field refused twice would keep its last message,
  // as later entries overwrite earlier ones.
  const found = (error?.issues ?? []).map(({ path, message }) => [path[0], message])
  expect(Object.fromEntries(found)).toEqual(problems)
})
