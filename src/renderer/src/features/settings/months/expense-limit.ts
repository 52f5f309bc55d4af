import * as z from 'zod'

import { AMOUNT_MAX_C } from '../../../../../shared/types/limits.ts'
import { formError } from '../../../lib/form-errors.ts'
import { amountForInput, parseAmountC } from '../../../lib/typed-values.ts'

/** An amount typed in dirhams, to its centimes; nothing typed is no limit. */
export const expenseLimitRule = z.string().transform((typed, context) => {
  if (typed.trim() === '') return null
  const amountC = parseAmountC(typed)
  if (amountC === null || amountC > AMOUNT_MAX_C) context.addIssue(formError('invalid'))
  return amountC
})

export const limitForInput = (amountC: number | null) =>
  amountC === null ? '' : amountForInput(amountC)
