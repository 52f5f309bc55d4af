import type { ProRataDays } from '../../shared/answers/enrolment.ts'
import { addDays, civilOf, DATE_MAX, daysInMonth } from '../../shared/dates.ts'
import { addMonths, FEE_PERIOD_BASE, periodOf, proRataC } from '../../shared/periods.ts'
import { DUE_AHEAD_DAYS } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { enrolmentEndSql } from '../lookup/in-force.ts'
import { DUE_IS_OPEN } from './due-state.ts'
import { type EnrolmentTerms, isInForce, monthsModeOf, termsOf } from './terms.ts'

/** A row that `due` is to gain. */
export interface PlannedDue {
  enrolmentId: number
  period: number
  startDate: string
  /** Null for a course or a registration fee. */
  endDate: string | null
  amountC: number
  /** The waived due that this one brings back. */
  replacesId: number | null
}

/** What has to be written for the dues of some enrolments to match their terms. */
export interface DuePlan {
  create: readonly PlannedDue[]
  reinstate: readonly PlannedDue[]
  waive: readonly { dueId: number; cause: 'ended' | 'enrolment_cancelled' }[]
}

type OwedPeriod = Pick<PlannedDue, 'period' | 'startDate' | 'endDate'>

/** The latest first day of a month that is due today. */
export const horizonOf = (today: string) => addDays(today, DUE_AHEAD_DAYS)

/**
 * The months of every enrolment that fell due and have no row yet. One whose row was paid, replaced
 * or waived is never written a second time.
 */
export const planMissing = (db: NodeSqliteDb, today: string): DuePlan => ({
  create: missingMonths(db, today, termsOf(db, unfinishedIds(db))),
  reinstate: [],
  waive: [],
})

/**
 * All that the dues of enrolments need after a change of these: the months now missing, the open
 * dues that are owed no more, and the months owed again that an end had waived. What the admin
 * cancelled stays cancelled. It reads the changed rows, so they have to be written first.
 */
export function planSettle(
  db: NodeSqliteDb,
  today: string,
  enrolmentIds: readonly number[],
): DuePlan {
  const terms = termsOf(db, enrolmentIds)
  const termsById = new Map(terms.map((each) => [each.id, each]))
  const waive: DuePlan['waive'][number][] = []
  const reinstate: PlannedDue[] = []
  for (const { id, isOpen, cause, ...due } of headsOf(db, enrolmentIds)) {
    const enrolment = termsById.get(due.enrolmentId)!
    const isOwed = !enrolment.cancelled && isInForce(enrolment, due.startDate)
    if (isOpen && !isOwed) {
      waive.push({ dueId: id, cause: enrolment.cancelled ? 'enrolment_cancelled' : 'ended' })
    }
    // A registration fee comes back by a rule of its own: another enrolment may owe it by now.
    if (cause === 'ended' && isOwed && due.period < FEE_PERIOD_BASE) {
      reinstate.push({ ...due, replacesId: id })
    }
  }
  return { create: missingMonths(db, today, terms), reinstate, waive }
}

/** The months of an enrolment that may be paid before they fall due, so many months ahead. */
export function monthsAhead(
  db: NodeSqliteDb,
  today: string,
  enrolmentId: number,
  months: number,
): PlannedDue[] {
  if (months === 0) return []
  const [terms] = termsOf(db, [enrolmentId])
  if (!terms || terms.kind === 'course') return []
  const next = (monthsWritten(db, [enrolmentId]).get(enrolmentId)?.highest ?? -1) + 1
  return priced(db, terms, periodsOwed(terms, addMonths(today, months), next))
}

export function applyPlan(
  db: NodeSqliteDb,
  seq: number,
  { waive, reinstate, create }: DuePlan,
): void {
  for (const { dueId, cause } of waive) {
    db.run('INSERT INTO due_waiver (event_seq, due_id, cause) VALUES (?, ?, ?)', [
      seq,
      dueId,
      cause,
    ])
  }
  for (const due of [...reinstate, ...create]) insertDue(db, seq, due)
}

export const insertDue = (db: NodeSqliteDb, seq: number, due: PlannedDue) =>
  db.run(
    `INSERT INTO due
       (event_seq, enrolment_id, period, start_date, end_date, amount_c, replaces_id)
     VALUES
       (:seq, :enrolmentId, :period, :startDate, :endDate, :amountC, :replacesId)`,
    { ...due, seq },
  ).lastInsertRowid

/**
 * The months owed whose first day comes no later than the horizon, the oldest first. A month that
 * has begun is owed whole. A course is owed once, as soon as somebody enrols in it.
 */
export function periodsOwed(
  terms: EnrolmentTerms,
  horizon: string,
  from = terms.firstPeriod,
): OwedPeriod[] {
  const { kind, startDate, firstPeriod, cancelled } = terms
  if (cancelled) return []
  if (kind === 'course') {
    const isOwed = from === 0 && firstPeriod === 0 && isInForce(terms, startDate)
    return isOwed ? [{ period: 0, startDate, endDate: null }] : []
  }
  const owed: OwedPeriod[] = []
  for (let period = Math.max(from, firstPeriod); ; period += 1) {
    const { start, end } = periodOf(startDate, period, monthsModeOf(terms))
    if (start > horizon || start > DATE_MAX || !isInForce(terms, start)) return owed
    owed.push({ period, startDate: start, endDate: end })
  }
}

export const amountOwed = (terms: EnrolmentTerms, period: number, agreedC: number) =>
  proRataDays(terms, period) ? proRataC(agreedC, terms.startDate) : agreedC

/** The days that a first calendar month is owed for, and of how many; null when it is owed whole. */
export function proRataDays(
  { calendar, firstPeriod, startDate }: EnrolmentTerms,
  period: number,
): ProRataDays | null {
  const { year, month, day } = civilOf(startDate)
  if (calendar !== 'prorata' || firstPeriod > 0 || period > 0 || day === 1) return null
  const total = daysInMonth(year, month)
  return { days: total - day + 1, total }
}

function missingMonths(
  db: NodeSqliteDb,
  today: string,
  terms: readonly EnrolmentTerms[],
): PlannedDue[] {
  const written = monthsWritten(
    db,
    terms.map(({ id }) => id),
  )
  const horizon = horizonOf(today)
  return terms.flatMap((enrolment) => {
    const { id, firstPeriod } = enrolment
    const { months, highest } = written.get(id) ?? { months: 0, highest: firstPeriod - 1 }
    const hasGap = months !== highest - firstPeriod + 1
    const owed = periodsOwed(enrolment, horizon, hasGap ? firstPeriod : highest + 1)
    return priced(db, enrolment, hasGap ? owed.filter(withoutRow(db, id)) : owed)
  })
}

/**
 * The enrolments that may still gain a month. Most of them ended years ago, and their last month
 * runs up to that end or past it.
 */
const unfinishedIds = (db: NodeSqliteDb) =>
  db
    .all<{ id: number }>(
      `SELECT id
       FROM enrolment
       WHERE coalesce(
         ${enrolmentEndSql('enrolment.id')} > (
           SELECT end_date FROM due
           WHERE enrolment_id = enrolment.id
           ORDER BY start_date DESC
           LIMIT 1),
         TRUE)`,
    )
    .map(({ id }) => id)

const withoutRow =
  (db: NodeSqliteDb, enrolmentId: number) =>
  ({ period }: OwedPeriod) =>
    !db.get('SELECT 1 FROM due WHERE enrolment_id = ? AND period = ?', [enrolmentId, period])

/** Without an agreed price nothing can be billed, from that month on. */
function priced(db: NodeSqliteDb, terms: EnrolmentTerms, owed: readonly OwedPeriod[]) {
  const dues: PlannedDue[] = []
  for (const month of owed) {
    const agreed = db.get<{ amountC: number }>(
      `SELECT amount_c AS amountC
       FROM enrolment_price
       WHERE enrolment_id = ? AND from_period <= ?
       ORDER BY from_period DESC, id DESC
       LIMIT 1`,
      [terms.id, month.period],
    )
    if (!agreed) break
    const amountC = amountOwed(terms, month.period, agreed.amountC)
    dues.push({ enrolmentId: terms.id, ...month, amountC, replacesId: null })
  }
  return dues
}

/** How many months of each enrolment ever had a row, and the last of them. */
const monthsWritten = (db: NodeSqliteDb, enrolmentIds: readonly number[]) =>
  new Map(
    db
      .all<{ enrolmentId: number; months: number; highest: number }>(
        `SELECT enrolment_id AS enrolmentId, count(*) AS months, max(period) AS highest
         FROM json_each(?) AS wanted
         JOIN due ON enrolment_id = wanted.value
         WHERE replaces_id IS NULL AND period < ${FEE_PERIOD_BASE}
         GROUP BY enrolment_id`,
        [JSON.stringify(enrolmentIds)],
      )
      .map((written) => [written.enrolmentId, written]),
  )

/** The due that counts for each period: the one that no other replaces. */
const headsOf = (db: NodeSqliteDb, enrolmentIds: readonly number[]) =>
  db.all<Omit<PlannedDue, 'replacesId'> & { id: number; isOpen: 0 | 1; cause: string | null }>(
    `SELECT due.id, enrolment_id AS enrolmentId, period, start_date AS startDate,
       end_date AS endDate, amount_c AS amountC, ${DUE_IS_OPEN} AS isOpen,
       (SELECT cause FROM due_waiver WHERE due_id = due.id) AS cause
     FROM json_each(?) AS wanted
     JOIN due ON enrolment_id = wanted.value
     WHERE NOT EXISTS (SELECT 1 FROM due AS newer WHERE newer.replaces_id = due.id)
     ORDER BY enrolment_id, period`,
    [JSON.stringify(enrolmentIds)],
  )
