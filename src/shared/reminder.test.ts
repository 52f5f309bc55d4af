/*
 * Checks which braces in a reminder's wording count as unknown placeholders.
 */
import { expect, test } from 'vitest'

import { DEFAULT_REMINDER_TEMPLATES, unknownPlaceholders } from './reminder.ts'

test('the unknown placeholders of a reminder are found, and the default wordings have none', () => {
  expect(unknownPlaceholders('{prenom} {famille} {prenom} {Famille} { mois } {}')).toEqual([
    '{prenom}',
    '{Famille}',
    '{ mois }',
    '{}',
  ])
  // Inside doubled braces the inner {famille} is matched, and is known; a brace without its
  // partner matches nothing.
  expect(unknownPlaceholders('{{famille}} {mois } prenom} {nom')).toEqual(['{mois }'])
  expect(Object.values(DEFAULT_REMINDER_TEMPLATES).flatMap(unknownPlaceholders)).toEqual([])
})
