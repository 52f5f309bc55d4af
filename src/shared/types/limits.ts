/** Amounts are whole centimes of the dirham. */
export const AMOUNT_MAX_C = 10_000_000
/** The most that the cash box can hold, be counted at or give out. */
export const CASH_MAX_C = 1_000_000_000
/** 100 %. */
export const BASIS_POINTS_MAX = 10_000

/** The longest name of a person, or of what the centre teaches. */
export const NAME_MAX = 80
export const SEARCH_MAX = 80
export const PASSWORD_MIN = 8
export const PASSWORD_MAX = 200

export const PACK_ITEMS_MAX = 20
export const ROOM_MAX = 40
/** How many lessons a group has in a week. */
export const SLOTS_MAX = 14

export const ADDRESS_MAX = 160
/** One of the numbers under which the centre is registered. */
export const CENTRE_ID_MAX = 30
/** What stands at the foot of a receipt, in each language. */
export const FOOTER_MAX = 300
export const FOOTER_LINES_MAX = 3
/** The text of a reminder, in each language. */
export const TEMPLATE_CHARS_MAX = 600
export const TEMPLATE_LINES_MAX = 8
export const GRACE_DAYS_MAX = 31
export const LOCK_MINUTES = { min: 1, max: 120 }

export const PASSPHRASE_MIN = 12
export const PASSPHRASE_MAX = 200
export const FOLDER_MAX = 260
export const FILE_PATH_MAX = 520
export const DRIVE_LABEL_MAX = 40

/** How many months and fees one receipt pays. */
export const RECEIPT_LINES_MAX = 40
/** How many days back the secretary may date a paper receipt; the admin may make up for any. */
export const PAPER_BACK_DAYS_SECRETARY = 2
export const RECEIPT_NO_MAX = 999_999
/** What stands on a paper receipt as its number. */
export const PAPER_NO_MAX = 20
/** The number of a cheque, or the reference of a transfer. */
export const REFERENCE_MAX = 30
/** The most that the host takes for the height of a drawn sheet. */
export const SHEET_HEIGHT_MAX_MM = 3000
/** The last number of a paper receipt book that a year may go on from. */
export const RECEIPT_START_MAX = 99_999

/** One million bytes of PNG, as base64 text. */
export const LOGO_BASE64_MAX = 1_333_336
export const IMPORT_TEXT_MAX = 5_000_000
/** A century of months. */
export const PERIOD_MAX = 1_200
/** A month falls due this long before its first day. */
export const DUE_AHEAD_DAYS = 7
/** How far ahead a family may promise to pay. */
export const PROMISE_DAYS_MAX = 60

export const LANGUAGES = ['fr', 'ar'] as const
export type Language = (typeof LANGUAGES)[number]

export const CONTACT_HOWS = ['phone', 'whatsapp', 'in_person'] as const
export type ContactHow = (typeof CONTACT_HOWS)[number]

export const CONTACT_OUTCOMES = [
  'reminder_sent',
  'no_answer',
  'promised',
  'will_come',
  'wrong_number',
  'refused',
] as const
export type ContactOutcome = (typeof CONTACT_OUTCOMES)[number]

/** Subjects and packs are owed by the month, a course once. */
export const OFFER_KINDS = ['subject', 'course', 'pack', 'pack_choice'] as const
export type OfferKind = (typeof OFFER_KINDS)[number]

/** A pack holds subjects; its students attend the groups of those. */
export const isPackKind = (kind: OfferKind) => kind === 'pack' || kind === 'pack_choice'

/** What a reason explains: a price below the list, a due corrected, something cancelled. */
export const REASON_USES = ['price', 'due', 'receipt'] as const
export type ReasonUse = (typeof REASON_USES)[number]

/** How a teacher is paid; `none` ends what was in force. */
export const TERM_MODES = [
  'percent',
  'per_student',
  'per_session',
  'per_hour',
  'monthly',
  'none',
] as const
export type TermMode = (typeof TERM_MODES)[number]

/** What a column of an imported file can hold. */
export const IMPORT_FIELDS = [
  'payerName',
  'payerNameAlt',
  'phone1',
  'phone2',
  'studentName',
  'studentNameAlt',
  'studentPhone',
  'offer',
  'groups',
  'startDate',
  'paidUntil',
  'amount',
] as const
export type ImportField = (typeof IMPORT_FIELDS)[number]
