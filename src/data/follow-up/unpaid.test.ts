/*
 * These tests check the list of unpaid families: who is late, who soon will be, and how a promise
 * to pay appears on a line. Both start from today, 15 September 2026, and change one thing at a
 * time, so each expectation rests on the steps before it.
 */
import { expect, test } from 'vitest'

import type { UnpaidPayer } from '../../shared/answers/dues.ts'
import { arrive, centreWithStudent, maths } from '../dues/testing.ts'
import { MATHS, newStudent, PRICE_REASON } from '../enrolment/testing.ts'

/**
 * Cuts a line down to payer, date, months, fees and total, with the total in whole dirhams instead
 * of hundredths.
 */
const shortly = ({ payer, lateSince, months, fees, totalC }: UnpaidPayer) => [
  payer.id,
  lateSince,
  months,
  fees,
  totalC / 100,
]

test('families are listed by how long they have been late, and apart what soon will be', async () => {
  const centre = await centreWithStudent()
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  const fee = { offerId: MATHS, validFrom: '2026-09-18', amountC: 150_00 }
  await centre.write('catalogue.setOfferFee', fee)
  const free = { amountC: 0, reasonId: PRICE_REASON }
  // Payers 1 to 5 in this order. The fourth pays nothing and the fifth starts more than a week
  // ahead, so neither is listed. The registration fee holds from 18 September, so of the listed
  // payers only the second owes it: 300 + 150 = 450.
  const starts = [
    { startDate: '2026-09-12' },
    { startDate: '2026-09-18' },
    { startDate: '2026-08-12' },
    { startDate: '2026-08-12', ...free },
    { startDate: '2026-10-10' },
  ]
  for (const [index, start] of starts.entries()) {
    const studentId = index === 0 ? 1 : await newStudent(centre)
    await centre.write('enrolment.create', { ...maths, studentId, ...start })
  }
  const lists = async () => {
    const { late, dueSoon } = await centre.call('dues.unpaid', {})
    return { late: late.map(shortly), dueSoon: dueSoon.map(shortly) }
  }

  expect(await lists()).toEqual({
    late: [
      [3, '2026-08-12', 2, 0, 600],
      [1, '2026-09-12', 1, 0, 300],
    ],
    dueSoon: [[2, '2026-09-18', 1, 1, 450]],
  })
  // Four days of grace move 12 September to the 16th, which is still ahead. Payer 3 then has
  // August among the late and September among the coming, and ties with payer 1, whose lower id
  // goes first.
  await centre.write('settings.setGraceDays', { days: 4 })
  expect(await lists()).toEqual({
    late: [[3, '2026-08-16', 1, 0, 300]],
    dueSoon: [
      [1, '2026-09-16', 1, 0, 300],
      [3, '2026-09-16', 1, 0, 300],
      [2, '2026-09-22', 1, 1, 450],
    ],
  })
})

test('a promise stands until the family pays, and again when that receipt is cancelled', async () => {
  const centre = await centreWithStudent()
  await centre.write('enrolment.create', { ...maths, startDate: '2026-08-15' })
  const call = { payerId: 1, how: 'phone' } as const
  await centre.write('followUp.note', { ...call, outcome: 'promised', promisedOn: '2026-09-16' })
  // A later call without an answer becomes the last contact but leaves the earlier promise
  // standing.
  await centre.write('followUp.note', { ...call, outcome: 'no_answer', promisedOn: null })
  const line = async () => {
    const { late } = await centre.call('dues.unpaid', {})
    const { lastContact, promisedOn, promiseBroken } = late[0]!
    return [lastContact?.outcome, promisedOn, promiseBroken]
  }

  expect(await line()).toEqual(['no_answer', '2026-09-16', false])
  await arrive(centre, '2026-09-17')
  expect(await line()).toEqual(['no_answer', '2026-09-16', true])
  await centre.write('cash.start', { openingC: 0 })
  // Paying one due leaves another one late, so the family still has a line to read the promise
  // from.
  const receipt = await centre.write('pay.create', { payerId: 1, dueIds: [1], paper: null })
  expect(await line()).toEqual(['no_answer', null, false])
  await centre.write('receipt.reverse', { receiptId: receipt.id, reasonId: 2 })
  expect(await line()).toEqual(['no_answer', '2026-09-16', true])
})
