// The contract's rules also set the validator up for the page's content policy.
import '../../../shared/types/rules.ts'
import * as z from 'zod'

import { isIsoDate } from '../../../shared/dates.ts'
import { withoutPhoneMarks } from '../../../shared/text.ts'
import { AMOUNT_MAX_C, NAME_MAX, PASSWORD_MAX, PASSWORD_MIN } from '../../../shared/types/limits.ts'
import { formError } from './form-errors.ts'
import { parseAmountC, phoneForContract } from './typed-values.ts'

/** Counts a text as the contract does, in UTF-16 code units: `max` would count code points. */
export const atMost = (max: number) =>
  z.refine<string>(({ length }) => length <= max, formError('tooLong'))

/** A password being chosen. Spaces count. */
export const newPassword = z
  .string()
  .min(1, formError('required'))
  .min(PASSWORD_MIN, formError('passwordTooShort'))
  .check(atMost(PASSWORD_MAX))

/** A password typed to prove who is there. */
export const currentPassword = z.string().min(1, formError('required')).check(atMost(PASSWORD_MAX))

/** Whatever else is wrong with it, an empty field is said to be empty: the first problem is shown. */
export const required = z.string().trim().min(1, formError('required'))

/** For the name of a person, and of whatever the centre teaches. */
export const personNameField = required.check(atMost(NAME_MAX))

export const optionalText = (max: number) => z.string().trim().check(atMost(max))
export const optionalName = optionalText(NAME_MAX)

/** What was left empty is stored as nothing. */
export const orNull = (text: string) => text || null

/** An amount typed in dirhams; 0 is one. */
export const amount = required.refine((typed) => {
  const centimes = parseAmountC(typed)
  return centimes !== null && centimes <= AMOUNT_MAX_C
}, formError('invalid'))

/** The centimes of a text that `amount` accepted. */
export function centimesOf(typed: string): number {
  const centimes = parseAmountC(typed)
  if (centimes === null) throw new RangeError(`Not an amount: ${typed}`)
  return centimes
}

/** The value of a date field. */
export const day = required.refine(isIsoDate, formError('invalid'))

/** As it is stored; null when the field was left empty. */
export const optionalPhone = z.string().transform((typed, context) => {
  if (withoutPhoneMarks(typed).trim() === '') return null
  const phone = phoneForContract(typed)
  if (phone === null) context.addIssue(formError('invalid'))
  return phone
})

/** For a record with a password typed twice: `.refine(typedTwice, MISMATCH)`. */
export const typedTwice = ({ password, confirm }: { password: string; confirm: string }) =>
  password === confirm

export const MISMATCH = { error: formError('passwordMismatch'), path: ['confirm'] }

/** A login being created. */
export const newLogin = z
  .object({ name: personNameField, password: newPassword, confirm: z.string() })
  .refine(typedTwice, MISMATCH)
export type NewLogin = z.infer<typeof newLogin>
