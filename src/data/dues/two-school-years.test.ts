/*
 * Drives a centre through random but repeatable days of enrolling, paying, ending and changing
 * settings, and holds the stored dues against rules worked out a second time here. SchoolYears
 * does the writing and lets refusals pass, so the checks meet whatever state is left. After each
 * day a fresh plan must find nothing to add, and on the 28th the months and sums of every payer
 * are compared as well. All choices come from one seeded number, so a failing day fails again on
 * the next run.
 */
import { expect, test } from 'vitest'

import type { EnrolmentView } from '../../shared/answers/enrolment.ts'
import { addDays } from '../../shared/dates.ts'
import { FEE_PERIOD_BASE, periodOf } from '../../shared/periods.ts'
import type { ChannelTo, Sent } from '../../shared/types/channels.ts'
import {
  BIOLOGY,
  CANCEL_REASON,
  COURSE,
  MATHS,
  newStudent,
  OTHER_MATHS_GROUP,
  PACK,
  PHYSICS,
  PRICE_REASON,
  TWO_OF_THREE,
} from '../enrolment/testing.ts'
import { codeOf, newId, type TestCentre } from '../testing.ts'
import { billingOf } from './billing-options.ts'
import { horizonOf, planMissing } from './due-plan.ts'
import { DUE_IS_OPEN } from './due-state.ts'
import { planFees } from './fee-plan.ts'
import { centreWithStudent, CORRECTION } from './testing.ts'

test('after two school years of random changes the dues are the expected ones', async () => {
  const centre = await centreWithStudent()
  await centre.write('cash.start', { openingC: 0 })
  const years = new SchoolYears(centre, 1)
  // ISO dates sort as text, so this runs from 15 September 2026 through 30 June 2028.
  for (let day = '2026-09-15'; day < '2028-07-01'; day = addDays(day, 1)) {
    centre.goTo(day)
    await years.workOn(day)
    nothingIsMissing(centre, day)
    // Every month has a 28th, February included, so these checks run 22 times.
    if (day.endsWith('-28')) {
      await everyMonthIsOwedOnce(centre, day)
      await everySumAgrees(centre, day)
    }
  }
  expect(centre.service.verifyChainNow().ok).toBe(true)
})

/** Every write settles the dues that it changes, so a run over everybody has nothing to add. */
function nothingIsMissing({ service }: TestCentre, today: string): void {
  // Read anew each day, because the random changes switch the fee on and off.
  const { registrationFee } = billingOf(service)
  expect(planMissing(service.db, today).create).toEqual([])
  expect(planFees(service.db, null, registrationFee)).toEqual([])
}

/** Judged by what the family's page shows of each enrolment, month by month. */
async function everyMonthIsOwedOnce(centre: TestCentre, today: string): Promise<void> {
  const { groups } = await centre.call('catalogue.get', {})
  const groupEnds = new Map(groups.map(({ id, lastDate }) => [id, lastDate]))
  for (const payerId of payersOf(centre)) {
    const { students } = await centre.call('people.getFamily', { payerId })
    for (const enrolment of students[0]!.enrolments) {
      const isOwed = (start: string) => runsOn(enrolment, start, groupEnds)
      const months = monthsOf(centre, enrolment.id)
      // A month that the admin cancelled still stands here, as monthsOf does not call it waived. A
      // month waived for another cause may be written again for the same day, so it is left out
      // before duplicates are counted.
      const standing = months.filter(({ waived }) => !waived).map(({ startDate }) => startDate)
      expect(new Set(standing).size).toBe(standing.length)
      // Only open months must be in force; a paid one may stay after the enrolment has ended.
      expect(months.filter(({ isOpen, startDate }) => isOpen && !isOwed(startDate))).toEqual([])
      // Everything that has started by the horizon must stand. More may stand than that, such as
      // months paid ahead, so the lists are not compared for equality.
      const fallen = startsUntil(enrolment, horizonOf(today)).filter(isOwed)
      expect(standing).toEqual(expect.arrayContaining(fallen))
    }
  }
}

/** An enrolment goes on while one of its groups does; a pack without groups until its own end. */
function runsOn(
  { status, lastDate, groups }: EnrolmentView,
  day: string,
  groupEnds: ReadonlyMap<number, string | null>,
): boolean {
  // The last day itself still counts, and no end means that it goes on.
  const goesOn = (end: string | null | undefined) => !end || day <= end
  // A group that ended before the enrolment joined it was never attended: from 10 October with an
  // end on 9 October it drops out. The lastDate here is the group's and hides the enrolment's.
  const attended = groups.filter(({ groupId, fromDate, lastDate }) =>
    [lastDate, groupEnds.get(groupId)].every((end) => !end || end >= fromDate),
  )
  // This asks about one day, where lastDayInForce works out a last day. With groups listed but
  // none attended, nothing is owed.
  return (
    status !== 'cancelled' &&
    goesOn(lastDate) &&
    (groups.length === 0 ||
      attended.some((group) => goesOn(group.lastDate) && goesOn(groupEnds.get(group.groupId))))
  )
}

function startsUntil({ offerId, startDate, months }: EnrolmentView, horizon: string): string[] {
  // A course has one due, expected even when it starts beyond the horizon.
  if (offerId === COURSE) return [startDate]
  const starts: string[] = []
  // Counting from period 0 holds because #enrol never sends a paidUntil.
  for (let n = 0; periodOf(startDate, n, months).start <= horizon; n += 1) {
    starts.push(periodOf(startDate, n, months).start)
  }
  return starts
}

/** The months of an enrolment. Those that the admin cancelled count as settled, not as missing. */
const monthsOf = ({ service }: TestCentre, enrolmentId: number) =>
  service.db.all<{ startDate: string; isOpen: 0 | 1; waived: 0 | 1 }>(
    `SELECT start_date AS startDate, ${DUE_IS_OPEN} AS isOpen,
       EXISTS (SELECT 1 FROM due_waiver WHERE due_id = due.id AND cause <> 'cancelled') AS waived
     FROM due
     WHERE enrolment_id = ? AND period < ${FEE_PERIOD_BASE}`,
    [enrolmentId],
  )

/** The family's dues, its statement and the unpaid list tell the same sums. */
async function everySumAgrees(centre: TestCentre, today: string): Promise<void> {
  const { late, dueSoon } = await centre.call('dues.unpaid', {})
  for (const payerId of payersOf(centre)) {
    const dues = await centre.call('dues.ofPayer', { payerId })
    const open = dues.students
      .flatMap(({ enrolments, fees }) => [...enrolments.flatMap((each) => each.dues), ...fees])
      .filter(({ status }) => status === 'open')
    const { lines } = await centre.call('reports.familyStatement', { payerId })
    expect(sumOf(lines)).toBe(sumOf(open))
    // A payer missing from a list owes nothing there, so it counts as 0.
    const listed = [late, dueSoon].map(
      (list) => list.find(({ payer }) => payer.id === payerId)?.totalC ?? 0,
    )
    // Open dues can also lie beyond the horizon, such as a course that starts later. They belong
    // to the statement but to neither unpaid list.
    const soon = open.filter(({ late, startDate }) => !late && startDate <= horizonOf(today))
    expect(listed).toEqual([dues.lateC, sumOf(soon)])
  }
}

const payersOf = ({ service }: TestCentre) =>
  service.db.all<{ id: number }>('SELECT id FROM payer ORDER BY id').map(({ id }) => id)

const sumOf = (rows: readonly { amountC: number }[]) =>
  rows.reduce((sumC, { amountC }) => sumC + amountC, 0)

const GROUPS = [MATHS, PHYSICS, BIOLOGY, COURSE, OTHER_MATHS_GROUP]
/**
 * For each offer, the sets of groups that an enrolment may choose from. An empty set is a pack
 * without groups, the case that runsOn treats apart.
 */
const GROUPS_OF: Record<number, number[][]> = {
  [MATHS]: [[MATHS], [OTHER_MATHS_GROUP]],
  [PHYSICS]: [[PHYSICS]],
  [COURSE]: [[COURSE]],
  [PACK]: [[], [MATHS], [MATHS, PHYSICS, BIOLOGY]],
  [TWO_OF_THREE]: [[], [OTHER_MATHS_GROUP, BIOLOGY]],
}

/** People who come, go, pay and change their minds; what the rules refuse is left as it is. */
class SchoolYears {
  readonly #centre: TestCentre
  /**
   * The last number drawn. It must not start at 0, since every later draw would be 0 too.
   */
  #random: number
  #day = ''

  constructor(centre: TestCentre, seed: number) {
    this.#centre = centre
    this.#random = seed
  }

  async workOn(day: string): Promise<void> {
    this.#day = day
    await this.#centre.write('clock.confirm', { kind: 'gap' })
    // Seed 1 first draws 48271, and 48271 % 4 is 3, so the first day makes three changes. A day
    // that draws 0 has only the confirmation.
    for (let i = this.#any(4); i > 0; i -= 1) await this.#something()
  }

  async #something(): Promise<void> {
    // All these values are drawn before an action is chosen, used or not. Adding, removing or
    // moving a draw changes everything that follows for the same seed.
    const enrolmentId = 1 + this.#any(this.#count('enrolment'))
    const enrolmentGroupId = 1 + this.#any(this.#count('enrolment_group'))
    const groupId = this.#one(GROUPS)
    const dueId = 1 + this.#any(this.#count('due'))
    // One time in four there is no end, which also lifts an end set earlier.
    const lastDate = this.#any(4) === 0 ? null : this.#dayAround(60)
    const fromDate = this.#dayAround(20)
    const amountC = this.#any(4) * 100_00
    const corrected = { dueId, reasonId: CORRECTION }
    const price = { amountC, reasonId: PRICE_REASON }
    // Each entry is equally likely, so listing enrolling and paying twice doubles their share.
    // Draws inside an entry happen only when it is the one chosen.
    const actions = [
      () => this.#enrol(),
      () => this.#enrol(),
      () => this.#pay(),
      () => this.#pay(),
      () => this.#try('enrolment.end', { enrolmentId, lastDate }),
      () => this.#try('enrolment.endGroup', { enrolmentGroupId, lastDate }),
      () => this.#try('enrolment.addGroup', { enrolmentId, groupId, fromDate }),
      () => this.#try('enrolment.changeGroup', { enrolmentGroupId, groupId, fromDate }),
      () => this.#try('enrolment.cancel', { enrolmentId, reasonId: null }),
      () =>
        this.#try('enrolment.changePrice', { enrolmentId, fromPeriod: this.#any(20), ...price }),
      () => this.#try('dues.replace', { ...corrected, amountC }),
      () => this.#try('dues.cancel', corrected),
      () =>
        this.#try('receipt.reverse', {
          receiptId: 1 + this.#any(this.#count('receipt')),
          reasonId: CANCEL_REASON,
        }),
      () => this.#changeTheCentre(groupId, lastDate, amountC),
    ]
    await this.#one(actions)()
  }

  /** What concerns many families at once happens less often. */
  async #changeTheCentre(groupId: number, lastDate: string | null, amountC: number): Promise<void> {
    // The second entry lifts a group's end, so that groups do not all stay closed. The fee month
    // is 9 or nothing, as another month is refused once fees exist.
    const actions = [
      () => this.#try('catalogue.setGroupEnd', { groupId, lastDate }),
      () => this.#try('catalogue.setGroupEnd', { groupId, lastDate: null }),
      () =>
        this.#try('catalogue.setOfferFee', {
          offerId: 1 + this.#any(TWO_OF_THREE),
          validFrom: this.#dayAround(200),
          amountC,
        }),
      () =>
        this.#try('settings.setRegistrationFee', { yearStartMonth: this.#one([9, 9, 9, null]) }),
      () =>
        this.#try('settings.setCalendarMonths', {
          firstMonth: this.#one(['full', 'prorata', null] as const),
        }),
      () => this.#try('settings.setPayAhead', { months: this.#any(4) }),
    ]
    await this.#one(actions)()
  }

  async #enrol(): Promise<void> {
    const studentId =
      this.#any(2) === 0 ? await newStudent(this.#centre) : 1 + this.#any(this.#count('student'))
    // Object keys are strings, while the channel takes the offer id as a number.
    const offerId = Number(this.#one(Object.keys(GROUPS_OF)))
    await this.#try('enrolment.create', {
      studentId,
      offerId,
      startDate: this.#dayAround(30),
      groupIds: this.#one(GROUPS_OF[offerId]!),
      amountC: this.#any(3) * 50_00,
      reasonId: PRICE_REASON,
    })
  }

  /** All that a family owes, and sometimes the months to come. */
  async #pay(): Promise<void> {
    const payerId = 1 + this.#any(this.#count('payer'))
    const { students } = await this.#centre.call('dues.ofPayer', { payerId })
    const enrolments = students.flatMap((student) => student.enrolments)
    // This list also holds the last paid month, so only open dues are kept.
    const dueIds = enrolments
      .flatMap(({ dues }) => dues)
      .filter(({ status }) => status === 'open')
      .map(({ id }) => id)
    // The coin is tossed only for enrolments that have months ahead. The last period stands for
    // all the months up to it.
    const ahead = enrolments
      .filter((enrolment) => enrolment.ahead.length > 0 && this.#any(2) === 0)
      .map(({ enrolmentId, ahead }) => ({ enrolmentId, throughPeriod: ahead.at(-1)!.period }))
    // Without months ahead the key is left out altogether, not sent empty.
    const months = ahead.length > 0 ? { ahead } : {}
    await this.#try('pay.create', { payerId, dueIds: dueIds.slice(0, 30), paper: null, ...months })
    this.#endCashDay()
  }

  /** Straight into the table: a real count makes a backup each time. */
  #endCashDay(): void {
    const { service } = this.#centre
    // Closes each cash period that has no closing yet, with sums of 0, under the event's own
    // number. When all are closed, no row is added.
    service.write(
      { kind: 'cash.closed', clientId: newId(), request: {} },
      (seq) =>
        service.db.run(
          `INSERT INTO cash_close
             (event_seq, cash_period_id, expected_c, counted_c, difference_c)
           SELECT ?, id, 0, 0, 0
           FROM cash_period
           WHERE id NOT IN (SELECT cash_period_id FROM cash_close)`,
          [seq],
        ),
      () => undefined,
    )
  }

  async #try<Name extends ChannelTo<'data'>>(
    name: Name,
    input: Omit<Sent<Name>, 'clientId'>,
  ): Promise<void> {
    // A refusal by a rule is an expected outcome and passes silently; only an internal failure
    // stops the run.
    const code = await codeOf(this.#centre.write(name, input))
    if (code === 'internal') throw new Error(`${name} failed`)
  }

  #dayAround(days: number): string {
    // For 60 days the draw is 0 to 119, so the result lies from 60 days before to 59 days after.
    return addDays(this.#day, this.#any(2 * days) - days)
  }

  #count(table: string): number {
    // An empty table counts as 1, because a remainder by 0 gives NaN. The id 1 then names no row.
    const { rows } = this.#centre.service.db.get<{ rows: number }>(
      `SELECT max(count(*), 1) AS rows FROM ${table}`,
    )!
    return rows
  }

  /** A whole number below `count`, the same in every run of the seed. */
  #any(count: number): number {
    // The product stays below 2 ** 53, so the arithmetic is exact and repeats on every machine.
    this.#random = (this.#random * 48_271) % 2_147_483_647
    return this.#random % count
  }

  #one<Item>(of: readonly Item[]): Item {
    // The list must not be empty, or the index would be NaN and the item undefined.
    return of[this.#any(of.length)]!
  }
}
