import type { CashDayView } from '../../../../shared/answers/cash.ts'
import type { UnpaidPayer, UnpaidPayers } from '../../../../shared/answers/dues.ts'

export interface DayReceipt {
  id: number
  number: string
  atMs: number
}

/** The receipts of a cash day, however they were paid, the newest first; cancelled ones included. */
export function receiptsOfDay({ movements, nonCash }: CashDayView): DayReceipt[] {
  return [...movements, ...nonCash.lines]
    .filter(({ kind }) => kind === 'receipt')
    .map(({ receiptId, receiptNumber, atMs }) => ({
      id: receiptId!,
      number: receiptNumber!,
      atMs,
    }))
    .toSorted((a, b) => b.atMs - a.atMs || b.id - a.id)
}

export interface RemindEntry {
  family: UnpaidPayer
  late: boolean
}

/** Each family once: those that promised to pay today, then the late ones, then those soon to pay. */
export function toRemind({ today, late, dueSoon }: UnpaidPayers): RemindEntry[] {
  const all = [
    ...late.map((family) => ({ family, late: true })),
    ...dueSoon.map((family) => ({ family, late: false })),
  ]
  const promised = all.filter(({ family }) => family.promisedOn === today)
  const byPayer = Map.groupBy([...promised, ...all], ({ family }) => family.payer.id)
  return [...byPayer.values()].map(([first]) => first!)
}

export const promisedToday = (unpaid: UnpaidPayers) =>
  toRemind(unpaid).filter(({ family }) => family.promisedOn === unpaid.today).length
