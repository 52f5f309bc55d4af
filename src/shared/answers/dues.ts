import type { FeeYear, MonthsMode, OwedFee } from './billing.ts'
import type { ContactView } from './follow-up.ts'
import type { PayerRow } from './people.ts'

export interface PayerDues {
  payer: PayerRow
  /** Only those with something to show. */
  students: StudentDues[]
  lateC: number
  today: string
}

export interface StudentDues {
  studentId: number
  name: string
  nameAlt: string | null
  enrolments: EnrolmentDues[]
  /** Registration fees, open and paid. */
  fees: DueView[]
}

export interface EnrolmentDues {
  enrolmentId: number
  offerId: number
  offerNameFr: string
  offerNameAr: string | null
  months: MonthsMode
  /** The latest paid month and every open one, in the order in which they are to be paid. */
  dues: DueView[]
  /** The months that may be paid before they fall due. */
  ahead: AheadMonth[]
}

export interface DueView {
  id: number
  enrolmentId: number
  period: number
  /** Null for a month or a course. */
  fee: FeeYear | null
  startDate: string
  /** Null for a course or a fee. */
  endDate: string | null
  amountC: number
  status: 'open' | 'paid'
  late: boolean
  lateFrom: string
  /** The due that this one corrects or brings back. */
  replacesId: number | null
  /** The receipt that pays it. */
  receiptId: number | null
}

export interface AheadMonth {
  period: number
  startDate: string
  endDate: string
  amountC: number
  /** The registration fee that will be owed once this month is paid. */
  bringsFee: OwedFee | null
}

/** The families to call. One with dues of both sorts stands in both lists. */
export interface UnpaidPayers {
  today: string
  graceDays: number
  late: UnpaidPayer[]
  dueSoon: UnpaidPayer[]
}

/** A family's line, counting only the dues of the list it stands in. */
export interface UnpaidPayer {
  payer: PayerRow
  studentNames: string[]
  /** In `dueSoon`, the day on which the first due will be late. */
  lateSince: string
  /** Courses count as months. */
  months: number
  fees: number
  totalC: number
  lastContact: ContactView | null
  /** The latest promise, until the family pays. */
  promisedOn: string | null
  promiseBroken: boolean
}
