import type { PaperReceipt, PaymentMethod } from '../types/rules.ts'
import type { FeeYear } from './billing.ts'
import type { CatalogueListItem } from './catalogue.ts'
import type { PayerRow } from './people.ts'

/** A receipt with the names it was printed with. */
export interface ReceiptView {
  id: number
  year: number
  no: number
  /** "2026-000123" */
  number: string
  payer: PayerRow
  /** The date of its cash day, also for a paper receipt typed later. */
  paidOn: string
  atMs: number
  /** Empty when no account wrote it. */
  byName: string
  cashPeriodId: number
  totalC: number
  paper: PaperReceipt | null
  method: MethodView
  lines: ReceiptLineView[]
  status: ReceiptStatus
  reversal: ReversalView | null
  /** "0A1B-2C3D", to match the paper with its entry by eye. */
  checkCode: string
}

/** Void when cancelled before its cash day was closed, refunded when cancelled after. */
export type ReceiptStatus = 'valid' | 'void' | 'refunded'

export type MethodKind = PaymentMethod['kind']

export type MethodView =
  | { kind: 'cash' }
  | { kind: 'cheque'; bank: BankView; number: string }
  | { kind: 'transfer'; reference: string }

/** A bank as it is labelled today. */
export type BankView = Omit<CatalogueListItem, 'archived'>

export interface ReceiptLineView {
  dueId: number
  studentName: string
  studentNameAlt: string | null
  offerNameFr: string
  offerNameAr: string | null
  period: number
  startDate: string
  /** Null for a course or a fee. */
  endDate: string | null
  amountC: number
  /** Null for a month or a course. */
  fee: FeeYear | null
}

export interface ReversalView {
  kind: 'void' | 'refund'
  atMs: number
  onDate: string
  byName: string
  reasonId: number
}

export interface ReceiptSummary {
  id: number
  number: string
  paidOn: string
  totalC: number
  status: ReceiptStatus
  studentNames: string[]
}

export interface ReceiptStart {
  /** The year of today. */
  year: number
  /** Of this year and the next, those whose numbers may still go on from a paper book. */
  open: number[]
}
