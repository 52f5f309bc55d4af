/*
 * Pins down the order and the merging rules of the secretary's lists, with hand-made answers that
 * hold little more than the fields those functions read.
 */
import { expect, test } from 'vitest'

import type { CashDayView } from '../../../../shared/answers/cash.ts'
import type { UnpaidPayer } from '../../../../shared/answers/dues.ts'
import { promisedToday, receiptsOfDay, toRemind } from './secretary-day.ts'

/**
 * The cast hides the missing fields: a function that starts to read another one finds undefined
 * here.
 */
const family = (id: number, totalC: number, promisedOn: string | null = null) =>
  ({ payer: { id }, totalC, promisedOn }) as UnpaidPayer

test('each family is reminded once, those that promised to pay today first', () => {
  // Family 2 is in both lists and must keep its late sum. Family 4 is only due soon, yet its
  // promise puts it before family 1. Family 3 promised for the day before, which gives it no
  // precedence.
  const today = '2026-11-12'
  const unpaid = {
    today,
    graceDays: 0,
    late: [family(1, 100_00), family(2, 200_00, today), family(3, 300_00, '2026-11-11')],
    dueSoon: [family(2, 50_00, today), family(4, 60_00, today), family(1, 70_00)],
  }
  const reminded = toRemind(unpaid).map((entry) => [
    entry.family.payer.id,
    entry.family.totalC,
    entry.late,
  ])
  expect(reminded).toEqual([
    [2, 200_00, true],
    [4, 60_00, false],
    [1, 100_00, true],
    [3, 300_00, true],
  ])
  expect(promisedToday(unpaid)).toBe(2)
})

test('a day’s receipts include cheques and transfers, the newest first', () => {
  const line = (kind: string, receiptId: number | null, atMs: number) => ({
    kind,
    receiptId,
    receiptNumber: receiptId && `2026-00000${receiptId}`,
    atMs,
  })
  // Receipts 2 and 3 share the time 30, so the higher id goes first. The reversal of receipt 2 is
  // dropped by its kind, while the receipt itself stays.
  const day = {
    movements: [line('receipt', 1, 10), line('expense', null, 20), line('receipt', 3, 30)],
    nonCash: { lines: [line('receipt', 2, 30), line('reversal', 2, 40)] },
  } as unknown as CashDayView
  expect(receiptsOfDay(day).map(({ id }) => id)).toEqual([3, 2, 1])
})
