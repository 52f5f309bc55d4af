/*
 * Checks how columns of a sheet are matched to import fields, which fields are still lacking, and
 * how columns are lettered. The expected mappings name just the fields that are found;
 * EMPTY_MAPPING supplies null for the rest.
 */
import { expect, test } from 'vitest'

import type { ImportField } from '../../../../shared/types/limits.ts'
import { columnLetter, EMPTY_MAPPING, fieldsLacking, guessMapping } from './columns.ts'

/**
 * Stands in the order of the keys of EMPTY_MAPPING, so the first case can expect each field at its
 * own position. A new field needs its title at the same place here.
 */
const TEMPLATE = [
  'Nom du parent',
  'Nom du parent en arabe',
  'Téléphone 1',
  'Téléphone 2',
  'Élève',
  "Nom de l'élève en arabe",
  "Téléphone de l'élève",
  'Offre',
  'Groupes',
  'Début',
  "Payé jusqu'au",
  'Prix convenu',
]

test.each<[string[], Partial<Record<ImportField, number>>]>([
  [TEMPLATE, Object.fromEntries(Object.keys(EMPTY_MAPPING).map((field, at) => [field, at]))],
  [
    ['Prix', 'NOM DU PARENT', 'Téléphone', 'Tél 2', 'Prénom de l’élève', 'Matière', 'Date début'],
    { amount: 0, payerName: 1, phone1: 2, phone2: 3, studentName: 4, offer: 5, startDate: 6 },
  ],
  [
    ['هاتف ١', 'وليّ الامر', 'التلميـــذ', 'المجموعه'],
    { phone1: 0, payerName: 1, studentName: 2, groups: 3 },
  ],
  // The further left of two, the earlier of two fields, and nothing for what says nothing.
  [['Téléphone', 'Téléphone'], { phone1: 0 }],
  [['Parent/Enfant'], { payerName: 0 }],
  [['Nom', '---', ''], {}],
])('the columns %j are taken for %j', (titles, found) => {
  expect(guessMapping(titles)).toEqual({ ...EMPTY_MAPPING, ...found })
})

// The two dates are lacking together or not at all: naming paidUntil also clears startDate.
test('the columns need a start date or a paid-until date, not both', () => {
  const named = { ...EMPTY_MAPPING, payerName: 0, studentName: 1, offer: 2 }
  expect(fieldsLacking(EMPTY_MAPPING)).toEqual([
    'payerName',
    'studentName',
    'offer',
    'startDate',
    'paidUntil',
  ])
  expect(fieldsLacking(named)).toEqual(['startDate', 'paidUntil'])
  expect(fieldsLacking({ ...named, paidUntil: 3 })).toEqual([])
})

// The values lie where a letter is added: 26 gives A for 26 / 26 - 1 = 0, then A for the remainder
// 0; 701 is the last with two letters.
test('columns are lettered as in a spreadsheet', () => {
  expect([0, 25, 26, 27, 701, 702].map(columnLetter)).toEqual(['A', 'Z', 'AA', 'AB', 'ZZ', 'AAA'])
})
