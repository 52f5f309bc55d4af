import * as z from 'zod'

import { isIsoDate } from '../../../../shared/dates.ts'
import { AMOUNT_MAX_C, NAME_MAX } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { personNameField } from '../../lib/form-rules.ts'
import { parseAmountC } from '../../lib/typed-values.ts'

/** What the centre names follows the rule of people's names. */
export const nameFr = personNameField

export const optionalText = (max: number) => z.string().trim().max(max, formError('tooLong'))
export const nameAr = optionalText(NAME_MAX)

/** What was left empty is stored as nothing. */
export const orNull = (text: string) => text || null

/** Whatever else is wrong with it, an empty field is said to be empty: the first problem is shown. */
export const required = z.string().trim().min(1, formError('required'))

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
