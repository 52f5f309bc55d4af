import { MATHS, newStudent, teachingCentre } from '../enrolment/testing.ts'
import type { TestCentre } from '../testing.ts'

/** A reason for a due to be corrected. */
export const CORRECTION = 3

/** Maths at its list price from the day on which the centre stands, for its first student. */
export const maths = {
  studentId: 1,
  offerId: MATHS,
  startDate: '2026-09-15',
  groupIds: [MATHS],
  amountC: 300_00,
  reasonId: null,
}

/** The centre that teaches, with one student. */
export async function centreWithStudent(): Promise<TestCentre> {
  const centre = await teachingCentre()
  const reason = { id: null, use: 'due', labelFr: 'Absence', labelAr: null } as const
  const nothing = { suggestC: null, suggestBp: null, archived: false }
  await centre.write('catalogue.saveReason', { ...reason, ...nothing })
  await newStudent(centre)
  return centre
}

/** Whoever comes back after more than a week without an entry confirms the date first. */
export async function arrive(centre: TestCentre, date: string): Promise<void> {
  centre.goTo(date)
  await centre.write('clock.confirm', { kind: 'gap' })
}

/** What a payer owes, in dirhams: "first day, last day, amount", then "school year, amount". */
export async function owed(centre: TestCentre, payerId = 1): Promise<string[]> {
  const { students } = await centre.call('dues.ofPayer', { payerId })
  return students
    .flatMap(({ enrolments, fees }) => [...enrolments.flatMap(({ dues }) => dues), ...fees])
    .filter(({ status }) => status === 'open')
    .map(({ startDate, endDate, fee, amountC }) =>
      [...(fee ? [fee.label] : [startDate, endDate ?? 'once']), amountC / 100].join(' '),
    )
}
