/*
 * Checks the two reports through their channels, on a centre whose payments, expenses and
 * corrections are made by real requests. The first test follows the same money through an open
 * cash day, its close and a cancellation in the next month, as admin and as secretary. The second
 * follows one family's account through a cancelled payment and a corrected due. Steps build on
 * each other, so their order matters.
 */
import { expect, test } from 'vitest'

import { arrive, CORRECTION } from '../dues/testing.ts'
import { CANCEL_REASON, MATHS, PHYSICS } from '../enrolment/testing.ts'
import {
  cancel,
  closeBox,
  enrol,
  newFamily,
  centreWithCash,
  openDueIds,
  pay,
} from '../receipts/testing.ts'

/**
 * Cancelled money is written as a negative amount, so the net is a plain addition: sums(0,
 * -600_00) has a net of -600_00.
 */
const sums = (paidC: number, cancelledC = 0) => ({ paidC, cancelledC, netC: paidC + cancelledC })

test('money counts in the month in which it moved, for the secretary once it was counted', async () => {
  const centre = await centreWithCash('2026-09-25')
  await centre.write('settings.setPaymentMethods', { cheque: false, transfer: true })
  await centre.write('settings.setPayAhead', { months: 2 })
  const { payerId, studentId, enrolmentId } = await newFamily(centre, MATHS)
  await enrol(centre, studentId, PHYSICS)
  const [maths, physics] = await openDueIds(centre, payerId)
  const ahead = [{ enrolmentId, throughPeriod: 1 }]
  // This receipt holds 300_00 for the month due and 300_00 for a month ahead, all in cash.
  const first = await pay(centre, payerId, [maths!], { ahead })
  const method = { kind: 'transfer', reference: 'V1' } as const
  await pay(centre, payerId, [physics!], { method })
  const expense = await centre.write('cash.expense', { expenseKindId: 1, amountC: 40_00 })
  await centre.write('cash.collect', { amountC: 100_00 })

  // The 300_00 paid ahead is part of the 850_00, not added to it.
  const september = {
    month: '2026-09',
    byOffer: [
      { offerId: MATHS, nameFr: 'Maths', nameAr: null, ...sums(600_00) },
      { offerId: PHYSICS, nameFr: 'Physique', nameAr: null, ...sums(250_00) },
    ],
    fees: sums(0),
    byMethod: { cash: sums(600_00), cheque: sums(0), transfer: sums(250_00) },
    ...sums(850_00),
    aheadC: 300_00,
    receiptCount: 2,
    expensesC: 40_00,
    collectionsC: 100_00,
    differencesC: 0,
    upTo: '2026-09-25',
  }
  const report = (month: string) => centre.call('reports.month', { month })
  expect(await report('2026-09')).toEqual(september)
  // The only cash day is still open, so the secretary gets zeros and no covered day.
  centre.as('secretary')
  expect(await report('2026-09')).toMatchObject({ ...sums(0), byOffer: [], upTo: null })

  // The close makes the day count for the secretary too. A difference of -10_00 means that 960_00
  // was expected in the box.
  await centre.as('admin').write('cash.close', { countedC: 950_00 })
  centre.as('secretary')
  expect(await report('2026-09')).toEqual({ ...september, differencesC: -10_00 })

  // The cancellations fall in an October cash day. Only the cancelled receipt's offer appears, no
  // receipt is counted, and the returned expense turns the month's expenses negative.
  centre.as('admin').goTo('2026-10-01')
  await cancel(centre, first.id)
  await centre.write('cash.cancelExpense', { movementId: expense.id, reasonId: CANCEL_REASON })
  expect(await report('2026-10')).toMatchObject({
    byOffer: [{ offerId: MATHS, ...sums(0, -600_00) }],
    byMethod: { cash: sums(0, -600_00), transfer: sums(0) },
    aheadC: 0,
    receiptCount: 0,
    expensesC: -40_00,
    upTo: '2026-10-01',
  })
  expect(await report('2026-09')).toMatchObject(sums(850_00))
})

test('a family statement tells all that changed what is owed, and ends at what is owed now', async () => {
  const centre = await centreWithCash()
  const { payerId } = await newFamily(centre, MATHS)
  const [month] = await openDueIds(centre, payerId)
  const first = await pay(centre, payerId, [month!])
  await cancel(centre, first.id)
  centre.goTo('2026-09-17')
  await closeBox(centre)
  // One replacement gives two lines on the 17th: a waiver of the old 300_00 and a new due of
  // 250_00.
  await centre.write('dues.replace', { dueId: month!, amountC: 250_00, reasonId: CORRECTION })
  const [corrected] = await openDueIds(centre, payerId)
  await pay(centre, payerId, [corrected!])
  await arrive(centre, '2026-10-10')

  const { lines, lateC, today } = await centre.call('reports.familyStatement', { payerId })
  expect(
    lines.map(({ date, kind, amountC, receipt }) => [date, kind, amountC, receipt?.number]),
  ).toEqual([
    ['2026-09-15', 'due', 300_00, undefined],
    ['2026-09-15', 'payment', -300_00, '2026-000001'],
    ['2026-09-15', 'cancellation', 300_00, '2026-000001'],
    ['2026-09-17', 'waiver', -300_00, undefined],
    ['2026-09-17', 'due', 250_00, undefined],
    ['2026-09-17', 'payment', -250_00, '2026-000002'],
    ['2026-10-15', 'due', 300_00, undefined],
  ])
  // The lines add up to 300_00, all of it the October due that starts on the 15th, so on the 10th
  // nothing is late.
  expect([lateC, today]).toEqual([0, '2026-10-10'])
})
