/*
 * Checks that a student owes one registration fee for a school year, whichever enrolments bring
 * it, and what later changes do to that fee. Each test builds a fresh centre with fees for three
 * offers, drives it through its write channels and reads the open fees back as text such as
 * "2026-2027 150". Expected ids follow the order in which dues are written, so reordering the
 * writes changes them.
 */
import { expect, test } from 'vitest'

import { COURSE, MATHS, PHYSICS } from '../enrolment/testing.ts'
import type { TestCentre } from '../testing.ts'
import { arrive, centreWithStudent, CORRECTION, maths, owed } from './testing.ts'

const physics = { ...maths, offerId: PHYSICS, groupIds: [PHYSICS], amountC: 250_00 }

/** 150 DH a year for maths, 200 for physics, nothing for a course. */
async function centreWithFees(): Promise<TestCentre> {
  const centre = await centreWithStudent()
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  const setFee = (offerId: number, amountC: number, validFrom = '2026-01-01') =>
    centre.write('catalogue.setOfferFee', { offerId, validFrom, amountC })
  await setFee(MATHS, 150_00)
  await setFee(PHYSICS, 200_00)
  await setFee(COURSE, 0)
  return centre
}

/**
 * A month reads like "2026-09-15 2026-10-14 300", without four digits after its first dash, so the
 * pattern lets only school years through.
 */
const feesOwed = async (centre: TestCentre) =>
  (await owed(centre)).filter((due) => /^\d{4}-\d{4} /.test(due))

const lastDetail = ({ service }: TestCentre): object =>
  JSON.parse(
    service.db.get<{ detail: string }>('SELECT detail FROM event ORDER BY seq DESC')!.detail,
  )

test.each<{ name: string; live: (centre: TestCentre) => Promise<unknown>; owes: string[] }>([
  {
    name: 'the first month written settles the year, whatever comes later',
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      await centre.write('enrolment.create', physics)
    },
    owes: ['2026-2027 150'],
  },
  {
    name: 'of two months written together, the larger fee is owed',
    // Neither October month is written on 15 September. The entry of 24 September writes both at
    // once, so 150 and 200 compete and 200 wins.
    live: async (centre) => {
      await centre.write('enrolment.create', { ...maths, startDate: '2026-10-01' })
      await centre.write('enrolment.create', { ...physics, startDate: '2026-10-01' })
      await arrive(centre, '2026-09-24')
    },
    owes: ['2026-2027 200'],
  },
  {
    name: 'the year paid outside the program is owed no more, the next one is',
    live: async (centre) => {
      await centre.write('enrolment.create', { ...maths, paidUntil: '2026-10-31' })
      await arrive(centre, '2027-09-10')
    },
    owes: ['2027-2028 150'],
  },
  {
    name: 'a fee that the admin cancelled stays cancelled, in every enrolment',
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      // Due 1 is the month of maths and due 2 its fee. Physics must not bring the cancelled fee
      // back.
      await centre.write('dues.cancel', { dueId: 2, reasonId: CORRECTION })
      await centre.write('enrolment.create', physics)
    },
    owes: [],
  },
  {
    name: 'a fee switched off stays owed, and no further one is written',
    live: async (centre) => {
      await centre.write('enrolment.create', maths)
      await centre.write('settings.setRegistrationFee', { yearStartMonth: null })
      await arrive(centre, '2027-09-10')
    },
    owes: ['2026-2027 150'],
  },
])('$name', async ({ live, owes }) => {
  const centre = await centreWithFees()
  await live(centre)
  expect(await feesOwed(centre)).toEqual(owes)
})

test('a fee switched on is owed at once by whoever has begun', async () => {
  const centre = await centreWithFees()
  // With the setting off, the enrolment writes its month alone, as due 1; the fee is then due 2.
  await centre.write('settings.setRegistrationFee', { yearStartMonth: null })
  await centre.write('enrolment.create', maths)
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  expect(lastDetail(centre)).toMatchObject({ after: { yearStartMonth: 9 }, feeDueIds: [2] })
  expect(await feesOwed(centre)).toEqual(['2026-2027 150'])
})

test('a fee follows the student to another enrolment, and comes back as it was', async () => {
  const centre = await centreWithFees()
  await centre.write('enrolment.create', maths)
  await centre.write('enrolment.create', physics)
  // This last day lies before the first one, 15 September, so no month of maths stays in force.
  // Dues 1 to 3 are the maths month, its fee and the physics month, so the moved fee is due 4.
  await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-09-14' })
  // The month of maths is owed no more, while the fee only moved.
  expect(lastDetail(centre)).toMatchObject({ waivedStartedDueIds: [1], feeDueIds: [4] })
  expect(await feesOwed(centre)).toEqual(['2026-2027 200'])

  await centre.write('enrolment.cancel', { enrolmentId: 2, reasonId: null })
  expect(await feesOwed(centre)).toEqual([])
  const raised = { offerId: MATHS, validFrom: '2026-01-01', amountC: 500_00 }
  await centre.write('catalogue.setOfferFee', raised)
  // The end of the group stops the billing as well, so both ends are lifted. The fee returns at
  // the 150 first written, not at the new 500.
  await centre.write('enrolment.end', { enrolmentId: 1, lastDate: null })
  await centre.write('enrolment.endGroup', { enrolmentGroupId: 1, lastDate: null })
  expect(await feesOwed(centre)).toEqual(['2026-2027 150'])
})
