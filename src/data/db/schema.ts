import { loginsAndChain } from './migrations/1-logins-and-chain.ts'
import { entriesByKind } from './migrations/2-entries-by-kind.ts'
import { catalogueAndEnrolments } from './migrations/3-catalogue-and-enrolments.ts'
import { duesAndCash } from './migrations/4-dues-and-cash.ts'
import { teachersPay } from './migrations/5-teachers-pay.ts'
import { billingOptions } from './migrations/6-billing-options.ts'
import { receiptExtras } from './migrations/7-receipt-extras.ts'
import { contacts } from './migrations/8-contacts.ts'
import type { Migration } from './migrations/migration.ts'

/** The stored format, step by step. A released step is never edited: a change is a further one. */
export const MIGRATIONS: readonly Migration[] = [
  loginsAndChain,
  entriesByKind,
  catalogueAndEnrolments,
  duesAndCash,
  teachersPay,
  billingOptions,
  receiptExtras,
  contacts,
]

export const SCHEMA_VERSION = MIGRATIONS.at(-1)!.version

export interface ChainedTable {
  table: string
  /** What an entry's hash covers, in this order. */
  columns: readonly string[]
  /** Orders the rows that one entry wrote. */
  orderBy: string
  /** Counts in the hash of an entry that wrote no row here, too. */
  inEveryHash?: true
}

/**
 * The tables whose rows belong to an entry of the chain. Their order and that of their columns are
 * part of every hash ever stored: a new table goes to the end, and nothing else changes.
 */
export const CHAINED_TABLES: readonly ChainedTable[] = [
  {
    table: 'health_write_test',
    columns: ['event_seq', 'n'],
    orderBy: 'event_seq',
    inEveryHash: true,
  },
  chained('offer_price', 'offer_id valid_from amount_c'),
  chained('group_teacher', 'group_id teacher_id valid_from'),
  chained('group_end', 'group_id last_date'),
  chained('enrolment', 'student_id offer_id start_date first_period parts origin'),
  chained('enrolment_price', 'enrolment_id from_period amount_c list_c reason_id'),
  chained('enrolment_group', 'enrolment_id group_id from_date'),
  chained('enrolment_group_end', 'enrolment_group_id last_date'),
  chained('enrolment_end', 'enrolment_id last_date'),
  chained('enrolment_cancel', 'enrolment_id reason_id'),
  chained('due', 'enrolment_id period start_date end_date amount_c replaces_id reason_id'),
  chained('due_waiver', 'due_id cause reason_id'),
  chained('cash_period', 'biz_date opening_c'),
  chained('cash_close', 'cash_period_id expected_c counted_c difference_c'),
  chained('receipt', 'year no payer_id cash_period_id total_c paper_date paper_no'),
  chained('receipt_line', 'receipt_id due_id amount_c'),
  chained('reversal', 'receipt_id kind reason_id cash_period_id'),
  chained(
    'cash_movement',
    'cash_period_id kind amount_c receipt_id reversal_id expense_kind_id cancels_id reason_id limit_c',
  ),
  chained('teacher_term', 'teacher_id group_id mode rate_bp amount_c valid_from'),
  chained('session', 'group_id teacher_id held_on start_min end_min'),
  chained('session_cancel', 'session_id reason_id'),
  chained(
    'teacher_ledger',
    'teacher_id month kind amount_c receipt_line_id reversal_id session_id term_id reverses_id base_c rate_bp parts minutes for_month',
  ),
  chained('enrolment_months', 'enrolment_id mode first_month'),
  chained('offer_fee', 'offer_id valid_from amount_c'),
  chained('receipt_method', 'receipt_id method bank_id ref'),
  chained(
    'centre_details',
    'scope name address phone ice if_no rc patente cnss authorisation footer_fr footer_ar logo_sha256',
  ),
  chained('receipt_start', 'year last_no'),
  chained('payer_contact', 'payer_id how outcome promised_on'),
]

function chained(table: string, ownColumns: string): ChainedTable {
  return { table, columns: ['id', 'event_seq', ...ownColumns.split(' ')], orderBy: 'id' }
}
