import type { FeeYear } from './billing.ts'
import type { PayerRow } from './people.ts'
import type { MethodKind } from './receipts.ts'

/** What a month brought in and cost; for the secretary, its closed cash days alone. */
export interface MonthSums extends PaidSums {
  month: string
  /** Without the registration fees. */
  byOffer: OfferSums[]
  fees: PaidSums
  byMethod: Record<MethodKind, PaidSums>
  /** Of what was paid, the months that were not yet due. */
  aheadC: number
  /** Cancelled ones included. */
  receiptCount: number
  expensesC: number
  collectionsC: number
  differencesC: number
  /** The last day that the sums cover; null when there is none. */
  upTo: string | null
}

export interface PaidSums {
  paidC: number
  /** 0 or less. */
  cancelledC: number
  netC: number
}

interface OfferSums extends PaidSums {
  offerId: number
  nameFr: string
  nameAr: string | null
}

/** All that changed what a family owes, the oldest first. */
export interface PayerStatement {
  payer: PayerRow
  lines: StatementLine[]
  lateC: number
  today: string
}

export interface StatementLine {
  date: string
  kind: 'due' | 'waiver' | 'payment' | 'cancellation'
  studentName: string
  offerNameFr: string
  offerNameAr: string | null
  period: number
  startDate: string
  /** Null for a course or a fee. */
  endDate: string | null
  /** Above 0 when more is owed from then on, below 0 when less is. */
  amountC: number
  receipt: { id: number; number: string } | null
  /** Null for a month or a course. */
  fee: FeeYear | null
}
