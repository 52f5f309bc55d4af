import * as z from 'zod'

import { isIsoDate } from '../dates.ts'
import { hasRefusedCharacter, withoutPastedMarks, withoutPhoneMarks } from '../text.ts'
import {
  AMOUNT_MAX_C,
  BASIS_POINTS_MAX,
  CASH_MAX_C,
  CENTRE_ID_MAX,
  FOOTER_LINES_MAX,
  FOOTER_MAX,
  IMPORT_FIELDS,
  IMPORT_TEXT_MAX,
  LANGUAGES,
  NAME_MAX,
  PAPER_NO_MAX,
  PASSWORD_MAX,
  PERIOD_MAX,
  REFERENCE_MAX,
  TEMPLATE_CHARS_MAX,
  TEMPLATE_LINES_MAX,
} from './limits.ts'

/** The message of a problem caused by a character that nobody may type. */
export const HIDDEN_CHARACTER = 'hidden_character'

// Without `jitless` the validator compiles rules with `eval`, which the pages' content policy reports.
z.config({ jitless: true, customError: () => 'invalid_input' })

export const strict = z.strictObject

/** A request without input. */
export const nothing = strict({})

export const wholeNumber = (min: number, max: number) => z.int().min(min).max(max)
/** A length is counted in UTF-16 code units; the validator's `min` and `max` count code points. */
export const textOf = (min: number, max: number) =>
  z.string().refine(({ length }) => length >= min && length <= max)
export const listOf = <Rule extends z.ZodType>(rule: Rule, max: number) => z.array(rule).max(max)

export const clientId = z.string().regex(/^[A-Za-z0-9_-]{8,64}$/)
export const password = textOf(1, PASSWORD_MAX)
export const id = wholeNumber(1, Number.MAX_SAFE_INTEGER)
export const newOrId = id.nullable()
export const isoDate = z.string().max(10).refine(isIsoDate)
export const month = z.string().regex(/^20\d\d-(0[1-9]|1[0-2])$/)
export const amountC = wholeNumber(0, AMOUNT_MAX_C)
export const positiveC = wholeNumber(1, AMOUNT_MAX_C)
export const cashC = wholeNumber(0, CASH_MAX_C)
export const rateBp = wholeNumber(1, BASIS_POINTS_MAX)
export const language = z.enum(LANGUAGES)

/** Free words typed at the keyboard. A search also drops what a pasted phone number brings along. */
export function humanText(max: number, { search = false, lines = 1 } = {}) {
  const typed = search ? z.string().transform(withoutPhoneMarks) : z.string()
  return typed
    .transform(refuseHidden(lines > 1))
    .transform((text) => withoutPastedMarks(text).trim())
    .pipe(textOf(1, max).refine((text) => text.split('\n').length <= lines))
}

/** Stops at a refused character, so that its own mark is the only problem told of this text. */
const refuseHidden =
  (lineBreaksAllowed: boolean) =>
  (text: string, context: z.RefinementCtx): string => {
    if (!hasRefusedCharacter(text, lineBreaksAllowed)) return text
    context.addIssue({ code: 'custom', message: HIDDEN_CHARACTER })
    return z.NEVER
  }

export const personName = humanText(NAME_MAX)
export const catalogueName = humanText(NAME_MAX)
export const optionalName = humanText(NAME_MAX).nullable()
export const reminderTemplate = humanText(TEMPLATE_CHARS_MAX, { lines: TEMPLATE_LINES_MAX })

/** The one text of a person that keeps its line breaks: what stands at the foot of a receipt. */
export const footerText = z
  .string()
  .transform(refuseHidden(true))
  .transform((text) =>
    withoutPastedMarks(text)
      .split('\n')
      .map((line) => line.trim())
      .join('\n')
      .trim(),
  )
  .pipe(textOf(1, FOOTER_MAX).refine((text) => text.split('\n').length <= FOOTER_LINES_MAX))

export const phone = z
  .string()
  .transform(withoutPhoneMarks)
  .pipe(textOf(8, 16).regex(/^\+?[0-9]+$/))
  .nullable()

export const slot = strict({
  weekday: wholeNumber(1, 7),
  startMin: wholeNumber(0, 1439),
  endMin: wholeNumber(1, 1440),
}).refine(endsAfterStart)
export type Slot = z.output<typeof slot>

export function endsAfterStart({ startMin, endMin }: { startMin: number; endMin: number }) {
  return endMin > startMin
}

const trimmed = (pattern: RegExp, max: number) => z.string().trim().max(max).regex(pattern)
const REFERENCE = /^[A-Za-z0-9][A-Za-z0-9/-]*$/

/** The number that every company has. */
export const ice = z
  .string()
  .regex(/^[0-9]{15}$/)
  .nullable()
export const centreId = trimmed(/^[A-Za-z0-9][A-Za-z0-9 ./-]*$/, CENTRE_ID_MAX).nullable()
export const paperReceipt = strict({
  date: isoDate,
  no: trimmed(REFERENCE, PAPER_NO_MAX),
})
export type PaperReceipt = z.output<typeof paperReceipt>
export const methodRef = trimmed(REFERENCE, REFERENCE_MAX)

export const paymentMethod = z.discriminatedUnion('kind', [
  strict({ kind: z.literal('cash') }),
  strict({ kind: z.literal('cheque'), bankId: id, chequeNo: methodRef }),
  strict({ kind: z.literal('transfer'), reference: methodRef }),
])
export type PaymentMethod = z.output<typeof paymentMethod>

/** The months of an enrolment that are paid before they fall due, up to and with the one named. */
export const payAhead = strict({ enrolmentId: id, throughPeriod: wholeNumber(0, PERIOD_MAX) })

export const newEnrolment = {
  studentId: id,
  offerId: id,
  startDate: isoDate,
  groupIds: listOf(id, 20),
  amountC,
  reasonId: id.nullable(),
  paidUntil: isoDate.optional(),
}

export const paperKind = z.enum(['ticket80', 'a5', 'a4_two_a5'])
export type PaperKind = z.output<typeof paperKind>
export const paperMode = z.enum(['measured', 'fixed_80x297', 'printer_default'])
export type PaperMode = z.output<typeof paperMode>

export const printerSetting = strict({
  name: textOf(1, 260),
  paper: paperKind,
  mode: paperMode,
})
export type PrinterSetting = z.output<typeof printerSetting>

export const destination = z.enum(['printer', 'pdf']).optional()

const column = wholeNumber(0, 199).nullable()
const idsByName = z.record(textOf(0, 160), id.nullable())

export const importInput = {
  text: textOf(1, IMPORT_TEXT_MAX),
  mapping: strict(
    Object.fromEntries(IMPORT_FIELDS.map((field) => [field, column])) as Record<
      (typeof IMPORT_FIELDS)[number],
      typeof column
    >,
  ),
  offers: idsByName,
  groups: idsByName,
  priceReasonId: id.nullable(),
}
