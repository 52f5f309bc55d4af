import type { ImportField } from '../types/limits.ts'
import type { CalendarMonths } from './billing.ts'

/** What a run would write, record by record. */
export interface ImportPreview {
  /** The cells of the file's first line. */
  columns: string[]
  offerNames: string[]
  groupNames: string[]
  /** For each of `groupNames`, the earliest start date of the records that name it. */
  groupStarts: (string | null)[]
  rows: ImportRow[]
  calendarMonths: CalendarMonths | null
  rowsWithProblems: number
  /** With a problem of their own or of their family: a family comes in whole or not at all. */
  rowsKeptOut: number
  newFamilies: number
  matchedFamilies: number
  newStudents: number
  matchedStudents: number
  newEnrolments: number
}

export interface ImportResult extends ImportPreview {
  /** The backup made just before. */
  backupFile: string
}

export interface ImportRow {
  /** The record's number in the file; the header is 1. */
  line: number
  problems: ImportProblem[]
  notices: ImportNotice[]
  payerName: string | null
  studentName: string | null
  offerId: number | null
  groupIds: number[]
  startDate: string | null
  paidUntil: string | null
  /** The first month owed here, 0 for the enrolment's first. */
  firstPeriod: number | null
  amountC: number | null
}

export interface ImportProblem {
  problem: ImportProblemCode
  /** Null for a problem of the whole record. */
  field: ImportField | null
}

export type ImportProblemCode =
  | 'hidden_character'
  | 'missing'
  | 'bad_name'
  | 'bad_phone'
  | 'date_month_first'
  | 'bad_date'
  | 'paid_until_before_start'
  | 'paid_until_too_far'
  | 'unknown_offer'
  | 'bad_amount'
  | 'duplicate_row'
  | 'unknown_group'
  | 'group_not_in_offer'
  | 'group_ended'
  | 'group_required'
  | 'too_many_groups'
  | 'one_group_per_subject'
  | 'no_list_price'
  | 'price_above_list'
  | 'reason_required'

export type ImportNotice =
  | 'family_kept_out'
  | 'list_price'
  | 'below_list'
  | 'start_guessed'
  | 'family_matched'
  | 'student_matched'
  | 'already_enrolled'
