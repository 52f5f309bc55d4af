/*
 * Turns the typed last number of a paper book into a number, and lets the form accept only text
 * for which that works.
 */
import * as z from 'zod'

import { westernDigits } from '../../../../../shared/text.ts'
import { RECEIPT_START_MAX } from '../../../../../shared/types/limits.ts'
import { formError } from '../../../lib/form-errors.ts'

/** The last number of a paper book, typed "1 234"; null when it is none. */
export function lastNoOf(typed: string): number | null {
  const digits = westernDigits(typed).replace(/\s/g, '')
  // Anything but digits, such as "12a", becomes 0 here, which the range check below turns into
  // null.
  const no = /^\d+$/.test(digits) ? Number(digits) : 0
  return no >= 1 && no <= RECEIPT_START_MAX ? no : null
}

export const receiptStartRule = z.object({
  year: z.string(),
  lastNo: z
    .string()
    .trim()
    .min(1, formError('required'))
    .refine((typed) => lastNoOf(typed) !== null, formError('invalid')),
})
export type TypedBookEnd = z.input<typeof receiptStartRule>
