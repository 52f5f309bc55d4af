import * as z from 'zod'

import type { PayerRow, StudentRow } from '../../../../shared/answers/people.ts'
import { NAME_MAX } from '../../../../shared/types/limits.ts'
import { atMost, optionalPhone, personNameField } from '../../lib/form-rules.ts'

/** Room for a number written with its blanks and signs. */
export const PHONE_TYPED_MAX = 32

/** A person's form as typed. A student has no second phone. */
export interface PersonFields {
  name: string
  nameAlt: string
  phone1: string
  phone2: string
}

export const NO_FIELDS: PersonFields = { name: '', nameAlt: '', phone1: '', phone2: '' }

export const fieldsOfPayer = ({ name, nameAlt, phone1, phone2 }: PayerRow): PersonFields => ({
  name,
  nameAlt: nameAlt ?? '',
  phone1: phone1 ?? '',
  phone2: phone2 ?? '',
})

export const fieldsOfStudent = ({ name, nameAlt, phone }: StudentRow): PersonFields => ({
  name,
  nameAlt: nameAlt ?? '',
  phone1: phone ?? '',
  phone2: '',
})

export const personRule = z.object({
  name: personNameField,
  nameAlt: z
    .string()
    .trim()
    .check(atMost(NAME_MAX))
    .transform((name) => name || null),
  phone1: optionalPhone,
  phone2: optionalPhone,
})

/** A person as the data process takes it. */
export type Person = z.output<typeof personRule>

/** The same of a student, who has one phone. */
export const studentOf = ({ name, nameAlt, phone1 }: Person) => ({ name, nameAlt, phone: phone1 })

export const phonesOf = ({ phone1, phone2 }: Pick<PayerRow, 'phone1' | 'phone2'>): string[] => [
  ...new Set([phone1, phone2].flatMap((phone) => phone ?? [])),
]
