import { useQuery } from '@tanstack/react-query'

import { reading } from '../../lib/readings.ts'

/** What a month brought in and cost. */
export const useMonthReport = (month: string, enabled = true) =>
  useQuery({ ...reading('reports.month', { month }), enabled })
