import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'

import type { Family } from '../../../../shared/answers/people.ts'
import { reading, useRefresh } from '../../lib/readings.ts'

/**
 * Gives the step that follows every write which answers a family: its page shows the answer at
 * once, and whatever else the write may have changed is read again.
 */
export function useKeepFamily() {
  const client = useQueryClient()
  const refresh = useRefresh()
  return useCallback(
    (family: Family) => {
      const { queryKey } = reading('people.getFamily', { payerId: family.payer.id })
      client.setQueryData(queryKey, family)
      refresh('people.search', 'dues.', 'catalogue.get', 'reports.', 'attention.')
    },
    [client, refresh],
  )
}
