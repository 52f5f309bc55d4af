/*
 * Tests the rules of an enrolment on a small catalogue: which problem is told first, what request
 * comes out when nothing is wrong, which list price holds on a day and how a reason lowers it. The
 * `check` helper starts from a maths enrolment that lacks just its group, so a case states only
 * what differs.
 */
import { expect, test } from 'vitest'

import type { Catalogue, CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { indexOf } from '../../catalogue/catalogue-index.ts'
import { checkEnrolment, type EnrolmentValues, listPriceOn, priceAfter } from './rules.ts'

/**
 * The default price begins on 2026-09-01, so a start on 2026-08-31 finds none.
 */
const offer = (id: number, changes: Partial<CatalogueOffer> = {}): CatalogueOffer => ({
  id,
  categoryId: 1,
  kind: 'subject',
  nameFr: `Offre ${id}`,
  nameAr: null,
  items: [],
  chooseN: null,
  priceC: 30_000,
  prices: [{ validFrom: '2026-09-01', amountC: 30_000, atMs: 1 }],
  feeC: null,
  fees: [],
  archived: false,
  ...changes,
})

const maths = offer(1)
const french = offer(2)
const physics = offer(3)
const pack = offer(4, { kind: 'pack', items: [1, 2] })
const choice = offer(5, { kind: 'pack_choice', items: [1, 2, 3], chooseN: 2 })
/**
 * A null `lastDate` means no end. Group 11 below ends on 2026-10-31, before the usual start of
 * 2026-11-12.
 */
const group = (id: number, offerId: number, lastDate: string | null = null) => ({
  id,
  offerId,
  name: `${id}`,
  room: null,
  slots: [],
  teacherId: null,
  teachers: [],
  lastDate,
  attending: 0,
  archived: false,
})
/**
 * The cast lets the catalogue leave out the lists that these tests don't need.
 */
const index = indexOf({
  offers: [maths, french, physics, pack, choice],
  groups: [group(10, 1), group(11, 1, '2026-10-31'), group(20, 2), group(30, 3)],
  reasons: [],
} as unknown as Catalogue)

/**
 * Cases write groups as a plain object from subject to group. Its keys are strings, so they become
 * numbers again for the map. `listDate` follows the start date unless a case sets it.
 */
const check = ({ groups = {}, ...changes }: Changes) =>
  checkEnrolment(index, {
    offer: maths,
    startDate: '2026-11-12',
    reasonId: null,
    priceText: '300',
    paidUntil: null,
    listDate: changes.startDate ?? '2026-11-12',
    today: '2026-11-12',
    ...changes,
    groups: new Map(Object.entries(groups).map(([subject, id]) => [Number(subject), id])),
  })
type Changes = Partial<Omit<EnrolmentValues, 'groups'>> & { groups?: Record<number, number> }

// The cases before `no group` lack a group as well, yet expect another problem, so they also fix
// that those checks come first. The year is exact: from 2026-11-12, paid until 2027-11-13 is too
// far, while 2027-11-12 passes in the next test.
test.each<[string, Changes, object]>([
  ['no offer', { offer: undefined }, { field: 'offer', offerRequired: true }],
  ['half a date', { startDate: '' }, { field: 'startDate', form: 'invalid' }],
  ['paid before it starts', { paidUntil: '2026-11-11' }, { code: 'paid_until_before_start' }],
  ['paid for over a year', { paidUntil: '2027-11-13' }, { code: 'paid_until_too_far' }],
  ['no price yet', { startDate: '2026-08-31' }, { field: 'offer', code: 'no_list_price' }],
  ['no group', {}, { field: 'groups', code: 'group_required' }],
  ['a group that has ended', { groups: { 1: 11 } }, { field: 'groups', code: 'group_ended' }],
  [
    'a group more than the pack has',
    { offer: choice, groups: { 1: 10, 2: 20, 3: 30 } },
    { field: 'groups', code: 'too_many_groups', params: { parts: 2 } },
  ],
  ['no amount', { groups: { 1: 10 }, priceText: '-3' }, { field: 'price', form: 'invalid' }],
  ['too much', { groups: { 1: 10 }, priceText: '300,01' }, { code: 'price_above_list' }],
  ['less, without a reason', { groups: { 1: 10 }, priceText: '299' }, { code: 'reason_required' }],
])('%s is told at its field', (_, changes, problem) => {
  // Matches a part of the problem, so a case may leave out keys such as `field`.
  expect(check(changes)).toMatchObject({ problem })
})

test('what passes becomes a request, with a reason only for a lower price', () => {
  // The typed 300 equals the list price, so reason 7 is dropped from the request. A group for one
  // of the pack's two subjects is enough.
  const request = { offerId: 4, startDate: '2026-11-12', amountC: 30_000, reasonId: null }
  expect(check({ offer: pack, groups: { 2: 20 }, reasonId: 7 })).toEqual({
    request: { ...request, groupIds: [20] },
  })
  // The decimal comma is read: `250,5` becomes 25_050 centimes, below the list price, so the
  // reason is kept.
  const lower = check({
    offer: pack,
    groups: { 2: 20, 1: 10 },
    reasonId: 7,
    priceText: '250,5',
    paidUntil: '2027-11-12',
  })
  expect(lower).toEqual({
    request: {
      ...request,
      groupIds: [10, 20],
      amountC: 25_050,
      reasonId: 7,
      paidUntil: '2027-11-12',
    },
  })
})

test('the list price is the latest of those that have begun', () => {
  // Two prices begin on 2026-11-01; the one with the higher `atMs`, which also stands first, is
  // expected from that day. The price of 2026-11-13 counts from that very day.
  const prices = [
    { validFrom: '2026-11-13', amountC: 3, atMs: 1 },
    { validFrom: '2026-11-01', amountC: 2, atMs: 9 },
    { validFrom: '2026-11-01', amountC: 1, atMs: 8 },
  ]
  const days = ['2026-10-31', '2026-11-12', '2026-11-13']
  expect(days.map((day) => listPriceOn({ prices }, day))).toEqual([null, 2, 3])
})

// 15% of 33_333 is 4_999.95; the reduction is cut to 4_999, which leaves 28_334. A reduction above
// the price stops at 0. Where a reason has both, the amount goes before the share: 3_000 less
// 1_000 is 2_000, not the 1_500 that 50% would give.
test.each([
  [30_000, null, 1000, 27_000],
  [33_333, null, 1500, 28_334],
  [3_000, 5_000, null, 0],
  [3_000, null, 12_000, 0],
  [3_000, 1_000, 5_000, 2_000],
  [3_000, null, null, 3_000],
])('%i less %o or %o basis points is %i', (listC, suggestC, suggestBp, amountC) => {
  expect(priceAfter(listC, { suggestC, suggestBp })).toBe(amountC)
})
