// The contract's rules also set the validator up for the page's content policy.
import '../../../shared/types/rules.ts'
import * as z from 'zod'

import { withoutPhoneMarks } from '../../../shared/text.ts'
import { NAME_MAX } from '../../../shared/types/limits.ts'
import { formError, PASSWORD_MIN } from './form-errors.ts'
import { phoneForContract } from './typed-values.ts'

const TEXT_MAX = 200

/** A password being chosen. Spaces count. */
export const newPassword = z
  .string()
  .min(1, formError('required'))
  .min(PASSWORD_MIN, formError('passwordTooShort'))
  .max(TEXT_MAX, formError('tooLong'))

/** A password typed to prove who is there. */
export const currentPassword = z
  .string()
  .min(1, formError('required'))
  .max(TEXT_MAX, formError('tooLong'))

export const personNameField = z
  .string()
  .trim()
  .min(1, formError('required'))
  .max(NAME_MAX, formError('tooLong'))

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
