import { CASH_MAX_C } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { amount, required } from '../../lib/form-rules.ts'
import { parseAmountC } from '../../lib/typed-values.ts'

const isPositive = (typed: string) => parseAmountC(typed) !== 0

/** What was found in the box, which may be empty. */
export const countedAmount = required
  .refine((typed) => parseAmountC(typed) !== null, formError('invalid'))
  .refine((typed) => (parseAmountC(typed) ?? 0) <= CASH_MAX_C, formError('cashTooLarge'))

/** What the owner takes out of the box: as much as it can hold. */
export const collectedAmount = countedAmount.refine(isPositive, formError('invalid'))

/** What an expense or an advance comes to. */
export const positiveAmount = amount.refine(isPositive, formError('invalid'))
