/*
 * Runs the enrolment channels against a test centre whose clock starts on 2026-09-15 and checks
 * their answers and refusal codes. Each test builds its own centre, so ids begin anew and nothing
 * carries over between tests. Most requests start from the maths or pack template and override a
 * few fields, and enrol adds a new student to them. Within a test the order of steps matters: the
 * role set by as and the day set by goTo hold for every call that follows.
 */
import { expect, test } from 'vitest'

import type { EnrolmentPreview } from '../../shared/answers/enrolment.ts'
import type { Sent } from '../../shared/types/channels.ts'
import { codeOf, newId, type TestCentre } from '../testing.ts'
import {
  BIOLOGY,
  CANCEL_REASON,
  COURSE,
  MATHS,
  newStudent,
  OTHER_MATHS_GROUP,
  PACK,
  PHYSICS,
  PRICE_REASON,
  teachingCentre,
  TWO_OF_THREE,
} from './testing.ts'

type NewEnrolment = Sent<'enrolment.preview'>

/** Maths from today on, at its list price. */
const maths = {
  offerId: MATHS,
  startDate: '2026-09-15',
  groupIds: [MATHS],
  amountC: 300_00,
  reasonId: null,
}
/**
 * The pack can be taken without any group, which maths can't, so tests can add the groups later.
 */
const pack = { ...maths, offerId: PACK, groupIds: [] as number[], amountC: 600_00 }

/**
 * Makes a new student each time, so the first student and the first enrolment of the answer are
 * the ones just written.
 */
async function enrol(centre: TestCentre, enrolment: Partial<NewEnrolment> = {}) {
  const studentId = await newStudent(centre)
  const family = await centre.write('enrolment.create', { ...maths, studentId, ...enrolment })
  return family.students[0]!.enrolments[0]!
}

/**
 * Keeps just the fields that the cases compare, with months and fees as short tuples, so that an
 * expected preview fits on a few lines.
 */
const shortly = ({ months, dueNow, fees, startC }: EnrolmentPreview) => ({
  months: months.map(({ startDate, endDate, amountC }) => [startDate, endDate, amountC]),
  dueNow,
  fees: fees.map(({ label, amountC }) => [label, amountC]),
  startC,
})

test('a preview tells to the centime what the enrolment then owes', async () => {
  const centre = await teachingCentre()
  const inTwoMonths = '2026-11-20'
  const cases: [Partial<NewEnrolment>, ReturnType<typeof shortly>][] = [
    [
      { startDate: '2026-08-20' },
      {
        months: [
          ['2026-08-20', '2026-09-19', 300_00],
          ['2026-09-20', '2026-10-19', 300_00],
        ],
        dueNow: true,
        fees: [['2026-2027', 200_00]],
        startC: 800_00,
      },
    ],
    [
      { startDate: inTwoMonths },
      {
        months: [[inTwoMonths, '2026-12-19', 300_00]],
        dueNow: false,
        fees: [['2026-2027', 200_00]],
        startC: 500_00,
      },
    ],
    [
      { startDate: inTwoMonths, offerId: COURSE, groupIds: [COURSE], amountC: 1000_00 },
      { months: [[inTwoMonths, null, 1000_00]], dueNow: true, fees: [], startC: 1000_00 },
    ],
    [
      { paidUntil: '2026-10-14' },
      {
        months: [['2026-10-15', '2026-11-14', 300_00]],
        dueNow: false,
        fees: [],
        startC: 300_00,
      },
    ],
    [
      { offerId: COURSE, groupIds: [COURSE], amountC: 1000_00, paidUntil: '2026-09-15' },
      { months: [], dueNow: false, fees: [], startC: 0 },
    ],
  ]
  // The maths offer alone gets a fee, which is why the courses are expected to have none.
  const fee = { offerId: MATHS, validFrom: '2026-09-01', amountC: 200_00 }
  await centre.write('catalogue.setOfferFee', fee)
  // The registration year begins in September, hence the label 2026-2027 in the expected fees.
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  for (const [enrolment, expected] of cases) {
    const { preview, written } = await previewAndEnrol(centre, enrolment)
    expect(preview).toEqual(expected)
    // Enrolling writes the whole previewed sum if it is due now, and otherwise nothing yet. The
    // start on 2026-08-20 gives two months of 300.00 and a fee of 200.00, so 800.00, while the one
    // on 2026-11-20 is previewed at 500.00 but leaves no dues.
    expect(written).toEqual(expected.dueNow ? expected.startC : 0)
  }

  await centre.write('settings.setCalendarMonths', { firstMonth: 'prorata' })
  const { preview, written } = await previewAndEnrol(centre, { startDate: '2026-09-21' })
  // Ten of September's thirty days remain from the 21st, so the month costs 300.00 × 10 / 30 =
  // 100.00. The fee of 200.00 brings the start to 300.00.
  expect(preview.months).toEqual([['2026-09-21', '2026-09-30', 100_00]])
  expect([preview.startC, written]).toEqual([300_00, 300_00])
})

async function previewAndEnrol(centre: TestCentre, enrolment: Partial<NewEnrolment>) {
  // A student of their own for each case keeps earlier enrolments and fees out of the sums.
  const input = { ...maths, ...enrolment, studentId: await newStudent(centre) }
  // Has to come before the create call: afterwards the same input would be refused as already
  // enrolled.
  const preview = shortly(await centre.call('enrolment.preview', input))
  const { payer } = await centre.write('enrolment.create', input)
  const { students } = await centre.call('dues.ofPayer', { payerId: payer.id })
  // Registration fees are listed beside the enrolments, not among their dues, so both are gathered
  // before adding up.
  const dues = students.flatMap(({ enrolments, fees }) => [
    ...enrolments.flatMap((each) => each.dues),
    ...fees,
  ])
  return { preview, written: dues.reduce((sumC, { amountC }) => sumC + amountC, 0) }
}

test('a new enrolment is refused for its first fault', async () => {
  const centre = await teachingCentre()
  const studentId = await newStudent(centre)
  // The group's last day is still open to a new enrolment and the day after isn't, which the two
  // biology cases below pin down.
  await centre.write('catalogue.setGroupEnd', { groupId: BIOLOGY, lastDate: '2026-09-20' })
  const lower = { amountC: 250_00 }
  // An offer that allows two groups, of different subjects: three are refused for their number,
  // two maths groups for their subject.
  const choice = { ...pack, offerId: TWO_OF_THREE, amountC: 450_00 }
  // The order of the checks shows where an input has two faults: an unknown student with paidUntil
  // gives forbidden, so the role is judged before the student is looked up. For the secretary a
  // start may lie from 7 days back, 2026-09-08, to 30 days ahead, 2026-10-15. A reason of the
  // wrong kind counts as no reason.
  const cases: [Partial<NewEnrolment>, string][] = [
    [{ studentId: 99, offerId: 99 }, 'not_found'],
    [{ startDate: '2026-09-07' }, 'date_not_allowed'],
    [{ startDate: '2026-09-08' }, 'ok'],
    [{ startDate: '2026-10-15' }, 'ok'],
    [{ startDate: '2026-10-16' }, 'date_not_allowed'],
    [{ groupIds: [] }, 'group_required'],
    [pack, 'ok'],
    [{ groupIds: [PHYSICS] }, 'group_not_in_offer'],
    [{ ...pack, groupIds: [BIOLOGY], startDate: '2026-09-20' }, 'ok'],
    [{ ...pack, groupIds: [BIOLOGY], startDate: '2026-09-21' }, 'group_ended'],
    [{ ...choice, groupIds: [MATHS, PHYSICS, BIOLOGY] }, 'too_many_groups'],
    [{ ...choice, groupIds: [MATHS, OTHER_MATHS_GROUP] }, 'one_group_per_subject'],
    [{ amountC: 301_00 }, 'price_above_list'],
    [lower, 'reason_required'],
    [{ ...lower, reasonId: 99 }, 'not_found'],
    [{ ...lower, reasonId: CANCEL_REASON }, 'reason_required'],
    [{ ...lower, reasonId: PRICE_REASON }, 'ok'],
    [{ reasonId: PRICE_REASON }, 'invalid_input'],
    [{ studentId: 99, paidUntil: '2026-10-14' }, 'forbidden'],
  ]
  // The admin isn't held to those dates, but a list price must exist. With paidUntil, the price is
  // no longer judged on the start day, so 2025-12-31 passes there. The paid days may end from the
  // start day up to a year later.
  const forAdmin: [Partial<NewEnrolment>, string][] = [
    [{ startDate: '2026-01-01' }, 'ok'],
    [{ startDate: '2025-12-31' }, 'no_list_price'],
    [{ startDate: '2025-12-31', paidUntil: '2026-01-05' }, 'ok'],
    [{ paidUntil: '2026-09-14' }, 'paid_until_before_start'],
    [{ paidUntil: '2027-09-15' }, 'ok'],
    [{ paidUntil: '2027-09-16' }, 'paid_until_too_far'],
  ]
  const judge = async (enrolment: Partial<NewEnrolment>, code: string) => {
    const input = { ...maths, studentId, ...enrolment }
    // A preview writes nothing, so one student serves all the cases without ever being enrolled
    // already.
    const outcome = await codeOf(centre.call('enrolment.preview', input))
    // The input stands on both sides so that a failing comparison shows which case it was.
    expect([enrolment, outcome]).toEqual([enrolment, code])
  }
  centre.as('secretary')
  for (const [enrolment, code] of cases) await judge(enrolment, code)
  centre.as('admin')
  for (const [enrolment, code] of forAdmin) await judge(enrolment, code)
})

test('a student is enrolled once in an offer for as long as a group of it goes on', async () => {
  const centre = await teachingCentre()
  const studentId = await newStudent(centre)
  // The clientId is fixed here so that the very same request can be sent twice.
  const first = { ...maths, studentId, clientId: newId() }
  const family = await centre.call('enrolment.create', first)
  // The repeated request gets the first answer again and adds no second enrolment.
  expect(await centre.call('enrolment.create', first)).toEqual(family)
  expect(family.students[0]!.enrolments).toHaveLength(1)

  const again = (startDate: string) =>
    codeOf(centre.call('enrolment.preview', { ...maths, studentId, startDate }))
  // An earlier start is refused too, because the new enrolment would run into the one from
  // 2026-09-15.
  expect(await again('2026-09-01')).toBe('already_enrolled')
  // Nobody ends the enrolment itself: it stops because its one group does. On 2026-09-20 the two
  // would still overlap, and from 2026-09-21 the student is free to enrol again.
  await centre.write('catalogue.setGroupEnd', { groupId: MATHS, lastDate: '2026-09-20' })
  const other = { ...maths, studentId, groupIds: [OTHER_MATHS_GROUP] }
  const preview = (startDate: string) =>
    codeOf(centre.call('enrolment.preview', { ...other, startDate }))
  expect(await preview('2026-09-20')).toBe('already_enrolled')
  expect(await preview('2026-09-21')).toBe('ok')
})

test('the last group that ends takes the enrolment with it', async () => {
  const centre = await teachingCentre()
  const { id, groups } = await enrol(centre, { ...pack, groupIds: [MATHS, PHYSICS] })
  const [first, second] = groups.map((group) => group.id)
  const endGroup = (enrolmentGroupId: number, lastDate: string | null) =>
    centre.write('enrolment.endGroup', { enrolmentGroupId, lastDate })

  centre.as('secretary')
  centre.goTo('2026-09-20')
  // Two days back is too early an end for the secretary, while yesterday, used for the second
  // group below, is accepted.
  expect(await codeOf(endGroup(first!, '2026-09-18'))).toBe('date_not_allowed')
  const running = await endGroup(first!, '2026-10-20')
  // Physics still goes on, so the end of the maths group leaves the enrolment without one.
  expect(running.students[0]!.enrolments[0]).toMatchObject({ status: 'active', lastDate: null })
  expect(await codeOf(endGroup(first!, '2026-10-10'))).toBe('enrolment_closed')
  // The role is judged before the state of the group, so this is forbidden and not
  // enrolment_closed.
  expect(await codeOf(endGroup(first!, null))).toBe('forbidden')
  const ended = await endGroup(second!, '2026-09-19')
  // The enrolment ends with the later of its groups, on 2026-10-20, though the group ended last in
  // this test stopped on 2026-09-19.
  expect(ended.students[0]!.enrolments[0]).toMatchObject({ lastDate: '2026-10-20' })

  // An end taken back says nothing of the groups: they are taken back one by one.
  const lastDates = async () => {
    const { students } = await centre.call('people.getFamily', { payerId: 1 })
    const [enrolment] = students[0]!.enrolments
    return [enrolment!.lastDate, ...enrolment!.groups.map(({ lastDate }) => lastDate)]
  }
  centre.as('admin')
  // The enrolment got an end of its own with its last group, and that one has to go first.
  expect(await codeOf(endGroup(first!, null))).toBe('enrolment_closed')
  await centre.write('enrolment.end', { enrolmentId: id, lastDate: null })
  expect(await lastDates()).toEqual([null, '2026-10-20', '2026-09-19'])
  await endGroup(first!, null)
  expect(await lastDates()).toEqual([null, null, '2026-09-19'])
})

test('the secretary can’t end a group when that would end the enrolment long ago', async () => {
  const centre = await teachingCentre()
  // Begins without a group, so its start on 2026-08-04 is the one day known of it until a group is
  // added.
  const { id } = await enrol(centre, { ...pack, startDate: '2026-08-04' })
  const added = { enrolmentId: id, groupId: MATHS, fromDate: '2026-09-16' }
  const { students } = await centre.as('secretary').write('enrolment.addGroup', added)
  const enrolmentGroupId = students[0]!.enrolments[0]!.groups[0]!.id
  // The day before the group begins, so it is never attended. The date itself is today and within
  // the secretary's window, but the enrolment would then end on 2026-08-03.
  const end = () => centre.write('enrolment.endGroup', { enrolmentGroupId, lastDate: '2026-09-15' })

  expect(await codeOf(end())).toBe('date_not_allowed')
  // The refusal comes after the end rows were inserted, so an unchanged family shows that they
  // were undone.
  expect((await centre.call('people.getFamily', { payerId: 1 })).students).toEqual(students)
  centre.as('admin')
  expect((await end()).students[0]!.enrolments[0]).toMatchObject({
    status: 'ended',
    lastDate: '2026-08-03',
  })
})

test('a group is left for another without a day between them', async () => {
  const centre = await teachingCentre()
  const { id, groups } = await enrol(centre, {
    ...pack,
    offerId: TWO_OF_THREE,
    amountC: 450_00,
    groupIds: [MATHS, PHYSICS],
  })
  const enrolmentGroupId = groups[0]!.id
  const change = (groupId: number, fromDate: string) =>
    centre.write('enrolment.changeGroup', { enrolmentGroupId, groupId, fromDate })
  const add = (groupId: number, fromDate: string) =>
    centre.write('enrolment.addGroup', { enrolmentId: id, groupId, fromDate })

  centre.as('secretary')
  centre.goTo('2026-09-20')
  // The old group would end on 2026-09-18, two days back, which is too early for the secretary.
  expect(await codeOf(change(OTHER_MATHS_GROUP, '2026-09-19'))).toBe('date_not_allowed')
  expect(await codeOf(change(MATHS, '2026-09-20'))).toBe('invalid_input')
  // Physics is attended already, so maths can't be swapped for it.
  expect(await codeOf(change(PHYSICS, '2026-09-20'))).toBe('one_group_per_subject')
  const changed = await change(OTHER_MATHS_GROUP, '2026-10-01')
  expect(changed.students[0]!.enrolments[0]!.groups).toMatchObject([
    { groupId: MATHS, fromDate: '2026-09-15', lastDate: '2026-09-30' },
    { groupId: PHYSICS, lastDate: null },
    { groupId: OTHER_MATHS_GROUP, fromDate: '2026-10-01', lastDate: null },
  ])
  // Physics and the other maths group fill both places from 2026-10-01. The maths group left on
  // 2026-09-30 no longer counts.
  expect(await codeOf(add(BIOLOGY, '2026-10-01'))).toBe('too_many_groups')

  // Once the groups have stopped by themselves, a new one may follow on the next day, not later.
  centre.as('admin')
  for (const groupId of [PHYSICS, OTHER_MATHS_GROUP]) {
    await centre.write('catalogue.setGroupEnd', { groupId, lastDate: '2026-10-10' })
  }
  // Attendance 2 is the physics one, the second that this centre wrote.
  await centre.write('enrolment.endGroup', { enrolmentGroupId: 2, lastDate: '2026-10-10' })
  expect(await codeOf(add(BIOLOGY, '2026-10-12'))).toBe('enrolment_closed')
  // Follows the last day, 2026-10-10, without a gap, and both earlier groups have stopped, so
  // there is a place for it.
  expect(await codeOf(add(BIOLOGY, '2026-10-11'))).toBe('ok')
})

test('an enrolment typed in error is cancelled on its day, and later by the admin alone', async () => {
  const centre = await teachingCentre()
  await enrol(centre)
  await enrol(centre)
  const cancel = (enrolmentId: number, reasonId: number | null) =>
    centre.write('enrolment.cancel', { enrolmentId, reasonId })
  centre.as('secretary')
  // A reason is optional, but one given must be of the kind used for receipts, which a price
  // reason isn't.
  expect(await codeOf(cancel(1, PRICE_REASON))).toBe('invalid_input')
  expect((await cancel(1, null)).students[0]!.enrolments[0]!.status).toBe('cancelled')
  expect(await codeOf(cancel(1, null))).toBe('enrolment_closed')
  centre.goTo('2026-09-16')
  // The enrolment was typed on 2026-09-15, so one day later is already too late for the secretary.
  expect(await codeOf(cancel(2, null))).toBe('cancel_too_late')

  centre.as('admin')
  // The cash has to be opened before the payment below can be taken.
  await centre.write('cash.start', { openingC: 0 })
  const { students } = await centre.call('dues.ofPayer', { payerId: 2 })
  const dueIds = [students[0]!.enrolments[0]!.dues[0]!.id]
  const receipt = await centre.write('pay.create', { payerId: 2, dueIds, paper: null })
  expect(await codeOf(cancel(2, CANCEL_REASON))).toBe('due_paid')
  await centre.write('receipt.reverse', { receiptId: receipt.id, reasonId: CANCEL_REASON })
  // With the receipt reversed nothing is paid any more, and the same request that was just refused
  // goes through.
  expect(await codeOf(cancel(2, CANCEL_REASON))).toBe('ok')
})

test('a new price holds only from a month that is not billed yet', async () => {
  const centre = await teachingCentre()
  const { id } = await enrol(centre)
  // The list price is 300.00 and the accepted prices lie below it, so a reason is sent unless a
  // case leaves it out.
  const change = (fromPeriod: number, amountC: number, reasonId: number | null = PRICE_REASON) =>
    centre.write('enrolment.changePrice', { enrolmentId: id, fromPeriod, amountC, reasonId })
  // Period 0 is the month from 2026-09-15, which was billed on enrolling. Period 1, from
  // 2026-10-15, isn't billed yet.
  expect(await codeOf(change(0, 250_00))).toBe('period_has_due')
  expect(await codeOf(change(1, 250_00, null))).toBe('reason_required')
  await change(2, 200_00)
  // A change typed later but from an earlier month leaves the one that follows in force.
  await change(1, 250_00)

  // Moves the clock before reading, as the family shows the price in force on that day. The days
  // are asked in order, from the oldest on.
  const priceOn = async (today: string) => {
    centre.goTo(today)
    const { students } = await centre.call('people.getFamily', { payerId: 1 })
    return students[0]!.enrolments[0]!.priceC
  }
  expect(await priceOn('2026-10-14')).toBe(300_00)
  // Each price begins with its month and not with the calendar: 300.00 up to 2026-10-14, 250.00
  // from the 15th, and 200.00 from 2026-11-15, although that last one was typed first.
  expect(await priceOn('2026-10-15')).toBe(250_00)
  expect(await priceOn('2026-11-15')).toBe(200_00)
})
