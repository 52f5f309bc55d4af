import * as z from 'zod'

import type { Centre } from '../../../../../shared/answers/core.ts'
import { westernDigits } from '../../../../../shared/text.ts'
import {
  ADDRESS_MAX,
  CENTRE_ID_MAX,
  FOOTER_LINES_MAX,
  FOOTER_MAX,
} from '../../../../../shared/types/limits.ts'
import { centreId, footerText, ice } from '../../../../../shared/types/rules.ts'
import { formError } from '../../../lib/form-errors.ts'
import { atMost, optionalPhone, personNameField } from '../../../lib/form-rules.ts'
import { phoneForForm } from '../../../lib/typed-values.ts'

/** The centre's details as typed. */
export type TypedCentre = Record<keyof Centre, string>

const NO_CENTRE: Centre = {
  name: '',
  address: null,
  phone: null,
  ice: null,
  if: null,
  rc: null,
  patente: null,
  cnss: null,
  authorisation: null,
  footerFr: null,
  footerAr: null,
}

/** The saved details as they are sent, for a screen that changes some of them alone. */
export const savedCentreInput = (centre: Centre | null): Centre => centre ?? NO_CENTRE

export function typedOf(centre: Centre | null): TypedCentre {
  const saved = savedCentreInput(centre)
  const texts = Object.entries(saved).map(([field, text]) => [field, text ?? ''])
  return { ...(Object.fromEntries(texts) as TypedCentre), phone: phoneForForm(saved.phone) }
}

const iceOf = (typed: string) => westernDigits(typed).replace(/\s/g, '') || null

const idOf = (typed: string) => westernDigits(typed).trim() || null

/** Without blanks at the ends of lines, nor empty lines around them. */
const footerOf = (typed: string) =>
  linesOf(westernDigits(typed))
    .map((line) => line.trim())
    .join('\n')
    .trim() || null

export const linesOf = (text: string) => text.split(/\r\n|\r|\n/)

// What is printed is judged by the contract's own rules: nothing accepted here is refused later.

const identifier = z.string().trim().check(atMost(CENTRE_ID_MAX)).transform(idOf).pipe(centreId)

const footer = z.string().transform((typed, context) => {
  const text = footerOf(typed)
  if (text && !footerText.safeParse(text).success) context.addIssue(footerProblem(text))
  return text
})

function footerProblem(text: string) {
  if (text.length > FOOTER_MAX) return formError('tooLong')
  return formError(linesOf(text).length > FOOTER_LINES_MAX ? 'tooManyLines' : 'invalid')
}

/** From what is typed to what is sent. */
export const centreRule = z.object({
  name: personNameField,
  address: z
    .string()
    .trim()
    .check(atMost(ADDRESS_MAX))
    .transform((address) => address || null),
  phone: optionalPhone,
  ice: z.string().transform(iceOf).pipe(ice),
  if: identifier,
  rc: identifier,
  patente: identifier,
  cnss: identifier,
  authorisation: identifier,
  footerFr: footer,
  footerAr: footer,
})
