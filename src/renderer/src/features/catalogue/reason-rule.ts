/*
 * Checks the typed fields of a reason and turns them into the request that saves it. Both steps
 * read the suggested reduction through suggestedBy, so what passes the check is also what is sent.
 */
import * as z from 'zod'

import type { CatalogueReason } from '../../../../shared/answers/catalogue.ts'
import { AMOUNT_MAX_C, REASON_USES } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { optionalName, orNull, personNameField } from '../../lib/form-rules.ts'
import { parseAmountC, parsePercentBp } from '../../lib/typed-values.ts'

/**
 * Apart from 'none', each entry is also the name of the field that holds its value; the check
 * below relies on this.
 */
export const SUGGESTIONS = ['none', 'amount', 'percent'] as const

export const reasonRule = z
  .object({
    use: z.enum(REASON_USES),
    labelFr: personNameField,
    labelAr: optionalName,
    suggest: z.enum(SUGGESTIONS),
    amount: z.string().trim(),
    percent: z.string().trim(),
    archived: z.boolean(),
  })
  .superRefine((values, context) => {
    const { use, suggest } = values
    // A suggestion that will not be sent is not checked: an empty percentage passes when the use
    // is 'due'.
    if (use !== 'price' || suggest === 'none' || suggestedBy(values) !== null) return
    // The text is trimmed by now, so blanks alone count as 'required', while an amount of '0' is
    // 'invalid'.
    const message = formError(values[suggest] === '' ? 'required' : 'invalid')
    context.addIssue({ code: 'custom', path: [suggest], message })
  })
export type ReasonValues = z.output<typeof reasonRule>

/** The reduction typed, as centimes or basis points; null when it is none. */
function suggestedBy({ suggest, amount, percent }: ReasonValues): number | null {
  if (suggest === 'percent') return parsePercentBp(percent)
  const centimes = parseAmountC(amount)
  // A reduction is at least one centime, so zero is refused like an unreadable amount.
  return centimes !== null && centimes >= 1 && centimes <= AMOUNT_MAX_C ? centimes : null
}

/** Only a reason for a lower price suggests a reduction, and only one. */
export const reasonRequest = (reason: CatalogueReason | undefined) => (values: ReasonValues) => {
  // The form may still hold a suggestion from before the use was changed; it is dropped here.
  const suggest = values.use === 'price' ? values.suggest : 'none'
  // A null id stands for a new reason, and at most one of the two suggestions is filled.
  return {
    id: reason?.id ?? null,
    use: values.use,
    labelFr: values.labelFr,
    labelAr: orNull(values.labelAr),
    suggestC: suggest === 'amount' ? suggestedBy(values) : null,
    suggestBp: suggest === 'percent' ? suggestedBy(values) : null,
    archived: values.archived,
  }
}
