/*
 * Plays out small stories at a teaching centre and checks what each payment earns teachers 1, 2
 * and 3, and in which pay month. Terms are written before the payments they apply to, then later
 * writes and dates shift the figures. The expected sums are running totals of a month, so each
 * depends on the writes before it.
 */
import { expect, test } from 'vitest'

import { NO_TERM, teachingCentre } from './testing.ts'

/**
 * Rates are in basis points: 33_33 is 33.33%. The default start lies before the dues paid in these
 * tests.
 */
const percent = (teacherId: number, groupId: number, rateBp: number, validFrom = '2026-01-01') =>
  ({ ...NO_TERM, teacherId, groupId, mode: 'percent', rateBp, validFrom }) as const

test('a payment earns each teacher of the groups attended, on the part of their subject', async () => {
  const { centre, write, goTo, enrol, pay, earnedIn } = await teachingCentre('2026-03-10')
  const perStudent = { groupId: 1, mode: 'per_student', amountC: 50_00 } as const
  await write('teachers.setTerm', { ...percent(1, 1, 1), ...perStudent, rateBp: null })
  await write('teachers.setTerm', percent(2, 2, 33_33))
  await write('settings.setRegistrationFee', { yearStartMonth: 9 })
  await write('catalogue.setOfferFee', { offerId: 2, amountC: 200_00, validFrom: '2025-09-01' })

  // 500,01 DH for two subjects: both divisions round down. A free month and a fee earn nothing.
  const payerId = await enrol(3, [1, 2], '2026-03-01')
  const { id, number } = await pay(payerId)
  // The fee of 200_00 is dropped in earnedByLine by feeYearOf, before any term is read. Otherwise
  // teacher 2, who has a rate on group 2, would show more than 83_32.
  await pay(await enrol(2, [2], '2026-03-01', 0))
  // 50001 / 2 gives 25000, and 25000 × 3333 / 10000 = 8332.5 is kept as 8332. Teacher 1 gets a
  // flat 50_00 whatever was paid.
  expect(await earnedIn('2026-03')).toEqual([50_00, 83_32, 0])
  const leila = { teacherId: 2, month: '2026-03' }
  expect((await centre.call('teacherPay.statement', leila)).rows).toMatchObject([
    {
      receipt: { id, number },
      paysFor: { startDate: '2026-03-01', endDate: '2026-03-31' },
      studentName: 'Yasmine',
      offerNameFr: 'Offre 3',
      groupId: 2,
      baseC: 250_00,
      rateBp: 33_33,
      parts: 2,
    },
  ])

  // Just before it starts, a month is earned by whoever teaches on the day it is paid.
  await write('cash.close', { countedC: 700_01 })
  // April is within the horizon of this day, so teacher and term are read on 29 March: teacher 2
  // earns 83_32 again, and teacher 3, who takes over on 1 April, nothing.
  await goTo('2026-03-29')
  await write('teachers.setTerm', percent(3, 2, 100_00))
  await write('catalogue.setGroupTeacher', { groupId: 2, teacherId: 3, validFrom: '2026-04-01' })
  await pay(payerId)
  expect(await earnedIn('2026-03')).toEqual([100_00, 166_64, 0])
})

test('a fact typed late moves the pay that it concerns, and nothing of a month paid out', async () => {
  const { centre, write, goTo, enrol, pay, earnedIn } = await teachingCentre('2026-03-10')
  await write('teachers.setTerm', percent(1, 1, 40_00))
  await write('teachers.setTerm', percent(3, 1, 50_00))
  const receipt = await pay(await enrol(1, [1], '2026-01-05'))
  // Three months of 300_00, starting on the 5th of January, February and March, at 40%: 3 ×
  // 120_00.
  expect(await earnedIn('2026-03')).toEqual([360_00, 0, 0])

  // The same rate again, from the middle of what was paid.
  const again = await write('teachers.setTerm', percent(1, 1, 40_00, '2026-02-01'))
  expect(again).toHaveLength(2)
  const march = () => centre.call('teacherPay.statement', { teacherId: 1, month: '2026-03' })
  expect((await march()).rows).toHaveLength(3)

  await write('catalogue.setGroupTeacher', { groupId: 1, teacherId: 3, validFrom: '2026-02-05' })
  expect(await earnedIn('2026-03')).toEqual([120_00, 0, 300_00])
  // The month starting on 5 March now begins after the group's last day, so its 150_00 is taken
  // back.
  await write('catalogue.setGroupEnd', { groupId: 1, lastDate: '2026-03-04' })
  expect(await earnedIn('2026-03')).toEqual([120_00, 0, 150_00])
  await write('catalogue.setGroupEnd', { groupId: 1, lastDate: null })
  expect(await earnedIn('2026-03')).toEqual([120_00, 0, 300_00])

  await write('cash.close', { countedC: 900_00 })
  await goTo('2026-04-02')
  const amine = { teacherId: 3, month: '2026-03' }
  const { rows } = await write('teacherPay.payout', { ...amine, expectedC: 300_00 })
  await write('teachers.setTerm', { ...NO_TERM, teacherId: 3, groupId: 1, validFrom: '2026-03-05' })
  expect(await earnedIn('2026-04')).toEqual([0, 0, -150_00])

  // A cancelled receipt takes back what is left of it, and no later fact brings it to life.
  await write('receipt.reverse', { receiptId: receipt.id, reasonId: 1 })
  // Reversals count from the month of the cancellation, so teacher 1 gives back 120_00 in April
  // although their March is still open. Teacher 3 had 150_00 left: -150_00 - 150_00 = -300_00.
  expect(await earnedIn('2026-04')).toEqual([-120_00, 0, -300_00])
  await write('teachers.setTerm', percent(3, 1, 90_00, '2026-01-02'))
  expect(await earnedIn('2026-04')).toEqual([-120_00, 0, -300_00])
  const { rows: later } = await centre.call('teacherPay.statement', amine)
  expect(later.map(({ id }) => id)).toEqual(rows.map(({ id }) => id))
})

test('a paper receipt typed into a month that was paid out since counts in the next one', async () => {
  const { centre, write, goTo, enrol, earnedIn } = await teachingCentre('2026-03-31')
  await write('teachers.setTerm', percent(1, 1, 50_00))
  const payerId = await enrol(1, [1], '2026-03-30')
  await goTo('2026-04-01')
  // A payout of 0 still writes its row, and that closes March: paidThrough looks at the kind, not
  // at the amount.
  await write('teacherPay.payout', { teacherId: 1, month: '2026-03', expectedC: 0 })

  const paper = { date: '2026-03-31', no: 'B/7' }
  const { paidOn } = await write('pay.create', { payerId, dueIds: [1], paper })
  expect(paidOn).toBe('2026-03-31')
  expect(await earnedIn('2026-04')).toEqual([150_00, 0, 0])
  expect(await centre.call('reports.month', { month: '2026-03' })).toMatchObject({ paidC: 300_00 })
})
