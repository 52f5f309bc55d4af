/*
 * Serves the requests that search for, save and read back payers and students. Both saves go
 * through plannedWrite: a plan first reads and checks, and returns the entry's detail with a run
 * that writes the rows. An id of null means a new row, any other id a change. The answer is built
 * from the stored entry by familyOfWrite, so a first try and a retry take the same path. Where
 * payer and student are the same person, the run writes both rows, which keeps name and phone
 * equal in the two tables.
 */
import type { PayerRow, StudentRow } from '../../shared/answers/people.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { familyOf } from '../enrolment/family.ts'
import { requireCurrent, requirePayer, requireStudent } from '../lookup/people.ts'
import type { DataModule } from '../module.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import { knownFamilies } from './known-families.ts'
import { adultOf, insertPayer, insertStudent, updatePayer, updateStudent } from './rows.ts'
import { findSimilar, searchPeople } from './search.ts'

/**
 * Who pays and who studies. An adult who pays for themself is both a payer and a student, and a
 * change of the one changes the other.
 */
export const peopleModule = {
  name: 'people',
  handlers: {
    'people.search': ({ query }, ctx) => searchPeople(ctx, query),
    'people.findSimilar': (person, { db }) => findSimilar(db, person),
    'people.getFamily': ({ payerId }, ctx) => familyOf(ctx, payerId),
    'people.saveFamily': saveFamily,
    'people.saveStudent': saveStudent,
  },
  // The first search of the day would otherwise wait until every family is read.
  afterUnlock: (ctx) => void knownFamilies(ctx),
} satisfies DataModule

function saveFamily(input: Input<'people.saveFamily'>, ctx: Service) {
  const { id, name, nameAlt, phone1, phone2 } = input
  const fields = { name, nameAlt, phone1, phone2 }
  // The time matters only to a new family, whose row stores when it was created. A change leaves
  // that column as it is.
  const plan = ({ atMs }: Now) =>
    id === null ? newFamily(ctx, fields, atMs) : changedFamily(ctx, id, fields)
  // The four names listed last are the personal fields, which plannedWrite has keyed before they
  // enter the request's fingerprint. A personal field added to the input has to be added here too.
  return plannedWrite(ctx, 'people.family_saved', input, plan, familyOfWrite(ctx), [
    'name',
    'nameAlt',
    'phone1',
    'phone2',
  ])
}

function newFamily({ db }: Service, fields: Omit<PayerRow, 'id' | 'kind'>, atMs: number): Plan {
  const payerId = nextId(db, 'payer')
  return {
    detail: { payerId },
    run: () => insertPayer(db, { id: payerId, kind: 'family', ...fields }, atMs),
  }
}

function changedFamily({ db }: Service, id: number, fields: Omit<PayerRow, 'id' | 'kind'>): Plan {
  // The stored row comes first and the new fields cover it, so id and kind stay what they were. An
  // unknown id stops here, before anything is written.
  const payer = { ...requirePayer(db, id), ...fields }
  const adult = payer.kind === 'self' ? adultOf(db, id) : undefined
  return {
    detail: { payerId: id },
    run: () => {
      updatePayer(db, payer)
      // The payer's first number becomes the student's phone. A student row has one phone only, so
      // phone2 stays with the payer.
      const { name, nameAlt, phone1: phone } = payer
      if (adult) updateStudent(db, { ...adult, name, nameAlt, phone })
    },
  }
}

function saveStudent(input: Input<'people.saveStudent'>, ctx: Service) {
  const { id, payerId, name, nameAlt, phone } = input
  const fields = { name, nameAlt, phone }
  const plan = ({ atMs }: Now) =>
    id === null
      ? newStudent(ctx, payerId, fields, atMs)
      : changedStudent(ctx, { id, payerId, ...fields })
  return plannedWrite(ctx, 'people.student_saved', input, plan, familyOfWrite(ctx), [
    'name',
    'nameAlt',
    'phone',
  ])
}

/** Without a payer, the student is an adult who pays for themself. */
function newStudent(
  { db }: Service,
  familyId: number | null,
  fields: Omit<StudentRow, 'id' | 'payerId'>,
  atMs: number,
): Plan {
  // A named family is checked before its id is used. With null there is nothing to check, and the
  // next free payer id is taken: if the highest is 7, the new payer gets 8.
  if (familyId !== null) requireCurrent(db, 'payer', familyId)
  const payerId = familyId ?? nextId(db, 'payer')
  const studentId = nextId(db, 'student')
  return {
    detail: { payerId, studentId },
    run: () => {
      // The payer goes in before the student, whose row points to it.
      if (familyId === null) {
        const { name, nameAlt, phone: phone1 } = fields
        insertPayer(db, { id: payerId, kind: 'self', name, nameAlt, phone1, phone2: null }, atMs)
      }
      insertStudent(db, { id: studentId, payerId, ...fields }, atMs)
    },
  }
}

function changedStudent(
  { db }: Service,
  { payerId: named, ...fields }: Omit<StudentRow, 'payerId'> & { payerId: number | null },
): Plan {
  // The family comes from the stored row and not from the request, which may leave it null.
  const { payerId } = requireStudent(db, fields.id)
  // A student never moves to another family: what was billed and paid stays with this one.
  if (named !== null && named !== payerId) throw new AppFailure('invalid_input')
  const payer = requirePayer(db, payerId)
  // A payer of kind "self" can have further students. If 5 and 9 both belong to one, adultOf gives
  // 5: a change of 5 also renames the payer, a change of 9 doesn't.
  const paysForThemself = payer.kind === 'self' && adultOf(db, payerId)?.id === fields.id
  return {
    detail: { payerId, studentId: fields.id },
    run: () => {
      updateStudent(db, { payerId, ...fields })
      const { name, nameAlt, phone: phone1 } = fields
      if (paysForThemself) updatePayer(db, { ...payer, name, nameAlt, phone1 })
    },
  }
}

/** Reads the family back from the entry: a retry may come long after the first answer was lost. */
const familyOfWrite = (ctx: Service) => (seq: number) => {
  const { payerId } = ctx.db.get<{ payerId: number | null }>(
    `SELECT detail ->> 'payerId' AS payerId FROM event WHERE seq = ?`,
    [seq],
  )!
  // The detail is read out of JSON, so its type is checked at run time and not only declared.
  if (typeof payerId !== 'number') throw new Error(`Entry ${seq} names no payer.`)
  return familyOf(ctx, payerId)
}
