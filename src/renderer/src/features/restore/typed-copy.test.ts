/*
 * Checks the limits on a typed path and passphrase, and how a typed path becomes an id.
 */
import { expect, test } from 'vitest'

import { elsewhereId, fileError, passphraseError } from './typed-copy.ts'

// The padded path of 520 passes because spaces are trimmed before counting, while a single space
// is already a passphrase.
test.each([
  [passphraseError, '', 'required'],
  [passphraseError, ' ', undefined],
  [passphraseError, 'x'.repeat(200), undefined],
  [passphraseError, 'x'.repeat(201), 'tooLong'],
  [fileError, '  ', 'required'],
  [fileError, ` ${'x'.repeat(520)} `, undefined],
  [fileError, 'x'.repeat(521), 'tooLong'],
])('%#. what is typed for a copy is checked before it is sent', (errorOf, typed, error) => {
  expect(errorOf(typed)).toBe(error)
})

test('a copy elsewhere is named by its path, without the spaces around it', () => {
  expect(elsewhereId(' E:\\copie.db.obenc ')).toBe('encrypted:E:\\copie.db.obenc')
})
