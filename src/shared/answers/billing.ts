/** What the admin chose about what families are billed and how they may pay. */
export interface BillingOptions {
  /** Null when the months of new enrolments run from their start date. */
  calendarMonths: CalendarMonths | null
  /** Null while no registration fee is owed. The school year starts on the 1st of that month. */
  registrationFee: { yearStartMonth: number } | null
  payAheadMonths: number
  /** The ways of payment accepted besides cash. */
  methods: { cheque: boolean; transfer: boolean }
}

/** Months are those of the calendar; the first one is owed whole or for the days left in it. */
export interface CalendarMonths {
  firstMonth: 'full' | 'prorata'
}

/** The months of an enrolment run from its start date, or are those of the calendar. */
export type MonthsMode = 'anchored' | 'calendar'

/** The school year that a registration fee is for. */
export interface FeeYear {
  schoolYear: number
  /** "2026-2027", or "2026" when the school year starts in January. */
  label: string
}

export interface OwedFee extends FeeYear {
  amountC: number
}
