/*
 * Runs groupsWithoutTerms on a catalogue of one teacher and one group, and checks whether that
 * group is found to lack terms. Each case changes only what it is about, in the group or in the
 * terms.
 */
import { expect, test } from 'vitest'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { PayTerm } from '../../../../shared/answers/teachers.ts'
import { groupsWithoutTerms } from './missing-terms.ts'

/**
 * Names no group, so it settles all groups of its teacher, but only while it is in force.
 */
const MONTHLY: Partial<PayTerm> = { groupId: null, mode: 'monthly' }

test.for<[string, Partial<CatalogueGroup>, Partial<PayTerm>[], missing: boolean]>([
  ['no term at all', {}, [], true],
  ['a term for the group', {}, [{}], false],
  ['a term to come', {}, [{ inForce: false }], false],
  ['no pay on purpose', {}, [{ mode: 'none' }], false],
  ['a term for another group', {}, [{ groupId: 2 }], true],
  ['a term of another teacher', {}, [{ teacherId: 8 }], true],
  ['a monthly amount', {}, [MONTHLY], false],
  ['a monthly amount to come', {}, [{ ...MONTHLY, inForce: false }], true],
  ['a monthly amount that was ended', {}, [{ ...MONTHLY, mode: 'none' }], true],
  ['a last day today', { lastDate: '2026-11-03' }, [], true],
  ['a last day yesterday', { lastDate: '2026-11-02' }, [], false],
  ['nobody to teach it yet', { teacherId: null }, [], false],
])('whether a group lacks pay terms is judged rightly with %s', ([, group, terms, missing]) => {
  const catalogue = {
    today: '2026-11-03',
    teachers: [{ id: 7 }],
    groups: [{ id: 1, teacherId: 7, lastDate: null, archived: false, ...group }],
  } as Catalogue
  // The defaults make a term that fits teacher 7 and group 1, so an empty object is enough to
  // settle the group.
  const given = terms.map(
    (term) => ({ teacherId: 7, groupId: 1, mode: 'percent', inForce: true, ...term }) as PayTerm,
  )
  expect(groupsWithoutTerms(catalogue, given)).toHaveLength(missing ? 1 : 0)
})
