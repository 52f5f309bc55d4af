/*
 * Times common requests of the desk in centres of one and of ten years, and prints the longer
 * history beside the shorter. Both go through the same measurement, whose labels serve as keys to
 * pair the figures.
 */
import { TODAY } from './centre.ts'
import { millisecondsLater, print } from './figures.ts'
import { inCentre, type MeasuredCentre } from './measured-centre.ts'

const RUNS = 30

/** What the desk waits for all day, after ten years of records and, beside it, after one. */
export async function measureFamilies(): Promise<void> {
  const afterOne = await inCentre({ years: 1, students: 2000 }, 'secretary', measure)
  const afterTen = await inCentre({ years: 10, students: 2000 }, 'secretary', measure)
  for (const [what, taken] of afterTen) {
    print(`${what} after ten years`, 'ms', { taken, floor: afterOne.get(what)!, of: 'after one' })
  }
}

/**
 * Works on students whose newest enrolment is among the last 2,000 numbers, those with the most
 * enrolments first. Each run takes the next student, so there must be at least RUNS of them.
 */
async function measure(centre: MeasuredCentre): Promise<Map<string, number>> {
  const median = (run: (index: number) => Promise<unknown>) => millisecondsLater(run, RUNS)
  // Those who have been here longest, each with a subject that they never took.
  const present = centre.service.db.all<{ payerId: number; studentId: number; offerId: number }>(
    `SELECT payer_id AS payerId, student.id AS studentId,
       (SELECT min(id) FROM offer
        WHERE id NOT IN (SELECT offer_id FROM enrolment WHERE student_id = student.id)) AS offerId
     FROM enrolment
     JOIN student ON student.id = student_id
     GROUP BY student.id
     HAVING offerId IS NOT NULL
       AND max(enrolment.id) > (SELECT max(id) - 2000 FROM enrolment)
     ORDER BY count(*) DESC
     LIMIT ?`,
    [RUNS],
  )
  const payer = (n: number) => ({ payerId: present[n]!.payerId })
  const enrolment = (n: number) => {
    const { studentId, offerId } = present[n]!
    // The first group of the offer, by the order in which groups were grown: offer 3 gives 25. The
    // 12 must match the number of groups per subject.
    const groupIds = [1 + (offerId - 1) * 12]
    const price = { amountC: 300_00, reasonId: null }
    return { studentId, offerId, startDate: TODAY, groupIds, ...price, clientId: `bench-new-${n}` }
  }
  // The entries are awaited in order, and the one that writes comes last, so the readings before
  // it see the centre as it was grown.
  return new Map([
    ['a search by name', await median(() => centre.ask('people.search', { query: 'salma tazi' }))],
    ['a family’s page', await median((n) => centre.ask('people.getFamily', payer(n)))],
    ['a family’s dues', await median((n) => centre.ask('dues.ofPayer', payer(n)))],
    ['the unpaid list', await median(() => centre.ask('dues.unpaid', {}))],
    ['a new enrolment', await median((n) => centre.ask('enrolment.create', enrolment(n)))],
  ])
}
