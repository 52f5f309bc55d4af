import type { ImportProblem } from '../../shared/answers/import.ts'
import type { Group } from '../enrolment/rules.ts'
import type { ImportOffer } from './catalogue.ts'

/**
 * One record of the file: first as it can be understood by itself, then with what the other records
 * and the centre know of it. What isn't there or couldn't be read is null.
 */
export interface RowReading {
  line: number
  problems: ImportProblem[]

  payerName: string | null
  payerNameAlt: string | null
  phone1: string | null
  phone2: string | null
  studentName: string | null
  studentNameAlt: string | null
  studentPhone: string | null

  offerName: string | null
  offer: ImportOffer | null
  groupNames: string[]
  groups: Group[]
  /** One of the names stands for no group. */
  unknownGroup: boolean
  groupsUnread: boolean

  startDate: string | null
  /** The start is only known as the day after the last one paid. */
  guessed: boolean
  paidUntil: string | null
  /** The first month owed here, 0 for the enrolment's first. */
  firstPeriod: number | null

  fileAmountC: number | null
  amountUnread: boolean
  /** The agreed price beside the list price, once they are compared. */
  price: { amountC: number; listC: number } | null

  /** Both are known as soon as the payer's name and phone are read. */
  family: ImportFamily | null
  student: ImportStudent | null
  /** The student is in that offer already: there is nothing to write. */
  enrolled: boolean
}

/** Everybody for whom one person pays, at the centre or in the file. */
export interface ImportFamily {
  /** Null for a family that is new to the centre. */
  payerId: number | null
  /** Every name and phone by which the payer is known. */
  nameKeys: Set<string>
  phones: Set<string>
  rows: RowReading[]
  /** By id or, if new, by the key of their name. */
  students: Map<number | string, ImportStudent>
  /** Nothing of it is imported. */
  keptOut: boolean
}

export interface ImportStudent {
  family: ImportFamily
  nameKey: string
  /** Null for a student who is new to the centre. */
  studentId: number | null
  rows: RowReading[]
  /** The offers that the file has named for them so far. */
  offerIds: Set<number>
}

export const hasProblem = ({ problems }: RowReading) => problems.length > 0

/** A record without a family always has a problem: it lacks the payer's name or phone. */
export const isKeptOut = ({ family }: RowReading) => family === null || family.keptOut
