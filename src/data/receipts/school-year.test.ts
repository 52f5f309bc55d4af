/*
 * Plays a school year of pseudo-random payments, cancellations, expenses, collections and counts,
 * then checks that separate views of the money agree. SchoolYear draws the requests and keeps its
 * own balance of the box, which the test sets against the program's expected amounts. Receipts,
 * monthly reports and family statements are then compared with one another. The draws share one
 * seeded generator, so adding, removing or moving a draw changes the rest of the year.
 */
import { expect, test } from 'vitest'

import type { DueView } from '../../shared/answers/dues.ts'
import type { ReceiptSummary } from '../../shared/answers/receipts.ts'
import { addDays } from '../../shared/dates.ts'
import type { PaymentMethod } from '../../shared/types/rules.ts'
import { arrive } from '../dues/testing.ts'
import { CANCEL_REASON, COURSE, MATHS, PHYSICS } from '../enrolment/testing.ts'
import type { TestCentre } from '../testing.ts'
import { cancel, newChild, newFamily, centreWithCash, openDues, pay } from './testing.ts'

const SEED = 1
const OPENING_C = 500_00
const MONTHS = ['2026-09', '2026-10', '2026-11', '2026-12'].concat([
  '2027-01',
  '2027-02',
  '2027-03',
  '2027-04',
  '2027-05',
  '2027-06',
])

test('after a school year of random requests the money adds up', async () => {
  const centre = await centreWithCash()
  await centre.write('settings.setPaymentMethods', { cheque: true, transfer: true })
  await centre.write('settings.setPayAhead', { months: 3 })
  const fee = { offerId: MATHS, validFrom: '2026-09-01', amountC: 150_00 }
  await centre.write('catalogue.setOfferFee', fee)
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  const year = new SchoolYear(centre, SEED)
  // Goes forward by 1 to 9 days, as any(9) gives 0 to 8. Dates written year first compare
  // correctly as strings.
  for (let day = '2026-09-15'; day < '2027-07-01'; day = addDays(day, 1 + year.any(9))) {
    await year.workOn(day)
  }

  expect(year.expectedC).toEqual(year.heldC)
  const receipts = await year.receipts()
  expect(numbersMissing(receipts)).toEqual([])
  expect(duesNotPaidOnce(centre)).toEqual([])

  // Cancelled receipts bring no money but keep their number. The months' net amounts must
  // therefore add up to the standing receipts alone, and their receipt counts to all of them.
  const standing = receipts.filter(({ status }) => status === 'valid')
  const standingC = sumOf(standing.map(({ totalC }) => totalC))
  const months = await Promise.all(MONTHS.map((month) => centre.call('reports.month', { month })))
  expect(sumOf(months.map(({ netC }) => netC))).toBe(standingC)
  expect(sumOf(months.map(({ receiptCount }) => receiptCount))).toBe(receipts.length)
  // What each month changed in the box: net cash, less expenses and collections, plus the
  // differences found at counts. Cheques and transfers stay out of it.
  const intoBoxC = months.map(
    ({ byMethod, expensesC, collectionsC, differencesC }) =>
      byMethod.cash.netC - expensesC - collectionsC + differencesC,
  )
  const { expectedC } = await centre.call('cash.expected', {})
  expect(OPENING_C + sumOf(intoBoxC)).toBe(expectedC)

  let paidC = 0
  for (const payerId of year.payers) {
    const { lines } = await centre.call('reports.familyStatement', { payerId })
    const owed = await openDues(centre, payerId)
    // A statement lists payments as negative amounts, so its sum is what the family still owes.
    // Subtracting the receipt lines below turns them into a positive total paid.
    expect(sumOf(lines.map(amountOf))).toBe(sumOf(owed.map(amountOf)))
    paidC -= sumOf(lines.filter(({ receipt }) => receipt).map(amountOf))
  }
  expect(paidC).toBe(standingC)
})

/** Keeps its own account of the box: by what was done, not by what the program wrote. */
class SchoolYear {
  readonly payers: number[] = []
  /** At each count: what the program expected, and what the box really held. */
  readonly expectedC: number[] = []
  readonly heldC: number[] = []
  readonly #centre: TestCentre
  readonly #expenses: number[] = []
  /**
   * Can fall below zero, as expenses and collections are drawn without regard to what is left.
   */
  #boxC = OPENING_C
  #random: number

  constructor(centre: TestCentre, seed: number) {
    this.#centre = centre
    this.#random = seed
  }

  /** A whole number below `count`, the same in every run of a seed. */
  any(count: number): number {
    // The state must never be 0, or each later draw would be 0 too. The product stays far below
    // 2^53, so the arithmetic is exact. From seed 1 the first state is 48 271, and any(3) then
    // gives 1.
    this.#random = (this.#random * 48_271) % 2_147_483_647
    return this.#random % count
  }

  /** Most days end with a count. The others are counted before the next one begins. */
  async workOn(day: string): Promise<void> {
    await arrive(this.#centre, day)
    const { mustCloseFirst } = await this.#centre.call('cash.status', {})
    // Comes before the day's requests, since an earlier day left open has to be counted first.
    if (mustCloseFirst) await this.#close()
    if (this.payers.length < 12) await this.#enrol()
    for (let i = this.any(8); i > 0; i -= 1) await this.#something()
    if (this.any(5) > 0) await this.#close()
  }

  async receipts(): Promise<ReceiptSummary[]> {
    const lists = this.payers.map((payerId) => this.#centre.call('receipt.ofPayer', { payerId }))
    return (await Promise.all(lists)).flat()
  }

  async #enrol(): Promise<void> {
    const { payerId } = await newFamily(this.#centre, this.#one([MATHS, PHYSICS, COURSE]))
    if (this.any(2) === 0) await newChild(this.#centre, payerId, MATHS)
    this.payers.push(payerId)
  }

  async #something(): Promise<void> {
    const chance = this.any(10)
    if (chance < 5) await this.#pay()
    else if (chance < 7) await this.#cancel()
    else if (chance === 7) await this.#spend()
    else if (chance === 8) await this.#takeBack()
    else await this.#collect()
  }

  /** The oldest part of what a family owes, sometimes with months to come. */
  async #pay(): Promise<void> {
    const payerId = this.#one(this.payers)
    const { students } = await this.#centre.call('dues.ofPayer', { payerId })
    const enrolments = students.flatMap((student) => student.enrolments)
    const owed = [...enrolments.map(({ dues }) => dues), ...students.map(({ fees }) => fees)]
    // Takes the first few open dues of each list, from none to all: with three open, any(4) gives
    // 0 to 3. Starting at the front leaves no older due behind, which would be refused as
    // due_order.
    const dueIds = owed.flatMap((dues) => {
      const open = dues.filter(({ status }) => status === 'open')
      return open.slice(0, this.any(open.length + 1)).map(({ id }) => id)
    })
    // A due in this same payment counts as paid, so months to come can go with the last one owed.
    // Any other unpaid due rules its enrolment out.
    const isPaid = ({ id, status }: DueView) => status === 'paid' || dueIds.includes(id)
    const ahead = enrolments
      .filter((enrolment) => enrolment.ahead.length > 0 && enrolment.dues.every(isPaid))
      .filter(() => this.any(3) === 0)
      .map(({ enrolmentId, ahead: months }) => ({
        enrolmentId,
        throughPeriod: this.#one(months).period,
      }))
    // The draws may have picked nothing, and an empty payment is refused.
    if (dueIds.length + ahead.length === 0) return

    // Cash stands twice, so that about half of the payments move the box.
    const method = this.#one<PaymentMethod>([
      { kind: 'cash' },
      { kind: 'cash' },
      { kind: 'cheque', bankId: 1, chequeNo: '7' },
      { kind: 'transfer', reference: '8' },
    ])
    const others = ahead.length > 0 ? { method, ahead } : { method }
    const { totalC } = await pay(this.#centre, payerId, dueIds, others)
    if (method.kind === 'cash') this.#boxC += totalC
  }

  async #cancel(): Promise<void> {
    const standing = (await this.receipts()).filter(({ status }) => status === 'valid')
    if (standing.length === 0) return
    // The cash leaves the box today, whether or not the receipt's own day has been counted.
    const { method, totalC } = await cancel(this.#centre, this.#one(standing).id)
    if (method.kind === 'cash') this.#boxC -= totalC
  }

  async #spend(): Promise<void> {
    const amountC = 1 + this.any(200_00)
    const { id } = await this.#centre.write('cash.expense', { expenseKindId: 1, amountC })
    // Used as a stack: #takeBack pops the latest expense, so none is cancelled twice.
    this.#expenses.push(id)
    this.#boxC -= amountC
  }

  async #takeBack(): Promise<void> {
    const movementId = this.#expenses.pop()
    if (movementId === undefined) return
    const expense = { movementId, reasonId: CANCEL_REASON }
    this.#boxC += (await this.#centre.write('cash.cancelExpense', expense)).amountC
  }

  async #collect(): Promise<void> {
    const amountC = 1 + this.any(1000_00)
    await this.#centre.write('cash.collect', { amountC })
    this.#boxC -= amountC
  }

  /** One count in four is wrong. */
  async #close(): Promise<void> {
    // Nobody can count less than nothing, so a balance of -5_00 is counted as 0. A wrong count
    // adds up to 99 hundredths, and may still draw 0.
    const countedC = Math.max(this.#boxC, 0) + (this.any(4) === 0 ? this.any(100) : 0)
    const { expectedC } = await this.#centre.write('cash.close', { countedC })
    this.expectedC.push(expectedC)
    // Recorded before the box takes on the counted amount. The other way round, the count's own
    // difference would hide in the comparison with expectedC.
    this.heldC.push(this.#boxC)
    this.#boxC = countedC
  }

  #one<Item>(of: readonly Item[]): Item {
    return of[this.any(of.length)]!
  }
}

/** Of each year, every number from the first to the last has its receipt. */
function numbersMissing(receipts: readonly ReceiptSummary[]): string[] {
  const given = new Set(receipts.map(({ number }) => number))
  // The first five characters are the year and its dash, as in '2026-'. If 1 and 3 were given, two
  // numbers are looked for, 1 and 2, and 2 is reported missing.
  const byYear = Map.groupBy(given, (number) => number.slice(0, 5))
  return [...byYear].flatMap(([year, numbers]) =>
    numbers
      .map((_, index) => year + String(index + 1).padStart(6, '0'))
      .filter((number) => !given.has(number)),
  )
}

/** The dues with a standing receipt that pays them twice, in part, or though they were waived. */
const duesNotPaidOnce = ({ service }: TestCentre) =>
  service.db.all(
    `SELECT due.id
     FROM due
     JOIN receipt_line ON receipt_line.due_id = due.id
     LEFT JOIN reversal ON reversal.receipt_id = receipt_line.receipt_id
     LEFT JOIN due_waiver ON due_waiver.due_id = due.id
     WHERE reversal.id IS NULL
     GROUP BY due.id
     HAVING count(*) > 1 OR due_waiver.id IS NOT NULL OR due.amount_c <> receipt_line.amount_c`,
  )

const amountOf = ({ amountC }: { amountC: number }) => amountC
const sumOf = (amounts: readonly number[]) => amounts.reduce((sumC, amountC) => sumC + amountC, 0)
