/*
 * Checks how the query of a settings address picks a group and a section, for the admin and for
 * the secretary.
 */
import { expect, test } from 'vitest'

import { groupOf, sectionOf, sectionPath } from './address.ts'

// "constructor" is a name that every plain object inherits, so it proves that only the table's own
// keys count.
test.for([
  ['', 'centre', undefined],
  ['?section=receipts', 'receipts', undefined],
  ['?section=lock', 'accounts', 'lock'],
  ['?section=reminders', 'months', 'reminders'],
  ['?section=constructor', 'centre', undefined],
] as const)('%s shows the admin the group %s', ([search, group, section]) => {
  expect(groupOf(search, true)).toBe(group)
  expect(sectionOf(search)).toBe(section)
  expect(groupOf(search, false)).toBe('accounts')
})

test('a link leads to its section', () => {
  expect(sectionOf(sectionPath('printers').replace('/settings', ''))).toBe('printers')
})
