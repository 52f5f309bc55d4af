/*
 * Gives the receipts tests a centre with an open cash box, and short ways to fill it with
 * families, dues and payments. centreWithCash comes first; newFamily then goes through newChild to
 * enrol, which creates the dues. Tests read those with openDues and hand their ids to pay. All of
 * it is done by the centre's own requests, so the same rules hold here as for the requests under
 * test.
 */
import type { DueView } from '../../shared/answers/dues.ts'
import type { Sent } from '../../shared/types/channels.ts'
import { arrive, centreWithStudent } from '../dues/testing.ts'
import { CANCEL_REASON, COURSE, MATHS, PHYSICS } from '../enrolment/testing.ts'
import type { TestCentre } from '../testing.ts'

const PRICES_C: Record<number, number> = { [MATHS]: 300_00, [PHYSICS]: 250_00, [COURSE]: 1000_00 }

/** The centre that teaches, with a bank, a kind of expense, and 500 DH found in its cash box. */
export async function centreWithCash(today = '2026-09-15'): Promise<TestCentre> {
  const centre = await centreWithStudent()
  await arrive(centre, today)
  // A null id asks for a new record. The tests count on these being the first of their kind, and
  // name them as bankId 1 and expenseKindId 1.
  const named = { id: null, labelAr: null, archived: false }
  await centre.write('catalogue.saveBank', { ...named, labelFr: 'Banque Atlas' })
  await centre.write('catalogue.saveExpenseKind', { ...named, labelFr: 'Fournitures' })
  await centre.write('cash.start', { openingC: 500_00 })
  return centre
}

/** A new family with one child, who starts this offer today. */
export async function newFamily(centre: TestCentre, offerId: number) {
  const names = { id: null, name: 'Bennani', nameAlt: 'بناني' }
  const { payer } = await centre.write('people.saveFamily', {
    ...names,
    phone1: null,
    phone2: null,
  })
  return { payerId: payer.id, ...(await newChild(centre, payer.id, offerId)) }
}

export async function newChild(centre: TestCentre, payerId: number, offerId: number) {
  const child = { id: null, payerId, name: 'Yasmine', nameAlt: null, phone: null }
  const { students } = await centre.write('people.saveStudent', child)
  // Takes the last student of the answer as the one just saved, which matters once a family has
  // two children.
  const studentId = students.at(-1)!.id
  return { studentId, enrolmentId: await enrol(centre, studentId, offerId) }
}

export async function enrol(
  centre: TestCentre,
  studentId: number,
  offerId: number,
): Promise<number> {
  // Starts on the centre's current day, so move the clock before enrolling. The offer's id also
  // serves as the group's id.
  const { students } = await centre.write('enrolment.create', {
    studentId,
    offerId,
    startDate: (await centre.call('cash.status', {})).today,
    groupIds: [offerId],
    amountC: PRICES_C[offerId]!,
    reasonId: null,
  })
  return students.find(({ id }) => id === studentId)!.enrolments[0]!.id
}

/** What a family owes, student by student: the months in their order, then the fees. */
export async function openDues(centre: TestCentre, payerId: number): Promise<DueView[]> {
  const { students } = await centre.call('dues.ofPayer', { payerId })
  return students
    .flatMap(({ enrolments, fees }) => [...enrolments.flatMap(({ dues }) => dues), ...fees])
    .filter(({ status }) => status === 'open')
}

export const openDueIds = async (centre: TestCentre, payerId: number) =>
  (await openDues(centre, payerId)).map(({ id }) => id)

/**
 * `others` is spread last and can replace the defaults, such as the null paper. With no method
 * given, the receipt is in cash.
 */
export const pay = (
  centre: TestCentre,
  payerId: number,
  dueIds: number[],
  others: Partial<Sent<'pay.create'>> = {},
) => centre.write('pay.create', { payerId, dueIds, paper: null, ...others })

export const cancel = (centre: TestCentre, receiptId: number, reasonId = CANCEL_REASON) =>
  centre.write('receipt.reverse', { receiptId, reasonId })

/** The admin counts exactly what the box should hold. */
export async function closeBox(centre: TestCentre) {
  // Leaves the centre acting as the admin. A test that goes on as the secretary has to say so
  // again.
  const { expectedC: countedC } = await centre.as('admin').call('cash.expected', {})
  return centre.write('cash.close', { countedC })
}
