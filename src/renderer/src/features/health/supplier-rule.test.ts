/*
 * Checks the supplier rule together with the comparison: dots in the phone and spaces around the
 * name count as no change, while emptying both fields does. A refusal must raise exactly one
 * message, so 81 letters give tooLong alone.
 */
import { expect, test } from 'vitest'

import { supplierChanged, supplierRule } from './supplier-rule.ts'

const SAVED = { name: 'Atlas Info', phone: '0522112233' }

test.each([
  [{ name: ' Atlas Info ', phone: '05.22.11.22.33' }, false],
  [{ name: 'Atlas', phone: '05 22 11 22 33' }, true],
  [{ name: '', phone: '' }, true],
])('%j changes the supplier: %s', (typed, changed) => {
  expect(supplierChanged(supplierRule.parse(typed), SAVED)).toBe(changed)
})

test.each([
  ['  ', '', 'required'],
  ['a'.repeat(81), '', 'tooLong'],
  ['', '1234567', 'invalid'],
])('a supplier "%s" with the phone "%s" is refused: %s', (name, phone, message) => {
  const { error } = supplierRule.safeParse({ name, phone })
  expect(error?.issues.map((issue) => issue.message)).toEqual([message])
})
