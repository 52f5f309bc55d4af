import { useQuery, useQueryClient } from '@tanstack/react-query'

import type { AttentionItem, AttentionList } from '../../../../shared/answers/attention.ts'
import { addMonths } from '../../../../shared/periods.ts'
import { call } from '../../lib/call.ts'
import { keyOf, reading } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'

export interface Period {
  from: string
  to: string
}

const monthStartOf = (date: string) => `${date.slice(0, 8)}01`

export const thisMonth = (today: string): Period => ({ from: monthStartOf(today), to: today })

/** What the home and the sidebar look at: this month and the two before it. */
export const homePeriod = (today: string): Period => ({
  from: addMonths(monthStartOf(today), -2),
  to: today,
})

const listReading = ({ from, to }: Period) => reading('attention.list', { from, to })

/** Asked in the same way everywhere, so that one answer serves every screen that shows a period. */
export const useAttentionList = (period: Period, enabled = true) =>
  useQuery({ ...listReading(period), enabled })

export const isNew = ({ seq }: AttentionItem, lastSeenSeq: number) => seq > lastSeenSeq

/** How many things the admin has not seen yet. */
export const newCountOf = ({ items, lastSeenSeq }: AttentionList) =>
  items.filter((item) => isNew(item, lastSeenSeq)).length

/** By the centre's days: its clock may have been set back since an entry was written. */
export const newestFirst = (items: readonly AttentionItem[]) =>
  items.toSorted((a, b) => b.onDate.localeCompare(a.onDate) || b.atMs - a.atMs || b.seq - a.seq)

/**
 * Marks the items of a list as seen, and reads every list again. The answer tells whether nothing
 * new is left of them: the mark stops before an unseen item that the period leaves out.
 */
export function useMarkSeen(onAnswer: (allSeen: boolean) => void) {
  const client = useQueryClient()
  return useAction(async ({ items, from, to }: AttentionList) => {
    await call('attention.markSeen', {
      upToSeq: Math.max(...items.map(({ seq }) => seq)),
      from,
      to,
    })
    await client.invalidateQueries({ queryKey: keyOf('attention.list') })
    const list = client.getQueryData<AttentionList>(listReading({ from, to }).queryKey)
    return list !== undefined && newCountOf(list) === 0
  }, onAnswer)
}
