import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'

import type { PayerDues } from '../../../../shared/answers/dues.ts'
import { reading, useRead, useRefresh } from '../../lib/readings.ts'

export const duesReading = (payerId: number) => reading('dues.ofPayer', { payerId })
const receiptsReading = (payerId: number) => reading('receipt.ofPayer', { payerId })
export const receiptReading = (receiptId: number) => reading('receipt.get', { receiptId })

// Each of them is read again whenever a screen that shows it opens: a month may have fallen due,
// a receipt may have been cancelled.

export const usePayerDues = (payerId: number) => useQuery(duesReading(payerId))

/** The newest first. */
export const usePayerReceipts = (payerId: number) => useQuery(receiptsReading(payerId))

export const useReceipt = (receiptId: number) => useQuery(receiptReading(receiptId))

export const useUnpaid = () => useRead('dues.unpaid')

/**
 * Gives the step that follows every write that moves money of a family. `dues` are those that the
 * write answered; without them, they are read again.
 */
export function useMoneyChanged() {
  const client = useQueryClient()
  const refresh = useRefresh()
  return useCallback(
    (payerId: number, dues?: PayerDues) => {
      const { queryKey } = duesReading(payerId)
      if (dues) client.setQueryData(queryKey, dues)
      else void client.invalidateQueries({ queryKey })
      void client.invalidateQueries({ queryKey: receiptsReading(payerId).queryKey })
      refresh('dues.unpaid', 'cash.', 'reports.', 'attention.')
    },
    [client, refresh],
  )
}
