import { useQuery } from '@tanstack/react-query'

import { addMonths } from '../../../../shared/periods.ts'
import { reading } from '../../lib/readings.ts'

export interface Period {
  from: string
  to: string
}

/** What the home and the sidebar look at: this month and the two before it. */
export const homePeriod = (today: string): Period => ({
  from: addMonths(`${today.slice(0, 7)}-01`, -2),
  to: today,
})

/** Asked in the same way everywhere, so that one answer serves every screen that shows a period. */
export const useAttentionList = ({ from, to }: Period, enabled = true) =>
  useQuery({ ...reading('attention.list', { from, to }), enabled })
