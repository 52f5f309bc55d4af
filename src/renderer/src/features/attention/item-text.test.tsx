/*
 * Checks the French wording of items by rendering their sentence and their labels to static markup
 * and comparing the bare text. Each row gives the expected sentence, the fields that make the
 * item, and the expected labels joined by commas. The fields are laid over a neutral entry, and
 * names are looked up in one small catalogue.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import type { AttentionItem } from '../../../../shared/answers/attention.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { indexOf } from '../catalogue/catalogue-index.ts'
import { ItemFacts } from './item-facts.tsx'
import { ItemSentence } from './item-sentence.tsx'

/**
 * Holds only what the lookups read, hence the cast. Teacher 4 and group 8 appear in rows below but
 * not here, which covers ids that aren't known.
 */
const catalogue = indexOf({
  offers: [{ id: 1, nameFr: 'Maths', nameAr: null }],
  groups: [{ id: 1, offerId: 1, name: 'Groupe A' }],
  teachers: [
    { id: 3, name: 'Karim' },
    { id: 7, name: 'Nadia' },
  ],
  reasons: [{ id: 5, labelFr: 'Oubli', labelAr: null }],
  expenseKinds: [{ id: 2, labelFr: 'Fournitures', labelAr: null }],
} as unknown as Catalogue)

/**
 * Months count from 0 in Date.UTC, so 10 is November and atMs falls on the same day as onDate.
 */
const ENTRY = {
  seq: 9,
  atMs: Date.UTC(2026, 10, 12, 9),
  onDate: '2026-11-12',
  byName: null,
  byRole: null,
  amountC: null,
  reasonId: null,
  payer: null,
  receipt: null,
  enrolmentId: null,
  closeId: null,
}
const student = {
  studentId: 1,
  studentName: 'Salma',
  offerId: 1,
  offerNameFr: 'Maths',
  offerNameAr: null,
}
/**
 * With no end date, the period label reads "Formation entière".
 */
const due = { dueId: 1, period: 0, startDate: '2026-10-15', endDate: null, ...student }
/**
 * This and the next constant are spread over a due to pick the branch: a fee has its year in the
 * sentence and no period label, the other has the label.
 */
const month = { fee: false, schoolYear: null, feeLabel: null }
const fee = { fee: true, schoolYear: 2026, feeLabel: '2026-2027' }
/**
 * Amounts are in centimes, with the underscore before the last two digits: 50_00 is 5000, or 50,00
 * DH. The day equals that of the entry, so no cash day is told until a row overrides it.
 */
const shortage = { bizDate: '2026-11-12', expectedC: 100_00, countedC: 50_00 }
const move = { move: 'group_changed', groupId: 1, fromGroupId: null } as const
const change = { change: 'reason', reasonId: 5, use: 'price', created: false } as const

/**
 * A row must give the kind and its facts; any other field it gives replaces the neutral one.
 */
type Told = Pick<AttentionItem, 'kind' | 'facts'> & Partial<AttentionItem>

// An empty last column means that no label may appear at all. In the second pay row group 8 is
// unknown, so the known old group isn't told either.
test.each<[sentence: string, Told, facts: string]>([
  [
    'Il manquait 50,00 DH à la clôture',
    { kind: 'cash_difference', amountC: -50_00, facts: shortage },
    '',
  ],
  [
    'Il y avait 50,00 DH de trop à la clôture',
    { kind: 'cash_difference', amountC: 50_00, facts: { ...shortage, bizDate: '2026-11-11' } },
    'Caisse du 11/11/2026',
  ],
  [
    'Frais d’inscription 2026-2027 annulés 150,00 DH motif : Oubli',
    { kind: 'due_cancelled', amountC: 150_00, reasonId: 5, facts: { ...due, ...fee } },
    'Élève : Salma, Offre : Maths',
  ],
  [
    'Montant dû corrigé 120,00 DH',
    {
      kind: 'due_replaced',
      amountC: 120_00,
      facts: { ...due, ...month, newDueId: 2, oldC: 300_00, newC: 120_00 },
    },
    'Avant : 300,00 DH, Formation entière, Élève : Salma, Offre : Maths',
  ],
  [
    'Inscription annulée',
    {
      kind: 'enrolment_cancelled',
      facts: { ...student, sameDay: true, startDate: '2026-11-01' },
    },
    'Élève : Salma, Offre : Maths',
  ],
  [
    'Paie des enseignants changée par la secrétaire 80,00 DH',
    {
      kind: 'teacher_pay_moved',
      amountC: 80_00,
      facts: { ...move, fromTeacherIds: '3,4', toTeacherIds: '3,7' },
    },
    'De Karim à Karim, Nadia, Groupe A – Maths',
  ],
  [
    'Paie des enseignants changée par la secrétaire',
    {
      kind: 'teacher_pay_moved',
      facts: { ...move, groupId: 8, fromGroupId: 1, fromTeacherIds: '', toTeacherIds: '7' },
    },
    'Gagné par Nadia',
  ],
  [
    'Motif modifié par la secrétaire',
    {
      kind: 'catalogue_by_secretary',
      facts: { ...change, changed: 'suggestC,suggestBp,colour' },
    },
    'Motif : Oubli, Changé : réduction proposée',
  ],
  [
    '5 mots de passe faux de suite pour le compte « — »',
    { kind: 'admin_login_failures', facts: { role: null, failures: 5 } },
    '',
  ],
])('“%s”', (sentence, told, facts) => {
  const item = { ...ENTRY, ...told } as AttentionItem
  // Tags are removed without leaving a space, so the gaps and commas must come from the rendered
  // text itself, hidden separators included. Non-breaking spaces become plain ones so that the
  // expected texts can be typed normally.
  const textOf = (element: React.ReactNode) =>
    renderToStaticMarkup(element)
      .replace(/<[^>]*>/g, '')
      .replaceAll('\u00a0', ' ')
      .trim()
  expect(textOf(<ItemSentence {...{ item, catalogue }} />)).toBe(sentence)
  expect(textOf(<ItemFacts {...{ item, catalogue }} />)).toBe(facts)
})
