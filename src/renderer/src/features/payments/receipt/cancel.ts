/*
 * Cancels a receipt for a reason, then refreshes what the screen knows. `run` needs a receipt:
 * null is accepted only because hooks must be called before one is opened.
 */
import { useQueryClient } from '@tanstack/react-query'

import { useWrite } from '../../../lib/write.ts'
import { receiptReading, useMoneyChanged } from '../money-readings.ts'

export type Cancel = ReturnType<typeof useCancel>

export function useCancel(
  receipt: { id: number; payerId: number } | null,
  onCancelled: () => void,
) {
  const client = useQueryClient()
  const moneyChanged = useMoneyChanged()
  return useWrite(
    'receipt.reverse',
    (reasonId: number) => ({ receiptId: receipt!.id, reasonId }),
    (cancelled) => {
      // The answer replaces the cached receipt, so an open dialog shows its new status directly.
      client.setQueryData(receiptReading(cancelled.id).queryKey, cancelled)
      moneyChanged(receipt!.payerId)
      onCancelled()
    },
  )
}
