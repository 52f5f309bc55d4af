import { type QueryClient, useQueryClient } from '@tanstack/react-query'

import type { ReceiptView } from '../../../../../shared/answers/receipts.ts'
import { call, codeOf } from '../../../lib/call.ts'
import { useSubmission } from '../../../lib/submission.ts'
import { duesReading, receiptReading, useMoneyChanged } from '../money-readings.ts'
import { allDues } from '../money-state.ts'
import { sentOf, totalOf } from '../selection.ts'
import type { Checked } from './checked.ts'

/** What the person confirms. Its id goes with it, so that no payment is ever taken twice. */
export interface PaySummary extends Checked {
  clientId: string
}

export interface PayResult {
  receipt: ReceiptView
  /** The receipt had paid it all before. */
  already: boolean
}

export function usePayment(payerId: number) {
  const client = useQueryClient()
  const moneyChanged = useMoneyChanged()
  return useSubmission(
    (summary: PaySummary) => takePayment(client, payerId, summary),
    () => moneyChanged(payerId),
  )
}

async function takePayment(
  client: QueryClient,
  payerId: number,
  { lines, paper, method, clientId }: PaySummary,
): Promise<PayResult> {
  const sent = sentOf(lines)
  try {
    const totalC = totalOf(lines)
    const receipt = await call('pay.create', {
      payerId,
      ...sent,
      paper,
      method,
      totalC,
      clientId,
    })
    return { receipt, already: false }
  } catch (refusal) {
    // With a month ahead, a receipt found could have paid the months behind it alone.
    const noLongerOwed = ['due_paid', 'due_not_open'].includes(codeOf(refusal)) && !sent.ahead
    const receipt = noLongerOwed && (await receiptPaying(client, payerId, sent.dueIds))
    if (!receipt) throw refusal
    return { receipt, already: true }
  }
}

/** The one receipt that pays all of these dues, when it can be told. */
async function receiptPaying(
  client: QueryClient,
  payerId: number,
  dueIds: readonly number[],
): Promise<ReceiptView | null> {
  try {
    const dues = await client.fetchQuery(duesReading(payerId))
    const receiptOf = new Map(allDues(dues).map(({ id, receiptId }) => [id, receiptId]))
    const [receiptId, ...others] = new Set(dueIds.map((id) => receiptOf.get(id) ?? null))
    if (!receiptId || others.length > 0) return null
    return await client.fetchQuery(receiptReading(receiptId))
  } catch {
    return null
  }
}
