import type { BankView, MethodKind } from './receipts.ts'

export interface CashStatus {
  started: boolean
  open: DatedRow | null
  today: string
  /** The open cash day is not today's. */
  mustCloseFirst: boolean
  lastClose: DatedRow | null
}

export interface DatedRow {
  id: number
  /** The date of the cash day. */
  bizDate: string
}

/** The open cash day. What the box should hold is not in it: whoever closes counts blind. */
export interface CashDayView {
  status: CashStatus
  movements: MovementView[]
  nonCash: NonCashDay
}

export interface CashTotals {
  openingC: number
  inC: number
  /** 0 or less. */
  outC: number
  expectedC: number
}

export interface MovementView {
  id: number
  cashPeriodId: number
  kind: 'receipt' | 'reversal' | 'expense' | 'expense_cancel' | 'collection'
  /** Below 0 when money left the box. */
  amountC: number
  atMs: number
  /** Empty when no account wrote it. */
  byName: string
  /** The receipt paid or cancelled. */
  receiptId: number | null
  receiptNumber: string | null
  expenseKindId: number | null
  /** The movement that cancelled this expense. */
  cancelledById: number | null
  /** Always false for the secretary, who doesn't know the limit. */
  aboveLimit: boolean
}

/** The cheques and transfers of a cash day, which never enter the box. */
export interface NonCashDay {
  lines: NonCashLine[]
  chequeC: number
  transferC: number
  totalC: number
  receiptCount: number
}

export interface NonCashLine {
  kind: 'receipt' | 'reversal'
  method: Exclude<MethodKind, 'cash'>
  receiptId: number
  receiptNumber: string
  /** Null for a transfer. */
  bank: BankView | null
  /** The number of the cheque or the reference of the transfer. */
  ref: string
  /** Below 0 for a receipt cancelled. */
  amountC: number
  atMs: number
  byName: string
}

export interface CloseView extends CashTotals {
  id: number
  cashPeriodId: number
  bizDate: string
  countedC: number
  /** Below 0 when money was missing. */
  differenceC: number
  atMs: number
  byName: string
  /** The hash of the close's own entry. */
  headHash: string
  /** However they were paid, cancelled ones included. */
  receiptCount: number
  nonCash: NonCashDay
}
