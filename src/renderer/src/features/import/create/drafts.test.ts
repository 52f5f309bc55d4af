/*
 * Checks what a new offer is filled in with and which fields of a typed group are refused. The
 * group cases change a draft that passes, so the problems come from the changes. Many of them show
 * that a field is judged only when a choice elsewhere brings it into play.
 */
import { expect, test } from 'vitest'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { groupDraft, NEW, newOffer } from './drafts.ts'

const category = { id: 3, nameFr: 'Lycée', nameAr: null, archived: false }
const catalogueOf = (...categories: Catalogue['categories']) => ({ categories }) as Catalogue

test('a new offer is filled in with the listed name, and with the category if there is only one', () => {
  const from = '2026-09-01'
  const other = { ...category, id: 4 }
  expect(newOffer('الفيزياء', catalogueOf(category), from)).toMatchObject({
    nameFr: 'الفيزياء',
    nameAr: 'الفيزياء',
    categoryId: '3',
  })
  // An archived category doesn't count, so a new one has to be made.
  expect(newOffer('SVT', catalogueOf({ ...category, archived: true }), from)).toMatchObject({
    nameAr: '',
    categoryId: NEW,
  })
  // With two categories in use, nothing is chosen for the user.
  expect(newOffer('SVT', catalogueOf(category, other), from).categoryId).toBe('')
})

/**
 * Passes although the amount is empty and the phone is wrong: with an existing offer and no
 * teacher, neither is judged.
 */
const group = {
  ...newOffer('', catalogueOf(category), '2026-09-01'),
  name: 'Samedi',
  offerId: '1',
  teacherId: '',
  teacherFrom: '',
  teacherName: '',
  teacherPhone: '12345',
}
const offer = { offerId: NEW, nameFr: 'SVT', amount: '0' }
/**
 * Three subjects are ticked, so chooseN may be 1 to 3: the Arabic digit for 3 passes and 4 is
 * refused.
 */
const pack = { ...offer, kind: 'pack_choice', items: [1, 2, 3] }

test.each<[object, Record<string, string>]>([
  [{}, {}],
  [
    { name: ' ', offerId: '' },
    { name: 'required', offerId: 'required' },
  ],
  [{ teacherId: '7' }, { teacherFrom: 'required' }],
  [
    { teacherId: NEW, teacherFrom: '2026-09-01' },
    { teacherName: 'required', teacherPhone: 'invalid' },
  ],
  [offer, {}],
  [
    { offerId: NEW, categoryId: NEW },
    { nameFr: 'required', categoryFr: 'required', amount: 'required' },
  ],
  [{ ...offer, amount: '100 000,01' }, { amount: 'invalid' }],
  [{ ...pack, chooseN: '٣' }, {}],
  [{ ...pack, chooseN: '4' }, { chooseN: 'invalid' }],
  [{ ...pack, kind: 'pack', items: [1] }, { items: 'packTwoSubjects' }],
  // What was ticked for a pack no longer counts.
  [{ ...offer, items: [1] }, {}],
])('a group typed with %o is refused for %o', (changes, problems) => {
  const issues = groupDraft.safeParse({ ...group, ...changes }).error?.issues ?? []
  const found = issues.map(({ path, message }) => [path.join('.'), message] as const)
  // For a repeated key the last entry wins; reversed, that is the first problem of each field.
  expect(Object.fromEntries(found.toReversed())).toEqual(problems)
})
