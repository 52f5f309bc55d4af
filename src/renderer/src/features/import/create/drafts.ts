import * as z from 'zod'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { westernDigits } from '../../../../../shared/text.ts'
import { isPackKind, OFFER_KINDS } from '../../../../../shared/types/limits.ts'
import { formError } from '../../../lib/form-errors.ts'
import {
  amount,
  day,
  optionalName,
  optionalPhone,
  personNameField,
  required,
} from '../../../lib/form-rules.ts'
import { inUse } from '../../catalogue/catalogue.ts'

/** The last entry of a list, which opens the fields of what is missing in it. */
export const NEW = 'new'

const typed = z.string().trim()

/** In the order in which they stand. */
const offerFields = {
  nameFr: typed,
  nameAr: typed,
  categoryId: typed,
  categoryFr: typed,
  categoryAr: typed,
  kind: z.enum(OFFER_KINDS),
  /** The subjects of a pack, in the order in which they were ticked. */
  items: z.array(z.number()),
  chooseN: typed.transform(westernDigits),
  amount: typed,
  from: typed,
}

/** An offer with its first price and, when it is missing too, its category. */
export const offerDraft = z.object(offerFields).superRefine(checkOffer)
export type OfferDraft = z.output<typeof offerDraft>

/** A group with, when they are missing too, its offer and its teacher. */
export const groupDraft = z
  .object({
    name: typed,
    offerId: typed,
    ...offerFields,
    teacherId: typed,
    teacherFrom: typed,
    teacherName: typed,
    teacherPhone: typed,
  })
  .superRefine((draft, context) => {
    check(draft, context, {
      name: personNameField,
      offerId: required,
      ...(draft.teacherId && { teacherFrom: day }),
      ...(draft.teacherId === NEW && { teacherName: personNameField, teacherPhone: optionalPhone }),
    })
    if (draft.offerId === NEW) checkOffer(draft, context)
  })
export type GroupDraft = z.output<typeof groupDraft>

function checkOffer(draft: OfferDraft, context: z.RefinementCtx) {
  const { categoryId, kind, items, chooseN } = draft
  check(draft, context, {
    nameFr: personNameField,
    nameAr: optionalName,
    categoryId: required,
    ...(categoryId === NEW && { categoryFr: personNameField, categoryAr: optionalName }),
    amount,
    from: day,
  })
  const refuse = (field: keyof OfferDraft, message: string) =>
    context.addIssue({ code: 'custom', path: [field], message })
  if (isPackKind(kind) && items.length < 2) refuse('items', formError('packTwoSubjects'))
  const isCount = /^\d+$/.test(chooseN) && Number(chooseN) >= 1 && Number(chooseN) <= items.length
  if (kind === 'pack_choice' && !isCount) refuse('chooseN', formError('invalid'))
}

/** Which fields count, and so are judged, depends on what was chosen in others. */
function check(draft: object, context: z.RefinementCtx, rules: z.ZodRawShape) {
  for (const { path, message } of z.object(rules).safeParse(draft).error?.issues ?? []) {
    context.addIssue({ code: 'custom', path: [...path], message })
  }
}

/** What the form of a new offer starts with. */
export function newOffer(name: string, { categories }: Catalogue, from: string): OfferDraft {
  const [category, ...others] = categories.filter(inUse)
  return {
    nameFr: name,
    nameAr: /[\u0600-\u06ff]/.test(name) ? name : '',
    categoryId: !category ? NEW : others.length === 0 ? String(category.id) : '',
    categoryFr: '',
    categoryAr: '',
    kind: 'subject',
    items: [],
    chooseN: '',
    amount: '',
    from,
  }
}
