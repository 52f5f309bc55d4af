/*
 * Checks the offer form's values, first each field alone, then the fields of a pack against each
 * other. Each refusal is attached to the field it concerns.
 */
import * as z from 'zod'

import { westernDigits } from '../../../../shared/text.ts'
import { isPackKind, OFFER_KINDS, PACK_ITEMS_MAX } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { optionalName, personNameField, required } from '../../lib/form-rules.ts'

export const offerRule = z
  .object({
    categoryId: required,
    kind: z.enum(OFFER_KINDS),
    nameFr: personNameField,
    nameAr: optionalName,
    items: z.array(z.number()),
    chooseN: z.string().trim().transform(westernDigits),
    archived: z.boolean(),
  })
  .superRefine(({ kind, items, chooseN }, context) => {
    const refuse = (field: string, message: string) =>
      context.addIssue({ code: 'custom', path: [field], message })
    if (!isPackKind(kind)) return
    if (items.length === 0) return refuse('items', formError('required'))
    if (items.length === 1) return refuse('items', formError('packTwoSubjects'))
    // No return here, so that a wrong `chooseN` is reported along with too many subjects.
    if (items.length > PACK_ITEMS_MAX) refuse('items', formError('invalid'))
    if (kind === 'pack') return
    // A blank, letters or three digits become 0, which the next line refuses. With 5 subjects
    // ticked, 1 to 5 pass and 6 does not.
    const n = /^\d{1,2}$/.test(chooseN) ? Number(chooseN) : 0
    if (n < 1 || n > Math.min(items.length, PACK_ITEMS_MAX)) refuse('chooseN', formError('invalid'))
  })
export type OfferValues = z.output<typeof offerRule>
