/*
 * Generates histories of a teaching centre and lives through each twice: once with the facts about
 * pay typed in various months, once with all of them typed in the first. Payments, sessions,
 * cancellations and payout choices are the same in both, so the teachers' totals must agree. Each
 * run also gathers payout slips and cancelled receipts, and checks at the end that paid months
 * kept their rows and that cancelled receipts earn nothing in sum.
 */
import * as fc from 'fast-check'
import { expect, test } from 'vitest'

import type { TeacherStatement } from '../../shared/answers/teachers.ts'
import { addDays, monthOf } from '../../shared/dates.ts'
import { previousMonth } from '../../shared/periods.ts'
import { sumC } from '../../shared/sums.ts'
import { monthsFromTo } from './pay-months.ts'
import { teachingCentre } from './testing.ts'

const teacher = fc.integer({ min: 1, max: 3 })
/**
 * An index in the four months lived: 0 is January 2026, 3 is April.
 */
const inMonth = fc.nat({ max: 3 })

/** What is told about the teachers' pay: each fact from a day of its own, typed in some month. */
const facts = fc.uniqueArray(
  fc.record({
    typedIn: inMonth,
    validFrom: fc.nat({ max: 130 }).map((days) => addDays('2025-12-20', days)),
    teacherId: teacher,
    groupId: fc.constantFrom(1, 2, null),
    says: fc.constantFrom('teaches', 'percent', 'per_student', 'per_hour', 'none'),
    figure: fc.integer({ min: 1, max: 100_00 }),
  }),
  { selector: ({ validFrom }) => validFrom, minLength: 6, maxLength: 14 },
)

/** What happens at the desk in each of four months, whenever the facts are typed. */
const months = fc.array(
  fc.record({
    paying: fc.subarray([0, 1, 2], { minLength: 1 }),
    cancelled: fc.option(fc.nat()),
    paidOut: fc.option(teacher),
  }),
  { minLength: 4, maxLength: 4 },
)

test('whenever the facts are typed, the teachers end up with the same pay', async () => {
  await fc.assert(
    fc.asyncProperty(facts, inMonth, months, async (told, joinedIn, lived) => {
      const inTime = told.map((fact) => ({ ...fact, typedIn: 0 }))
      const earned = await earnedAfter(told, joinedIn, lived)
      expect(earned).toEqual(await earnedAfter(inTime, 0, lived))
    }),
    { seed: 7, numRuns: 6, endOnFailure: true },
  )
})

type Generated<Arbitrary> = Arbitrary extends fc.Arbitrary<infer Value> ? Value : never
type Fact = Generated<typeof facts>[number]

/** Lives through the months and gives what each teacher earned in all of them. */
async function earnedAfter(
  told: readonly Fact[],
  joinedIn: number,
  lived: Generated<typeof months>,
) {
  const { centre, write, goTo, enrol, pay } = await teachingCentre('2026-01-15')
  const payers = [
    await enrol(1, [1], '2026-01-05'),
    await enrol(3, [1], '2026-01-12'),
    await enrol(2, [2], '2026-01-20'),
  ]
  // Every teacher has a share of group 1 and a price for an hour of group 2, should they teach it.
  for (const teacherId of [1, 2, 3]) {
    // Starts before 2025-12-20, the earliest day of a generated fact, so no fact shares its day.
    // Teacher 2 gets 20% and 20_00 an hour.
    const term = { teacherId, validFrom: '2025-09-01', typedIn: 0, figure: 10_00 * teacherId }
    await write('teachers.setTerm', termOf({ ...term, groupId: 1, says: 'percent' }))
    await write('teachers.setTerm', termOf({ ...term, groupId: 2, says: 'per_hour' }))
  }
  const statement = (teacherId: number, month: string) =>
    centre.call('teacherPay.statement', { teacherId, month })
  const slips: TeacherStatement[] = []
  const payOut = async (teacherId: number, month: string) => {
    // A payout is refused unless expectedC equals what is due at that moment, so the amount is
    // read just before. A month already paid out would be refused too, and is skipped.
    const { paid, toPayC: expectedC } = await statement(teacherId, month)
    if (!paid) slips.push(await write('teacherPay.payout', { teacherId, month, expectedC }))
  }
  const standing: number[] = []
  const cancelled: number[] = []

  for (const [index, { paying, cancelled: chosen, paidOut }] of lived.entries()) {
    const today = `2026-0${index + 1}-15`
    await goTo(today)
    for (const fact of told.filter(({ typedIn }) => typedIn === index)) {
      if (fact.says === 'teaches') await write('catalogue.setGroupTeacher', assignmentOf(fact))
      else await write('teachers.setTerm', termOf(fact))
    }
    // The date stays 12 March whenever this is typed: with joinedIn at 3, it is entered in April,
    // a month late.
    if (index === joinedIn) {
      await write('enrolment.addGroup', { enrolmentId: 2, groupId: 2, fromDate: '2026-03-12' })
    }
    for (const payer of paying) standing.push((await pay(payers[payer]!)).id)
    for (const groupId of [1, 2]) {
      // 85 minutes, not a whole number of hours: at 20_00 an hour, 2000 × 85 / 60 is rounded down
      // to 2833.
      await write('sessions.record', { groupId, heldOn: today, startMin: 540, endMin: 625 })
    }
    if (chosen !== null && standing.length > 0) {
      // The remainder turns any number into a position: 7 with 3 receipts standing picks position
      // 1. The splice removes it, so no receipt is cancelled twice.
      const [receiptId] = standing.splice(chosen % standing.length, 1) as [number]
      await write('receipt.reverse', { receiptId, reasonId: 1 })
      cancelled.push(receiptId)
    }
    if (paidOut !== null) await payOut(paidOut, previousMonth(monthOf(today)))
    await write('cash.close', { countedC: 0 })
  }

  await goTo('2026-05-02')
  // Monthly amounts become ledger rows only at a payout, and earnedC counts ledger rows alone, so
  // everyone is paid up to April before the sums.
  for (const teacherId of [1, 2, 3]) await payOut(teacherId, '2026-04')
  const pays: TeacherStatement[] = []
  for (const month of monthsFromTo('2025-12', '2026-05')) {
    for (const teacherId of [1, 2, 3]) pays.push(await statement(teacherId, month))
  }
  for (const { teacherId, month, rows } of slips) {
    const now = await statement(teacherId, month)
    expect(now.rows.map(({ id }) => id)).toEqual(rows.map(({ id }) => id))
  }
  const rows = pays.flatMap((pay) => pay.rows)
  // A row and its reversal can lie in different months, hence the sum over all of them.
  for (const receiptId of cancelled) {
    expect(sumC(rows.filter(({ receipt }) => receipt?.id === receiptId))).toBe(0)
  }
  // Compared over all months together, since a late fact counts in the first month still open and
  // may move pay from one month to another.
  return [1, 2, 3].map((id) =>
    pays
      .filter(({ teacherId }) => teacherId === id)
      .reduce((sumC, { earnedC }) => sumC + earnedC, 0),
  )
}

const assignmentOf = ({ groupId, teacherId, validFrom }: Fact) => ({
  groupId: groupId ?? 1,
  teacherId,
  validFrom,
})

/** Without a group, a term is of the monthly amount or its end. */
function termOf({ teacherId, groupId, validFrom, says, figure }: Fact) {
  // The same figure serves as rate or amount: 50_00 is 50% or a price of 50_00.
  const term = { teacherId, groupId, validFrom, rateBp: null, amountC: null }
  if (says === 'none' || says === 'teaches') return { ...term, mode: 'none' as const }
  if (groupId === null) return { ...term, mode: 'monthly' as const, amountC: figure }
  return says === 'percent'
    ? { ...term, mode: says, rateBp: figure }
    : { ...term, mode: says, amountC: figure }
}
