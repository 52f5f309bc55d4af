/*
 * Checks how ticked months and fees turn into a payment: toggling, ticking all that is late,
 * finding gaps, listing lines, and what is sent. Most tests read the same small family, whose
 * selections are plain sets of keys such as `due:11`. Sets keep insertion order, so spreading one
 * into an array also checks the order in which keys were added.
 */
import { expect, test } from 'vitest'

import {
  anyLate,
  choicesOf,
  chosenLines,
  feesBrought,
  firstOutOfOrder,
  sentOf,
  toggleChoice,
  totalOf,
  withAllLate,
} from './selection.ts'
import { ahead, due, enrolment, fee, payerDues, student } from './testing.ts'

/** Four open months, the first two late, and two that may be paid ahead. */
const maths = enrolment(1, {
  dues: [
    due(12, { period: 2, late: true }),
    due(11, { period: 1, late: true }),
    due(10, { period: 0, status: 'paid' }),
    due(13, { period: 3 }),
    due(14, { period: 4 }),
  ],
  ahead: [ahead(6), ahead(5)],
})
/**
 * `enrolmentId` is given again because `due` falls back to 1 and `enrolment` doesn't pass its own
 * id down.
 */
const physics = enrolment(2, { dues: [due(21, { enrolmentId: 2 })] })
const dues = payerDues(
  student(1, { enrolments: [maths], fees: [fee(31, { late: true }), fee(32)] }),
  student(2, { enrolments: [physics] }),
)
/**
 * The order `choicesOf` must give: the fixture lists its months out of order, and due 10 is
 * missing here because it is paid.
 */
const MONTHS = ['due:11', 'due:12', 'due:13', 'due:14', 'ahead:1:5', 'ahead:1:6']

test.each([
  ['a month with all before it', [], 'due:13', true, MONTHS.slice(0, 3)],
  ['a month ahead with all that is owed', [], 'ahead:1:5', true, MONTHS.slice(0, 5)],
  ['a month back with all after it', MONTHS, 'due:12', false, ['due:11']],
  ['nothing of another offer', ['due:21'], 'due:11', true, ['due:21', 'due:11']],
  ['nothing that isn’t offered', ['due:11'], 'due:99', true, ['due:11']],
])('ticking takes %s', (_, before, key, ticked, after) => {
  expect([...toggleChoice(new Set(before), choicesOf(maths), key, ticked)]).toEqual(after)
})

test('all that is late is added to what is ticked', () => {
  // Due 12 is the last late month, so 11 comes with it while 13 and 14 stay out; fee 31 is late,
  // fee 32 isn't.
  expect([...withAllLate(dues, new Set(['due:21']))]).toEqual([
    'due:21',
    'due:11',
    'due:12',
    'due:31',
  ])
  const onTime = payerDues(student(2, { enrolments: [physics] }))
  expect(anyLate(onTime)).toBe(false)
  expect(withAllLate(onTime, new Set())).toEqual(new Set())
})

test('a ticked month whose key has changed is left out of the payment, and the gap is reported', () => {
  const selected = new Set(['due:11', 'due:12', 'ahead:1:3', 'ahead:1:4', 'ahead:1:5'])
  // The first gap is `due:13`, and the first ticked key behind it is `ahead:1:5`. The keys for
  // periods 3 and 4 match nothing, since those months are now dues 13 and 14.
  expect(firstOutOfOrder(dues, selected)?.key).toBe('ahead:1:5')
  // A fee stands outside the order of months, so ticking one opens no gap.
  expect(firstOutOfOrder(dues, new Set(['due:11', 'due:32']))).toBeNull()
  expect(chosenLines(dues, selected).map(({ month }) => month.key)).toEqual([
    'due:11',
    'due:12',
    'ahead:1:5',
  ])
})

test('a payment lists its lines by student, and sends the last month paid ahead of each enrolment', () => {
  const lines = chosenLines(dues, new Set(['due:32', 'due:21', ...MONTHS]))
  expect(lines.map(({ month }) => month.key)).toEqual([...MONTHS, 'due:32', 'due:21'])
  // Eight lines of 100 DH each: six months, one fee and the month of the second student.
  expect(totalOf(lines)).toBe(800_00)
  expect(sentOf(lines)).toEqual({
    dueIds: [11, 12, 13, 14, 32, 21],
    ahead: [{ enrolmentId: 1, throughPeriod: 6 }],
  })
  expect(sentOf([])).toEqual({ dueIds: [] })
})

test('each student brings one registration fee for a school year, the highest', () => {
  const brings = (enrolmentId: number, amountC: number) =>
    enrolment(enrolmentId, {
      ahead: [ahead(1, { bringsFee: { schoolYear: 2027, label: '2027-2028', amountC } })],
    })
  const family = payerDues(
    student(1, { enrolments: [brings(1, 150_00), brings(2, 200_00)] }),
    student(2, { enrolments: [brings(3, 150_00)] }),
  )
  const lines = chosenLines(family, new Set(['ahead:1:1', 'ahead:2:1', 'ahead:3:1']))
  // Both enrolments of the first student ask for 2027, so 200 DH replaces 150 DH; the second
  // student keeps a fee of their own.
  expect(feesBrought(lines).map(({ student: of, fee: { amountC } }) => [of.name, amountC])).toEqual(
    [
      ['Student 1', 200_00],
      ['Student 2', 150_00],
    ],
  )
})
