import type { PayerRow } from '../../shared/answers/people.ts'
import { phoneForms, searchKey } from '../../shared/search.ts'
import { digitsOf, knownFamilies, nameKeysOf, phonesOf } from '../people/known-families.ts'
import type { Service } from '../service.ts'
import type { ImportFamily, RowReading } from './rows.ts'

/** The people that one run wrote, whose ids follow one another. */
export interface WrittenPeople {
  firstPayerId: number
  families: number
  firstStudentId: number
  students: number
}

/**
 * Finds out whom each record is about, and answers the families of the file. A payer is known by a
 * name together with a phone, a student by a name within the family.
 */
export function placePeople(
  ctx: Service,
  rows: readonly RowReading[],
  leftOut: WrittenPeople | null,
): ImportFamily[] {
  const people = peopleOf(ctx, leftOut)
  const families = new Map<number | string, ImportFamily>()
  for (const row of rows) {
    if (row.payerName === null || row.phone1 === null) continue
    const nameKey = searchKey(row.payerName)
    const phone = phoneIdentity(row.phone1)
    const payer = people.payer(nameKey, phone)
    const familyKey = payer?.id ?? payerKey(nameKey, phone)
    const family = families.get(familyKey) ?? newFamily(payer)
    families.set(familyKey, family)
    family.nameKeys.add(nameKey)
    family.phones.add(phone)
    family.rows.push(row)
    row.family = family
    if (row.studentName !== null) placeStudent(row, family, searchKey(row.studentName), people)
  }
  return [...families.values()]
}

const newFamily = (payer: PayerRow | undefined): ImportFamily => ({
  payerId: payer?.id ?? null,
  nameKeys: new Set(payer && nameKeysOf(payer)),
  phones: new Set(payer && phonesOf(payer).map(phoneIdentity)),
  rows: [],
  students: new Map(),
  keptOut: false,
})

function placeStudent(
  row: RowReading,
  family: ImportFamily,
  nameKey: string,
  people: ReturnType<typeof peopleOf>,
): void {
  const { payerId, students } = family
  const studentId = payerId === null ? null : people.studentId(payerId, nameKey)
  // A student of the centre may stand in the file under the names of both scripts.
  const key = studentId ?? nameKey
  const student = students.get(key) ?? {
    family,
    nameKey,
    studentId,
    rows: [],
    offerIds: new Set(),
  }
  students.set(key, student)
  student.rows.push(row)
  row.student = student
}

/**
 * The people of the centre by what a file says of them. Of several the oldest is meant, but before
 * everybody else the payer of just that name and first phone: a list imported a second time then
 * finds the families that it brought.
 */
function peopleOf(ctx: Service, leftOut: WrittenPeople | null) {
  const families = Array.from(knownFamilies(ctx), ({ hit }) => hit).filter(
    ({ payer }) => !leftOut || !isAmong(payer.id, leftOut.firstPayerId, leftOut.families),
  )
  const payers = new Map<string, PayerRow>()
  const students = new Map<string, number>()
  // Who is written last stays.
  const newestFirst = families.toSorted((a, b) => b.payer.id - a.payer.id)
  for (const { payer, students: children } of newestFirst) {
    for (const phone of phonesOf(payer).map(phoneIdentity)) {
      for (const nameKey of nameKeysOf(payer)) payers.set(payerKey(nameKey, phone), payer)
    }
    for (const child of children.toReversed()) {
      if (leftOut && isAmong(child.id, leftOut.firstStudentId, leftOut.students)) continue
      for (const nameKey of nameKeysOf(child)) students.set(`${payer.id} ${nameKey}`, child.id)
    }
  }
  for (const { payer } of newestFirst) {
    const { name, phone1 } = payer
    if (phone1) payers.set(payerKey(searchKey(name), phoneIdentity(phone1)), payer)
  }
  return {
    payer: (nameKey: string, phone: string) => payers.get(payerKey(nameKey, phone)),
    studentId: (payerId: number, nameKey: string) => students.get(`${payerId} ${nameKey}`) ?? null,
  }
}

const isAmong = (id: number, first: number, count: number) => id >= first && id < first + count

const payerKey = (nameKey: string, phone: string) => `${phone} ${nameKey}`

/** One text for each number, however it is written: for a Moroccan one, the way it is dialled there. */
export function phoneIdentity(phone: string): string {
  const digits = digitsOf(phone)
  return phoneForms(digits).find((form) => /^0[1-9]/.test(form)) ?? digits
}
