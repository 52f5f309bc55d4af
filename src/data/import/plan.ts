import type { CalendarMonths } from '../../shared/answers/billing.ts'
import type { PayerRow, StudentRow } from '../../shared/answers/people.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { priceFromPeriod } from '../dues/first-month.ts'
import type { NewEnrolmentRow } from '../enrolment/new-enrolment.ts'
import { nextId } from '../planned-write.ts'
import type { ImportFamily, ImportStudent, RowReading } from './rows.ts'

/** The rows that a run writes, under the ids that they will have. */
export interface ImportPlan {
  /** With nobody new, the id that the next payer or student takes. */
  firstPayerId: number
  firstStudentId: number
  families: PayerRow[]
  students: StudentRow[]
  enrolments: NewEnrolmentRow[]
}

/** Plans the enrolments of these records, and the people whom they need and the centre lacks. */
export function planOf(
  db: NodeSqliteDb,
  rows: readonly CompleteRow[],
  priceReasonId: number | null,
  calendar: CalendarMonths | null,
): ImportPlan {
  const newStudents = new Set(
    rows.map(({ student }) => student).filter(({ studentId }) => studentId === null),
  )
  const newFamilies = new Set(
    Array.from(newStudents, ({ family }) => family).filter(({ payerId }) => payerId === null),
  )
  const firstPayerId = nextId(db, 'payer')
  const families = new Map(
    Array.from(newFamilies, (family, index) => [family, newPayer(firstPayerId + index, family)]),
  )
  const firstStudentId = nextId(db, 'student')
  const students = new Map(
    Array.from(newStudents, (student, index) => {
      const payer = families.get(student.family)
      return [student, newStudent(firstStudentId + index, student, payer)]
    }),
  )
  const firstEnrolmentId = nextId(db, 'enrolment')
  return {
    firstPayerId,
    firstStudentId,
    families: [...families.values()],
    students: [...students.values()],
    enrolments: rows.map(
      ({ student, offer, startDate, firstPeriod, groups, price }, index): NewEnrolmentRow => ({
        id: firstEnrolmentId + index,
        studentId: student.studentId ?? students.get(student)!.id,
        offerId: offer.id,
        startDate,
        firstPeriod,
        parts: offer.parts,
        origin: 'import',
        fromPeriod: priceFromPeriod(firstPeriod, offer.kind),
        ...price,
        reasonId: price.amountC < price.listC ? priceReasonId : null,
        groupIds: groups.map(({ id }) => id),
        calendar: offer.kind === 'course' ? null : calendar,
      }),
    ),
  }
}

/** A record without a problem, whose student isn't in that offer yet. */
export type CompleteRow = RowReading & {
  [Field in 'student' | 'offer' | 'startDate' | 'firstPeriod' | 'price']: NonNullable<
    RowReading[Field]
  >
}

function newPayer(id: number, { rows, students, nameKeys }: ImportFamily): PayerRow {
  const paysForThemself = [...students.values()].every(({ nameKey }) => nameKeys.has(nameKey))
  return {
    id,
    kind: paysForThemself ? 'self' : 'family',
    name: firstOf(rows, (row) => (paysForThemself ? row.studentName : row.payerName))!,
    nameAlt: firstOf(
      rows,
      (row) => (paysForThemself ? row.studentNameAlt : null) ?? row.payerNameAlt,
    ),
    phone1: firstOf(rows, ({ phone1 }) => phone1),
    phone2: firstOf(rows, ({ phone2 }) => phone2),
  }
}

/** An adult who pays for themself is one person, with the same name and phone on both sides. */
function newStudent(
  id: number,
  { family, rows }: ImportStudent,
  payer: PayerRow | undefined,
): StudentRow {
  const payerId = payer?.id ?? family.payerId!
  if (payer?.kind === 'self') {
    const { name, nameAlt, phone1: phone } = payer
    return { id, payerId, name, nameAlt, phone }
  }
  return {
    id,
    payerId,
    name: firstOf(rows, ({ studentName }) => studentName)!,
    nameAlt: firstOf(rows, ({ studentNameAlt }) => studentNameAlt),
    phone: firstOf(rows, ({ studentPhone }) => studentPhone),
  }
}

const firstOf = (
  rows: readonly RowReading[],
  pick: (row: RowReading) => string | null,
): string | null => rows.map(pick).find((value) => value !== null) ?? null
