/*
 * Checks how typed text is read as receipt numbers and in which order the entries are listed.
 */
import { expect, test } from 'vitest'

import type { SearchHit } from '../../../../shared/answers/people.ts'
import { entriesOf, receiptNumbersOf } from './entries.ts'

// A bare number gives this year first, then the one before. Leading zeros fall away, so 000045
// becomes 45.
test.each([
  ['123', ['2026-123', '2025-123']],
  ['١٢٣', ['2026-123', '2025-123']],
  ['2025 - 45', ['2025-45']],
  ['2025-000045', ['2025-45']],
  ['1999-45', []],
  ['0', []],
  ['1234567', []],
  ['Bennani', []],
])('the text "%s" is read as the receipt numbers %o', (typed, names) => {
  expect(receiptNumbersOf(typed, 2026).map(({ year, no }) => `${year}-${no}`)).toEqual(names)
})

// The family stays whatever its name, as only students are filtered by the query.
test('students are found without accents, and listed between the families and the actions', () => {
  const students = [{ name: 'Zoé' }, { name: 'Hélène' }, { name: 'Ali', nameAlt: 'علي' }]
  const hits = [{ payer: { id: 1 }, students }] as unknown as SearchHit[]
  const found = entriesOf([], hits, 'helene').map((entry) =>
    entry.group === 'students' ? entry.student.name : entry.group,
  )
  expect(found).toEqual(['families', 'Hélène', 'actions', 'actions', 'actions'])
})
