/*
 * Looks up receipts by year and number in one query, cached under the names it was given.
 */
import { useQuery } from '@tanstack/react-query'

import type { ReceiptView } from '../../../../shared/answers/receipts.ts'
import { call, codeOf } from '../../lib/call.ts'
import { keyOf } from '../../lib/readings.ts'
import type { ReceiptName } from './entries.ts'

/** Those that exist of the receipts named, in their order. */
export const useReceiptsNamed = (names: readonly ReceiptName[]) =>
  useQuery({
    queryKey: [...keyOf('receipt.find'), ...names.map(({ year, no }) => `${year}-${no}`)],
    queryFn: async () => {
      const found: ReceiptView[] = []
      // One call after the other, so the results keep the order of the names.
      for (const name of names) {
        try {
          found.push(await call('receipt.find', name))
        } catch (refusal) {
          // A bare number names two years, and either may lack it. Any other refusal fails the
          // whole query.
          if (codeOf(refusal) !== 'not_found') throw refusal
        }
      }
      return found
    },
    enabled: names.length > 0,
  })
