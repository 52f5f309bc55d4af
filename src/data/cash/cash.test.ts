/*
 * Runs the cash channels against a test centre, from the first opening through expenses,
 * collections and closes to backups and damaged records. Most tests begin with startedCentre and
 * move the date with goTo to reach the next cash day. Ids are written out as numbers, so the order
 * of the writes in the setup and in each test matters.
 */
import { rmSync, writeFileSync } from 'node:fs'

import { expect, test, vi } from 'vitest'

import { newId, openCentre, type TestCentre } from '../testing.ts'

/** A centre whose cash was started on 15 September with 500 DH in the box. */
async function startedCentre() {
  const centre = openCentre()
  await centre.write('cash.start', { openingC: 500_00 })
  const label = { id: null, labelAr: null, archived: false }
  await centre.write('catalogue.saveExpenseKind', { ...label, labelFr: 'Fournitures' })
  // The order gives the ids: reason 1 is for receipts and reason 2 for prices. takeBack uses 1 by
  // default, and a test below sends 2 to be refused.
  for (const use of ['receipt', 'price'] as const) {
    const reason = { ...label, use, labelFr: 'Erreur de saisie', suggestC: null, suggestBp: null }
    await centre.write('catalogue.saveReason', reason)
  }
  return centre
}

const spend = (centre: TestCentre, amountC: number, expenseKindId = 1) =>
  centre.write('cash.expense', { expenseKindId, amountC })
const takeBack = (centre: TestCentre, movementId: number, reasonId = 1) =>
  centre.write('cash.cancelExpense', { movementId, reasonId })
const collect = (centre: TestCentre, amountC: number) => centre.write('cash.collect', { amountC })
const close = (centre: TestCentre, countedC: number) => centre.write('cash.close', { countedC })
const expectedC = async (centre: TestCentre) => (await centre.call('cash.expected', {})).expectedC

test('the cash starts once, and no money moves before', async () => {
  const centre = openCentre()
  await expect(collect(centre, 1)).rejects.toMatchObject({ code: 'cash_not_started' })
  await expect(close(centre, 0)).rejects.toMatchObject({ code: 'cash_not_started' })

  // Keeps one clientId, so that the second call is a repeat of the first and not a new start.
  const start = { openingC: 0, clientId: newId() }
  const status = {
    started: true,
    open: { id: 1, bizDate: '2026-09-15' },
    today: '2026-09-15',
    mustCloseFirst: false,
    lastClose: null,
  }
  expect(await centre.call('cash.start', start)).toEqual(status)
  expect(await centre.call('cash.start', start)).toEqual(status)
  const again = centre.call('cash.start', { ...start, clientId: newId() })
  await expect(again).rejects.toMatchObject({ code: 'cash_already_started' })
})

test('an expense keeps the limit of its day, and only the admin sees which lie above it', async () => {
  const centre = await startedCentre()
  const setLimit = (amountC: number | null) => centre.write('settings.setExpenseLimit', { amountC })
  // Spent while there is no limit, and more than the 500_00 in the box: neither makes it refused
  // or marked.
  await spend(centre, 600_00)
  await setLimit(50_00)
  await spend(centre, 50_00)
  // Sent twice with one clientId, so it is written once. The answer is built anew for whoever
  // asks, which is why the same movement is marked for the admin only.
  const request = { expenseKindId: 1, amountC: 50_01, clientId: newId() }
  centre.as('secretary')
  expect(await centre.call('cash.expense', request)).toMatchObject({ aboveLimit: false })
  centre.as('admin')
  expect(await centre.call('cash.expense', request)).toMatchObject({ aboveLimit: true })
  // A limit of 0 is still a limit, so even 1 lies above it; null is what removes it.
  await setLimit(0)
  await spend(centre, 1)
  await setLimit(null)

  const { movements } = await centre.call('cash.today', {})
  // Each movement is judged by the limit stored with it, although none is in force any more. The
  // repeated 50_01 appears once.
  expect(movements.map(({ amountC, aboveLimit }) => [amountC, aboveLimit])).toEqual([
    [-600_00, false],
    [-50_00, false],
    [-50_01, true],
    [-1, true],
  ])
})

test('a cancelled expense comes back into the box of today', async () => {
  const centre = await startedCentre()
  const expense = await spend(centre, 120_00)
  // In turn: a reason meant for prices, a movement that does not exist, and an expense kind that
  // does not exist. None of them leaves a movement behind.
  const refusals = [
    [takeBack(centre, expense.id, 2), 'invalid_input'],
    [takeBack(centre, expense.id + 1), 'not_found'],
    [spend(centre, 1, 9), 'not_found'],
  ] as const
  for (const [refused, code] of refusals) await expect(refused).rejects.toMatchObject({ code })

  // 500_00 - 120_00 = 380_00, which becomes the opening of the next day.
  await close(centre, 380_00)
  centre.goTo('2026-09-16')
  centre.as('secretary')
  await expect(takeBack(centre, expense.id)).rejects.toMatchObject({ code: 'cash_day_closed' })
  centre.as('admin')
  // The money lands in day 2, which this write opens. The kind is read from the expense taken
  // back, as the cancelling movement stores none.
  expect(await takeBack(centre, expense.id)).toMatchObject({
    cashPeriodId: 2,
    kind: 'expense_cancel',
    amountC: 120_00,
    expenseKindId: 1,
  })
  await expect(takeBack(centre, expense.id)).rejects.toMatchObject({ code: 'expense_cancelled' })
  // 380_00 carried over + 120_00 returned = 500_00.
  expect(await expectedC(centre)).toBe(500_00)
  const [spent] = await centre.call('cash.closeMovements', { closeId: 1 })
  // The closed day keeps its expense and only points to the movement that cancelled it. That one
  // has the very next id, because the refused attempts used none.
  expect(spent).toMatchObject({ id: expense.id, cancelledById: expense.id + 1 })
})

test('a day is closed by what was counted, and the next one opens with it', async () => {
  const centre = await startedCentre()
  // Taking more than the 500_00 in the box is allowed and leaves the expected amount below zero.
  await collect(centre, 700_00)
  expect(await expectedC(centre)).toBe(-200_00)

  centre.goTo('2026-09-16')
  expect(await centre.call('cash.status', {})).toMatchObject({ mustCloseFirst: true })
  await expect(spend(centre, 1)).rejects.toMatchObject({ code: 'cash_previous_day_open' })

  const request = { countedC: 40_00, clientId: newId() }
  centre.as('secretary')
  // Closed on the 16th, yet the close bears the date of the day it counts. The difference is 40_00
  // - (-200_00) = 240_00.
  const closed = await centre.call('cash.close', request)
  expect(closed).toMatchObject({
    bizDate: '2026-09-15',
    openingC: 500_00,
    inC: 0,
    outC: -700_00,
    expectedC: -200_00,
    countedC: 40_00,
    differenceC: 240_00,
    byName: 'Nadia',
  })
  centre.as('admin')
  // The repeat comes from the admin and still names the secretary, who made the close.
  expect(await centre.call('cash.close', request)).toEqual(closed)
  // A clientId already used with another count is a conflict, not a second close.
  const other = centre.call('cash.close', { ...request, countedC: 0 })
  await expect(other).rejects.toMatchObject({ code: 'conflict' })

  // Without a movement since, the close itself opens the day that it counts.
  expect(await expectedC(centre)).toBe(40_00)
  expect(await close(centre, 40_00)).toMatchObject({ id: 2, bizDate: '2026-09-16', differenceC: 0 })
  // Opens a third cash day on the same date, since a date may hold several days once each is
  // closed.
  await spend(centre, 10_00)
  expect(await centre.call('cash.status', {})).toMatchObject({
    open: { id: 3, bizDate: '2026-09-16' },
    lastClose: { id: 2, bizDate: '2026-09-16' },
  })
  const closes = await centre.call('cash.closes', {})
  expect(closes.map(({ id }) => id)).toEqual([2, 1])
  expect(closes[1]).toEqual(closed)
})

test('the backup after a close includes the close, and its failure does not undo it', async () => {
  const centre = await startedCentre()
  const backupsMade = () => centre.events.filter(({ type }) => type === 'backup_changed').length
  const request = { countedC: 500_00, clientId: newId() }
  const { headHash } = await centre.call('cash.close', request)
  // A repeat writes nothing, so it must not start a second backup.
  await centre.call('cash.close', request)
  expect(backupsMade()).toBe(1)
  const { lastVerified } = await centre.call('backup.status', {})
  expect(lastVerified).toMatchObject({ trigger: 'close', headHash })

  // A file in place of the folder makes the backup fail, while the close itself can still be
  // written.
  const { dropDir } = centre.service.paths
  rmSync(dropDir, { recursive: true })
  writeFileSync(dropDir, 'no folder')
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  expect(await close(centre, 500_00)).toMatchObject({ id: 2 })
  expect(logged).toHaveBeenCalledWith(
    '[cash] the backup after the close was not made: backup_failed',
  )
  logged.mockRestore()
})

test('a clock that went back is reported as a wrong clock, not as a cash day left open', async () => {
  const centre = await startedCentre()
  // The open day of the 15th now lies in the future, which alone would read as a day left open;
  // the state of the clock decides which code is given.
  centre.goTo('2026-09-14')
  await expect(spend(centre, 1)).rejects.toMatchObject({ code: 'clock_behind' })
})

test('the cash is not closed on records that were tampered with', async () => {
  const centre = await startedCentre()
  // The trigger has to go first, as it guards the table against updates. The count of 1 below
  // matches the changed opening, so only the check of the chain can refuse it.
  centre.service.db.exec(`
    DROP TRIGGER cash_period_no_update;
    UPDATE cash_period SET opening_c = 1;`)
  // Emptied so that the comparison below sees only what the refused close emits.
  centre.events.length = 0
  await expect(close(centre, 1)).rejects.toMatchObject({
    code: 'chain_broken',
    params: { alarm: 'chain_broken' },
  })
  expect(centre.events).toEqual([{ type: 'status_changed' }])
})
