/*
 * Checks which dues a family owes after a run of writes and date changes. The table holds scripts
 * that each start from a fresh centre with one student and end in a list of open dues. The tests
 * after it cover what a list can't show: when months are written, what a payer sees, and how
 * corrections are refused, repeated and cancelled. Dates are picked to the day, since a month
 * falls due seven days before it starts.
 */
import { expect, test } from 'vitest'

import {
  BIOLOGY,
  COURSE,
  MATHS,
  newStudent,
  PACK,
  PHYSICS,
  PRICE_REASON,
} from '../enrolment/testing.ts'
import { codeOf, newId, type TestCentre } from '../testing.ts'
import { arrive, centreWithStudent, CORRECTION, maths, owed } from './testing.ts'

const pack = { ...maths, offerId: PACK, groupIds: [MATHS, PHYSICS], amountC: 600_00 }

interface Case {
  name: string
  live: (centre: TestCentre) => Promise<unknown>
  /**
   * First day, last day and amount in whole units, so 300_00 reads as 300. A course has "once" for
   * its last day, and a registration fee shows its school year instead of days.
   */
  owes: string[]
}

const cases: Case[] = [
  {
    name: 'a start on the 31st comes back after each short month',
    // Each start is counted from the 31st, not from the month before, so September's 30th doesn't
    // pull October back. Seven days after 2027-02-21 is 2027-02-28, which just lets the last month
    // in.
    live: async (centre) => {
      await centre.write('enrolment.create', { ...maths, startDate: '2026-08-31' })
      await arrive(centre, '2027-02-21')
    },
    owes: [
      '2026-08-31 2026-09-29 300',
      '2026-09-30 2026-10-30 300',
      '2026-10-31 2026-11-29 300',
      '2026-11-30 2026-12-30 300',
      '2026-12-31 2027-01-30 300',
      '2027-01-31 2027-02-27 300',
      '2027-02-28 2027-03-30 300',
    ],
  },
  {
    name: 'calendar months begin with the days left in the first',
    // From the 20th to the 30th are 11 of 30 days: 300 * 11 / 30 = 110.
    live: async (centre) => {
      await centre.write('settings.setCalendarMonths', { firstMonth: 'prorata' })
      await centre.write('enrolment.create', { ...maths, startDate: '2026-09-20' })
      // The option holds for new enrolments alone.
      await centre.write('settings.setCalendarMonths', { firstMonth: null })
      await arrive(centre, '2026-10-25')
    },
    owes: ['2026-09-20 2026-09-30 110', '2026-10-01 2026-10-31 300', '2026-11-01 2026-11-30 300'],
  },
  {
    name: 'a price holds from its month on, whichever was typed last',
    // Period 3 keeps 200 although 250 was typed later, because the price with the highest
    // fromPeriod not past the month wins. Periods 1 and 2 take 250, and period 0 the agreed 300.
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      const price = { enrolmentId: 1, reasonId: PRICE_REASON }
      await centre.write('enrolment.changePrice', { ...price, fromPeriod: 3, amountC: 200_00 })
      await centre.write('enrolment.changePrice', { ...price, fromPeriod: 1, amountC: 250_00 })
      await arrive(centre, '2027-01-08')
    },
    owes: [
      '2026-09-15 2026-10-14 300',
      '2026-10-15 2026-11-14 250',
      '2026-11-15 2026-12-14 250',
      '2026-12-15 2027-01-14 200',
      '2027-01-15 2027-02-14 200',
    ],
  },
  {
    name: 'a pack costs the same without one of its subjects, until the last one attended stops',
    // Biology would begin on 2026-12-10, after its group has ended, so it never carries the pack
    // on. Maths stops on 2026-10-31: the month begun on 2026-10-15 is owed whole, and the one from
    // 2026-11-15 not at all.
    live: async (centre) => {
      await centre.write('enrolment.create', pack)
      await centre.write('enrolment.endGroup', { enrolmentGroupId: 2, lastDate: '2026-10-05' })
      const biology = { enrolmentId: 1, groupId: BIOLOGY, fromDate: '2026-12-10' }
      await centre.write('enrolment.addGroup', biology)
      await centre.write('catalogue.setGroupEnd', { groupId: BIOLOGY, lastDate: '2026-12-05' })
      await centre.write('catalogue.setGroupEnd', { groupId: MATHS, lastDate: '2026-10-31' })
      await arrive(centre, '2027-01-31')
    },
    owes: ['2026-09-15 2026-10-14 600', '2026-10-15 2026-11-14 600'],
  },
  {
    name: 'an end typed late frees the family of the months after it',
    // Four months are written by 2026-12-20. The end waives those starting on 2026-11-15 and
    // 2026-12-15, while the one begun five days before the end stays.
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      await arrive(centre, '2026-12-20')
      await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-10-20' })
    },
    owes: ['2026-09-15 2026-10-14 300', '2026-10-15 2026-11-14 300'],
  },
  {
    name: 'an end taken back brings the months back at their amounts, once the group goes on',
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      await arrive(centre, '2026-11-20')
      await centre.write('dues.replace', { dueId: 3, amountC: 120_00, reasonId: CORRECTION })
      await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-10-20' })
      await centre.write('enrolment.end', { enrolmentId: 1, lastDate: null })
      // Clearing the enrolment's end isn't enough: the group's own end still stands, so the third
      // month stays waived until the next write clears that too. It then returns at the corrected
      // 120, not at 300.
      expect(await owed(centre)).toHaveLength(2)
      await centre.write('enrolment.endGroup', { enrolmentGroupId: 1, lastDate: null })
    },
    owes: ['2026-09-15 2026-10-14 300', '2026-10-15 2026-11-14 300', '2026-11-15 2026-12-14 120'],
  },
  {
    name: 'a new school year brings its registration fee in with its first month',
    // The fee is valid from 2026-09-01, so the month of June brings none in. The one starting on
    // 2026-09-10 does, at the price of that day; the later price of 0 doesn't touch it.
    live: async (centre) => {
      await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
      const fee = { offerId: MATHS, amountC: 150_00 }
      await centre.write('catalogue.setOfferFee', { ...fee, validFrom: '2026-09-01' })
      await centre.write('catalogue.setOfferFee', { ...fee, validFrom: '2027-09-15', amountC: 0 })
      await centre.write('enrolment.create', { ...maths, startDate: '2026-06-10' })
      await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-09-30' })
    },
    owes: [
      '2026-06-10 2026-07-09 300',
      '2026-07-10 2026-08-09 300',
      '2026-08-10 2026-09-09 300',
      '2026-09-10 2026-10-09 300',
      '2026-2027 150',
    ],
  },
  {
    name: 'a course is owed once, as soon as somebody enrols',
    // The start may lie far ahead: a course doesn't wait for the horizon as months do.
    live: async (centre) => {
      const course = { offerId: COURSE, groupIds: [COURSE], amountC: 1000_00 }
      await centre.write('enrolment.create', { ...maths, ...course, startDate: '2027-07-01' })
    },
    owes: ['2027-07-01 once 1000'],
  },
]

test.each(cases)('$name', async ({ live, owes }) => {
  const centre = await centreWithStudent()
  await live(centre)
  expect(await owed(centre)).toEqual(owes)
  expect(centre.service.verifyChainNow().ok).toBe(true)
})

test('the months of a day are written once, before its first write and its first reading', async () => {
  const centre = await centreWithStudent()
  // Whole calendar months make the second one start on 2026-10-01 for all three enrolments. It
  // falls due on 2026-09-24, one day after the date reached below.
  await centre.write('settings.setCalendarMonths', { firstMonth: 'full' })
  for (const studentId of [1, await newStudent(centre), await newStudent(centre)]) {
    await centre.write('enrolment.create', { ...maths, studentId })
  }
  const entriesSince = (seq: number) =>
    centre.service.db.all<{ kind: string; detail: string }>(
      'SELECT kind, detail FROM event WHERE seq > ? ORDER BY seq',
      [seq],
    )
  const lastSeq = () => centre.service.verifyChainNow().headSeq

  await arrive(centre, '2026-09-23')
  const before = lastSeq()
  centre.as('secretary').goTo('2026-09-24')
  await newStudent(centre)
  await newStudent(centre)
  // The months come first, in one entry for all three enrolments. The second student saved adds no
  // further one.
  const [fallen, ...others] = entriesSince(before)
  expect(JSON.parse(fallen!.detail)).toEqual({
    by: 'secretary',
    count: 3,
    horizon: '2026-10-01',
    today: '2026-09-24',
  })
  expect(others.map(({ kind }) => kind)).toEqual(['people.student_saved', 'people.student_saved'])

  // A date that nobody has confirmed owes nothing new.
  centre.goTo('2026-10-26')
  // Seven days on from 2026-10-26 is past 2026-11-01, yet November is missing until the date is
  // confirmed.
  expect(await owed(centre)).toHaveLength(2)
  await centre.write('clock.confirm', { kind: 'gap' })
  expect(await owed(centre)).toHaveLength(3)
})

test('a family sees its open months, the last one paid and those it may pay ahead', async () => {
  const centre = await centreWithStudent()
  await centre.write('settings.setPayAhead', { months: 2 })
  await centre.write('settings.setGraceDays', { days: 5 })
  await centre.write('enrolment.create', maths)
  await arrive(centre, '2026-11-16')
  await centre.write('cash.start', { openingC: 0 })
  await centre.write('pay.create', { payerId: 1, dueIds: [1, 2], paper: null })

  const { students, lateC } = await centre.call('dues.ofPayer', { payerId: 1 })
  // Of the two months paid, only the later is listed. Grace moves lateFrom five days past the
  // start, to 2026-11-20 for the open month, so nothing is late on 2026-11-16. Two months ahead
  // reaches 2027-01-16, which takes in period 4 but not period 5.
  const [{ dues, ahead }] = students[0]!.enrolments as [(typeof students)[0]['enrolments'][0]]
  expect(
    dues.map(({ period, status, late, lateFrom, receiptId }) => [
      period,
      status,
      late,
      lateFrom,
      receiptId,
    ]),
  ).toEqual([
    [1, 'paid', false, '2026-10-20', 1],
    [2, 'open', false, '2026-11-20', null],
  ])
  expect(lateC).toBe(0)
  expect(ahead.map(({ period, startDate }) => [period, startDate])).toEqual([
    [3, '2026-12-15'],
    [4, '2027-01-15'],
  ])
})

test('the admin corrects an open due, once and with a reason for it', async () => {
  const centre = await centreWithStudent()
  await centre.write('cash.start', { openingC: 0 })
  await centre.write('enrolment.create', { ...maths, startDate: '2026-08-15' })
  await centre.write('pay.create', { payerId: 1, dueIds: [1], paper: null })
  const replace = { dueId: 2, amountC: 250_00, reasonId: CORRECTION, clientId: newId() }

  // Each entry spoils one field of a request that is otherwise valid, so the code can come from
  // that field alone. 300_00 is refused as the amount already owed.
  const refused = [
    [{ dueId: 9 }, 'not_found'],
    [{ dueId: 1 }, 'due_paid'],
    [{ reasonId: PRICE_REASON }, 'invalid_input'],
    [{ amountC: 300_00 }, 'invalid_input'],
  ] as const
  for (const [wrong, code] of refused) {
    expect(await codeOf(centre.write('dues.replace', { ...replace, ...wrong }))).toBe(code)
  }
  const replaced = await centre.call('dues.replace', replace)
  expect(replaced.students[0]!.enrolments[0]!.dues.at(-1)).toMatchObject({
    id: 3,
    amountC: 250_00,
    replacesId: 2,
  })
  // The same clientId gives the same answer; run anew, it would fail, as due 2 is waived by now.
  expect(await centre.call('dues.replace', replace)).toEqual(replaced)
  const cancel = (dueId: number) => centre.write('dues.cancel', { dueId, reasonId: CORRECTION })
  expect(await codeOf(cancel(2))).toBe('due_not_open')
  await cancel(3)
  await arrive(centre, '2026-10-08')
  // September isn't written again after the cancelling, since its first row still counts as
  // written. October costs 300: replacing a due leaves the agreed price alone.
  expect(await owed(centre)).toEqual(['2026-10-15 2026-11-14 300'])
})
