import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { keyOf } from '../../../lib/readings.ts'
import { sendWrite } from '../../../lib/write.ts'
import { type Label, type ListName, USES } from './starters.ts'

/**
 * Gives the function that creates names of a list one after another, up to the first refusal. Each
 * is part of the catalogue as soon as it is created, so that nothing creates it twice.
 */
export function useListWrites() {
  const client = useQueryClient()
  return useCallback(
    async (list: ListName, names: readonly Label[]) => {
      for (const name of names) {
        client.setQueryData(keyOf('catalogue.get'), await create(list, name))
      }
    },
    [client],
  )
}

function create(list: ListName, { labelFr, labelAr }: Label): Promise<Catalogue> {
  const item = { id: null, archived: false, labelFr, labelAr }
  switch (list) {
    case 'categories': {
      const category = { id: null, archived: false, nameFr: labelFr, nameAr: labelAr }
      return sendWrite('catalogue.saveCategory', category)
    }
    case 'expenseKinds':
      return sendWrite('catalogue.saveExpenseKind', item)
    case 'banks':
      return sendWrite('catalogue.saveBank', item)
    default: {
      const reason = { ...item, use: USES[list], suggestC: null, suggestBp: null }
      return sendWrite('catalogue.saveReason', reason)
    }
  }
}
