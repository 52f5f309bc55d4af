import type { TermMode } from '../types/limits.ts'

export interface PayTerm {
  id: number
  teacherId: number
  /** Null for the monthly amount and its end. */
  groupId: number | null
  mode: TermMode
  rateBp: number | null
  amountC: number | null
  validFrom: string
  inForce: boolean
}

export interface SessionView {
  id: number
  groupId: number
  /** Whoever is now known to have taught the group that day. */
  teacherId: number
  heldOn: string
  startMin: number
  endMin: number
  cancelled: boolean
  byName: string | null
  atMs: number
  notedOn: string
}

export interface TeacherPayMonth {
  month: string
  teachers: TeacherPaySummary[]
  totals: { monthEarnedC: number; settledC: number; toPayC: number; overpaidC: number }
}

export interface TeacherPaySummary extends TeacherPay {
  archived: boolean
}

export interface TeacherStatement extends TeacherPay {
  month: string
  rows: LedgerRowView[]
  sections: LedgerSection[]
  /** The month's own payout; its amount is 0 or less. */
  payout: { amountC: number; atMs: number; onDate: string } | null
  /** The month is over. */
  ended: boolean
}

export interface TeacherPay extends PayFigures {
  teacherId: number
  teacherName: string
  /** The sum of the ledger's rows before the month. */
  carriedC: number
  /** What the month's rows earned. */
  earnedC: number
  /** 0 or less, unless more advances were cancelled than given. */
  advancesC: number
  /** The three sums above together. */
  balanceC: number
  /** The fixed amounts that a payout would still write; null once the month is paid out. */
  monthlyDueC: number | null
  /** By its own payout or a later month's. */
  paid: boolean
}

/** What people read of a month, with the fixed amounts that are still to be written. */
interface PayFigures {
  monthEarnedC: number
  fromBeforeC: number
  settledC: number
  /** Below 0 when the teacher was paid more than earned. */
  restC: number
  toPayC: number
}

export interface LedgerRowView {
  id: number
  month: string
  kind: 'share' | 'per_student' | 'session' | 'monthly' | 'advance' | 'payout'
  amountC: number
  onDate: string
  /** The row that this one takes back. */
  reversesId: number | null
  /** Another row takes this one back. */
  reversed: boolean
  receipt: { id: number; number: string } | null
  /** The days of the month that the receipt paid; a course has no last one. */
  paysFor: { startDate: string; endDate: string | null } | null
  studentName: string | null
  offerNameFr: string | null
  offerNameAr: string | null
  groupId: number | null
  sessionId: number | null
  heldOn: string | null
  /** What the amount was worked out from: a part of a payment, or the price of an hour. */
  baseC: number | null
  rateBp: number | null
  /** Among how many subjects the payment was shared. */
  parts: number | null
  minutes: number | null
  /** The month whose fixed amount this is. */
  forMonth: string | null
}

/** Rows that a statement shows together: one group's, the fixed amounts, or what was paid. */
export interface LedgerSection {
  kind: 'group' | 'monthly' | 'settled'
  groupId: number | null
  rowIds: number[]
  totalC: number
}

/** A teacher who was paid more than earned, and owes the difference. */
export interface OverpaidTeacherView {
  teacherId: number
  name: string
  /** Below 0. */
  balanceC: number
  archived: boolean
}
