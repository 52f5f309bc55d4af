/** Every reason for which a request can be refused. The window holds a text for each, in both languages. */
const ERROR_CODES = [
  'invalid_input',
  'hidden_character',
  'unknown_channel',
  'conflict',
  'not_logged_in',
  'locked',
  'forbidden',
  'invalid_credentials',
  'too_many_attempts',
  'weak_password',
  'same_password',
  'recovery_code_invalid',
  'recovery_code_mismatch',
  'setup_required',
  'setup_already_done',
  'setup_incomplete',
  'secretary_missing',
  'clock_behind',
  'date_gap',
  'chain_broken',
  'db_newer_than_app',
  'already_running',
  'data_folder_missing',
  'data_folder_unsafe',
  'database_unreadable',
  'backup_failed',
  'update_copy_failed',
  'backup_busy',
  'restore_failed',
  'passphrase_wrong',
  'copy_damaged',
  'not_found',
  'catalogue_admin_only',
  'archived',
  'in_use',
  'wrong_kind',
  'no_list_price',
  'reason_required',
  'price_above_list',
  'group_required',
  'too_many_groups',
  'group_not_in_offer',
  'one_group_per_subject',
  'group_ended',
  'already_enrolled',
  'date_not_allowed',
  'enrolment_closed',
  'cancel_too_late',
  'paid_until_before_start',
  'paid_until_too_far',
  'period_has_due',
  'due_not_open',
  'due_paid',
  'due_order',
  'wrong_payer',
  'cash_not_started',
  'cash_already_started',
  'cash_previous_day_open',
  'cash_day_closed',
  'receipt_reversed',
  'expense_cancelled',
  'paper_too_old',
  'centre_not_set',
  'month_not_ended',
  'month_paid',
  'session_exists',
  'session_cancelled',
  'pay_changed',
  'session_cancel_too_late',
  'date_in_future',
  'no_teacher_that_day',
  'import_has_problems',
  'import_unreadable',
  'setting_locked',
  'method_off',
  'total_changed',
  'pay_ahead_limit',
  'receipt_start_used',
  'unknown_placeholder',
  'nothing_owed',
  'promise_out_of_range',
  'receipt_numbers_full',
  'logo_damaged',
  'printer_error',
  'printer_not_set',
  'office_printer_roll',
  'payout_missing',
  'pdf_failed',
  'file_not_saved',
  'save_dialog_missing',
  'not_implemented',
  'internal',
] as const

export type ErrorCode = (typeof ERROR_CODES)[number]

/** Plain values that a refusal's text names: how many seconds, which folder. */
export type ErrorParams = Record<string, number | string>

export interface ResultError {
  code: ErrorCode
  params?: ErrorParams
}

/** The one thing that crosses a process boundary as an answer. */
export type Result<Data = unknown> = { ok: true; data: Data } | Refusal

interface Refusal {
  ok: false
  error: ResultError
}

export const ok = <Data>(data: Data): Result<Data> => ({ ok: true, data })

export const fail = (code: ErrorCode, params?: ErrorParams): Refusal => ({
  ok: false,
  error: params ? { code, params } : { code },
})

/** What a handler raises to refuse a request; its dispatcher turns it into a failed result. */
export class AppFailure extends Error {
  override readonly name = 'AppFailure'
  readonly code: ErrorCode
  readonly params?: ErrorParams

  constructor(code: ErrorCode, params?: ErrorParams, options?: { cause?: unknown }) {
    super(code, options)
    this.code = code
    if (params) this.params = params
  }

  toResult(): Refusal {
    return fail(this.code, this.params)
  }
}

const KNOWN: ReadonlySet<unknown> = new Set(ERROR_CODES)

export const isErrorCode = (value: unknown): value is ErrorCode => KNOWN.has(value)
