import type {
  CashDayView,
  CashStatus,
  CashTotals,
  MovementView,
} from '../../../../shared/answers/cash.ts'
import { sumC } from '../../../../shared/sums.ts'
import { useIsAdmin } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'

/** What the window knows of the open day; the admin is told its totals too. */
export type OpenDay = CashDayView | (CashDayView & CashTotals)

/**
 * The open cash day. The secretary's window never receives what the box should hold, so that her
 * count is a blind one.
 */
export function useOpenDay({ open }: Pick<CashStatus, 'open'>): {
  day: OpenDay | undefined
  error: unknown
} {
  const channel = useIsAdmin() ? 'cash.expected' : 'cash.today'
  const { data, error } = useRead(channel, { enabled: open !== null })
  if (!open || error) return { day: undefined, error: open && error }
  // The kept answer may still be of a day closed since.
  return { day: data?.status.open?.id === open.id ? data : undefined, error: null }
}

export interface DayCounts {
  /** However they were paid. */
  receipts: number
  cashReceipts: number
  nonCashReceipts: number
  reversals: number
  /** Cancelled ones included. */
  expenses: number
  expensesCancelled: number
  expensesAboveLimit: number
  collections: number
  /** 0 or less. */
  collectedC: number
  /** Null until something happens. */
  first: { atMs: number; byName: string } | null
}

/** How much of each kind happened in a day. */
export function countsOf({ movements, nonCash: { lines } }: CashDayView): DayCounts {
  const of = (kind: MovementView['kind']) => movements.filter((movement) => movement.kind === kind)
  const [expenses, collections] = [of('expense'), of('collection')]
  const cashReceipts = of('receipt').length
  const nonCashReceipts = lines.filter(({ kind }) => kind === 'receipt').length
  const [first = null] = [...movements, ...lines].toSorted((a, b) => a.atMs - b.atMs)
  return {
    receipts: cashReceipts + nonCashReceipts,
    cashReceipts,
    nonCashReceipts,
    reversals: of('reversal').length + lines.length - nonCashReceipts,
    expenses: expenses.length,
    expensesCancelled: expenses.filter(({ cancelledById }) => cancelledById !== null).length,
    expensesAboveLimit: expenses.filter(({ aboveLimit }) => aboveLimit).length,
    collections: collections.length,
    collectedC: sumC(collections),
    first,
  }
}
