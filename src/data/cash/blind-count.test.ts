/*
 * Sets up a day with payments and expenses, gathers what the data channels open to both roles
 * answer to the secretary, and searches those answers for three secret figures. The answers of the
 * four money writes are kept by hand, because the loop skips channels that take a clientId.
 */
import { expect, test } from 'vitest'

import { BOTH } from '../../shared/types/access.ts'
import { channels } from '../../shared/types/channels.ts'
import { CANCEL_REASON, MATHS } from '../enrolment/testing.ts'
import { cancel, newFamily, centreWithCash, openDueIds, pay } from '../receipts/testing.ts'

/** Fits the fields of every request that only reads. */
const ASKED: Record<string, unknown> = {
  payerId: 2,
  receiptId: 1,
  closeId: 1,
  enrolmentId: 1,
  document: 'receipt',
  id: 1,
  year: 2026,
  no: 1,
  month: '2026-09',
  from: '2026-09-01',
  to: '2026-09-30',
  groupId: null,
  query: 'Bennani',
  language: 'fr',
}

test('while a day is open, nothing tells the secretary what the box should hold', async () => {
  const centre = await centreWithCash()
  await centre.write('settings.setExpenseLimit', { amountC: 12_34 })
  const { payerId } = await newFamily(centre, MATHS)
  centre.as('secretary')
  const month = await openDueIds(centre, payerId)
  const receipt = await pay(centre, payerId, month)
  const expense = await centre.write('cash.expense', { expenseKindId: 1, amountC: 41_37 })
  const answers: Record<string, unknown> = {
    'pay.create': receipt,
    'receipt.reverse': await cancel(centre, receipt.id),
    'cash.expense': expense,
    'cash.cancelExpense': await centre.write('cash.cancelExpense', {
      movementId: expense.id,
      reasonId: CANCEL_REASON,
    }),
  }
  // The first payment and expense were both taken back, which leaves the expected amount equal to
  // the opening. This second pair sets the two apart.
  await pay(centre, payerId, month)
  await centre.write('cash.expense', { expenseKindId: 1, amountC: 41_37 })

  for (const [name, { target, access, input }] of Object.entries(channels)) {
    const fields = Object.keys(input.shape)
    if (target !== 'data' || access !== BOTH || fields.includes('clientId')) continue
    if (name === 'auth.lockNow') continue
    const request = Object.fromEntries(fields.map((field) => [field, ASKED[field]]))
    const result = await centre.service.handle(name, request)
    // A refused request leaves no answer and fails nothing here, so the list of channels below
    // proves that the important ones did answer.
    if (result.ok) answers[name] = result.data
  }
  // Ties the secrets to real figures: 500_00 + 300_00 paid - 41_37 spent = 758_63.
  const { openingC, expectedC } = await centre.as('admin').call('cash.expected', {})
  expect([openingC, expectedC]).toEqual([500_00, 758_63])

  const told = ['cash.today', 'cash.status', 'settings.get', 'reports.month', 'receipt.ofPayer']
  expect(Object.keys(answers)).toEqual(expect.arrayContaining(told))
  // Only whole numbers right after a colon are compared, so 150000 does not count as 50000.
  const leaking = Object.entries(answers).filter(([, answer]) =>
    JSON.stringify(answer)
      .match(/(?<=:)\d+/g)
      ?.some((number) => SECRETS.includes(number)),
  )
  expect(leaking).toEqual([])
})

/** The opening, the expected amount, and the limit above which the admin looks at an expense. */
const SECRETS = ['50000', '75863', '1234']
