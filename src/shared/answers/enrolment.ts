import type { CalendarMonths, MonthsMode, OwedFee } from './billing.ts'

export interface EnrolmentView {
  id: number
  studentId: number
  offerId: number
  startDate: string
  /** How many groups it may attend at once. */
  parts: number
  origin: 'typed' | 'import'
  months: MonthsMode
  status: 'active' | 'ended' | 'cancelled'
  lastDate: string | null
  /** The agreed price of the month that today falls in, and the list price it was set against. */
  priceC: number
  listC: number
  reasonId: number | null
  /** Ended ones and those never attended too. */
  groups: AttendanceView[]
  createdAtMs: number
  createdOn: string
}

export interface AttendanceView {
  /** Of the attendance, not of the group. */
  id: number
  groupId: number
  fromDate: string
  lastDate: string | null
}

/** What a new enrolment would owe to start. */
export interface EnrolmentPreview {
  listC: number
  calendar: CalendarMonths | null
  /** The months owed at once or, when none is yet, the first one alone. */
  months: PreviewMonth[]
  dueNow: boolean
  fees: OwedFee[]
  startC: number
  paidUntil: string | null
}

export interface PreviewMonth {
  period: number
  startDate: string
  /** Null for a course. */
  endDate: string | null
  amountC: number
  /** Null when the month is owed whole. */
  proRata: ProRataDays | null
}

export interface ProRataDays {
  days: number
  total: number
}
