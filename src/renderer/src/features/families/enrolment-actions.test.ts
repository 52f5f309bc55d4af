/*
 * Checks which acts the menu offers for an enrolment and which date an act opens with. The
 * fixtures are partial objects cast to the full types, so a rule that starts to read another field
 * finds it undefined. The menus of the table are worked out while the table is built, and each
 * test then compares the finished texts.
 */
import { expect, test } from 'vitest'

import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import { actsOf } from './enrolment-actions.ts'
import { dateAtOpening } from './enrolment/action-rules.ts'

const TODAY = '2026-11-12'

const subject = { kind: 'subject' } as CatalogueOffer
const pack = { kind: 'pack' } as CatalogueOffer
const course = { kind: 'course' } as CatalogueOffer
const attendance = (id: number, lastDate: string | null = null, fromDate = '2026-10-01') => ({
  id,
  groupId: id,
  fromDate,
  lastDate,
})
/**
 * By default it is active, has no end and attends one group for its one part; a case names just
 * what differs.
 */
const enrolment = (changes: Partial<EnrolmentView>) =>
  ({
    status: 'active',
    startDate: '2026-10-01',
    lastDate: null,
    parts: 1,
    groups: [attendance(1)],
    createdOn: '2026-10-01',
    ...changes,
  }) as EnrolmentView

/** Each group of the menu as one text, with the attendance that it is about. */
const menu = (
  offer: CatalogueOffer | undefined,
  changes: Partial<EnrolmentView>,
  { isAdmin = false, owes = false } = {},
) =>
  actsOf(enrolment(changes), { offer, isAdmin, today: TODAY, owes }).map(
    ({ attendance: about, admin, acts }) =>
      [about?.id, admin && 'admin', ...acts.map(({ kind }) => kind)].filter(Boolean).join(' '),
  )

const admin = { isAdmin: true }
const twoSubjects = { parts: 2, groups: [attendance(1), attendance(2)] }
/**
 * One of the two attendances has an end, so one attended group stands against two parts: a place
 * is free and `add` is offered.
 */
const oneDropped = { parts: 2, groups: [attendance(1), attendance(2, '2026-11-01')] }
/**
 * Still active on TODAY, but with a last day it no longer counts as running, so the everyday acts
 * disappear and the admin's remain.
 */
const ending = { lastDate: '2026-11-20' }
const ended = { status: 'ended', lastDate: '2026-11-01' } as const

// The number in a text is the attendance id, which is there only when a group has a menu part of
// its own. A single subject has its acts merged with those of the whole enrolment, hence 'change
// end' without a number, while a pack gives '1 change drop'.
test.each<[string, string[], string[]]>([
  ['a subject', menu(subject, {}), ['change end']],
  ['one written today', menu(subject, { createdOn: TODAY }), ['change end', 'cancel']],
  ['the admin’s subject', menu(subject, {}, admin), ['change end', 'admin price', 'cancel']],
  ['a course', menu(course, {}, admin), ['change end', 'cancel']],
  ['a full pack', menu(pack, twoSubjects), ['1 change drop', '2 change drop', 'end']],
  ['a pack with a free place', menu(pack, oneDropped), ['1 change drop', 'add end']],
  [
    'the same for the admin',
    menu(pack, oneDropped, admin),
    ['1 change drop', '2 fixGroupEnd', 'add end', 'admin price', 'cancel'],
  ],
  ['one that ends soon', menu(subject, ending), []],
  ['the same for the admin', menu(subject, ending, admin), ['admin fixEnd price', 'cancel']],
  ['one that has ended', menu(subject, ended, admin), ['admin fixEnd']],
  [
    'a cancelled one that still owes',
    menu(subject, { status: 'cancelled' }, { isAdmin: true, owes: true }),
    ['admin fixDue cancelDue'],
  ],
  ['one of an unknown offer', menu(undefined, {}, admin), ['change end', 'cancel']],
])('%s offers what may be done to it', (_, offered, expected) => {
  // The order counts too: a menu part that has moved fails just as a missing one does.
  expect(offered).toEqual(expected)
})

test('an action’s date starts at the first day that would not be refused', () => {
  const joinedToday = attendance(1, null, TODAY)
  const startsLater = enrolment({ startDate: '2026-12-01' })
  const laterGroup = attendance(1, null, '2026-12-01')
  const open = (act: Parameters<typeof dateAtOpening>[0], of = enrolment({})) =>
    dateAtOpening(act, of, TODAY)

  expect(open({ kind: 'change', attendance: attendance(1) })).toBe(TODAY)
  // The group was joined on the 12th itself, so the proposal is the day after.
  expect(open({ kind: 'change', attendance: joinedToday })).toBe('2026-11-13')
  // The last day lies just before the first one, 1 December, which means that the group was never
  // attended.
  expect(open({ kind: 'drop', attendance: laterGroup })).toBe('2026-11-30')
  expect(open({ kind: 'end' }, startsLater)).toBe('2026-11-30')
  expect(open({ kind: 'add' }, startsLater)).toBe('2026-12-01')
  const place = { groups: [attendance(1, '2026-11-20'), attendance(2, '2026-11-25')] }
  // The one part is taken until the 25th, the later of the two ends, so the next free day is the
  // 26th.
  expect(open({ kind: 'add' }, enrolment(place))).toBe('2026-11-26')
})
