import type { EnrolmentView } from './enrolment.ts'

/** Who pays: a family, or an adult student for themself. */
export interface PayerRow {
  id: number
  kind: 'family' | 'self'
  name: string
  /** The name in the other script. */
  nameAlt: string | null
  phone1: string | null
  phone2: string | null
}

export interface StudentRow {
  id: number
  payerId: number
  name: string
  nameAlt: string | null
  phone: string | null
}

export interface Family {
  payer: PayerRow
  students: EnrolledStudent[]
}

export interface EnrolledStudent extends StudentRow {
  /** The newest first. */
  enrolments: EnrolmentView[]
}

export interface SearchHit {
  payer: PayerRow
  /** The whole family, whoever of it was found. */
  students: StudentRow[]
}

/** Who already has the name or the phone of a person about to be saved. */
export interface SimilarPeople {
  payers: PayerRow[]
  students: StudentRow[]
}
