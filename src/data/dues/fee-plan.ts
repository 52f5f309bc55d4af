import type { BillingOptions, OwedFee } from '../../shared/answers/billing.ts'
import { civilOf } from '../../shared/dates.ts'
import {
  FEE_PERIOD_BASE,
  feePeriod,
  periodOf,
  schoolYearLabel,
  schoolYearOf,
} from '../../shared/periods.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { feeOn } from '../lookup/in-force.ts'
import type { PlannedDue } from './due-plan.ts'
import { type EnrolmentTerms, isInForce, monthsModeOf, termsOf } from './terms.ts'

/** How the school years of registration fees run; null while none is owed. */
type FeeRule = BillingOptions['registrationFee']

/** An enrolment, stored or about to be, that may bring a registration fee in. */
interface FeeEnrolment {
  studentId: number
  offerId: number
  origin: 'typed' | 'import'
  terms: EnrolmentTerms
}

/**
 * The registration fees that these students owe, or all of them, and that have no row yet. A
 * student owes one for each school year: the largest that a month of that year brings in.
 */
export function planFees(
  db: NodeSqliteDb,
  studentIds: readonly number[] | null,
  rule: FeeRule,
): PlannedDue[] {
  if (!rule) return []
  const enrolments = enrolmentsOf(db, studentIds)
  const byId = new Map(enrolments.map((enrolment) => [enrolment.terms.id, enrolment]))
  const ids = [...byId.keys()]
  const fees = feesWritten(db, ids)
  const settled = settledYears(rule, enrolments, fees)
  const heads = new Map(fees.filter(({ isHead }) => isHead).map((fee) => [feeKey(fee), fee]))
  const owed = new Map<string, PlannedDue>()
  for (const { enrolmentId, period, startDate } of monthsStartingYears(db, ids, rule)) {
    const enrolment = byId.get(enrolmentId)!
    const schoolYear = schoolYearOf(startDate, rule.yearStartMonth)
    const key = yearKey(enrolment.studentId, schoolYear)
    if (settled.has(key)) continue
    const broughtC = feeBroughtBy(db, rule, enrolment, period, startDate)
    if (broughtC === null) continue

    const fee = { enrolmentId, period: feePeriod(schoolYear), startDate, endDate: null }
    // A fee that an end had waived comes back at the amount it had.
    const waived = heads.get(feeKey(fee))
    const amountC = waived?.amountC ?? broughtC
    const largest = owed.get(key)
    if (largest && largest.amountC >= amountC) continue
    owed.set(key, { ...fee, amountC, replacesId: waived?.id ?? null })
  }
  return [...owed.entries()].toSorted(([a], [b]) => (a < b ? -1 : 1)).map(([, fee]) => fee)
}

/** The registration fee that would be owed once a month is paid ahead. */
export function feeBroughtAhead(
  db: NodeSqliteDb,
  rule: FeeRule,
  enrolmentId: number,
  period: number,
  firstDay: string,
): OwedFee | null {
  if (!rule || !mayStartYear(rule, period, firstDay)) return null
  const { studentId } = db.get<{ studentId: number }>(
    'SELECT student_id AS studentId FROM enrolment WHERE id = ?',
    [enrolmentId],
  )!
  const enrolments = enrolmentsOf(db, [studentId])
  const enrolment = enrolments.find(({ terms }) => terms.id === enrolmentId)!
  return feeUnlessSettled(db, rule, enrolments, enrolment, period, firstDay)
}

/** The same for a month of an enrolment that isn't written yet. */
export function feeBroughtByNew(
  db: NodeSqliteDb,
  rule: FeeRule,
  enrolment: FeeEnrolment,
  period: number,
  firstDay: string,
): OwedFee | null {
  if (!rule) return null
  const enrolments = [...enrolmentsOf(db, [enrolment.studentId]), enrolment]
  return feeUnlessSettled(db, rule, enrolments, enrolment, period, firstDay)
}

function feeUnlessSettled(
  db: NodeSqliteDb,
  rule: NonNullable<FeeRule>,
  ofStudent: readonly FeeEnrolment[],
  enrolment: FeeEnrolment,
  period: number,
  firstDay: string,
): OwedFee | null {
  const amountC = feeBroughtBy(db, rule, enrolment, period, firstDay)
  if (amountC === null) return null
  const fees = feesWritten(
    db,
    ofStudent.map(({ terms }) => terms.id),
  )
  const schoolYear = schoolYearOf(firstDay, rule.yearStartMonth)
  const settled = settledYears(rule, ofStudent, fees)
  if (settled.has(yearKey(enrolment.studentId, schoolYear))) return null
  return { schoolYear, label: schoolYearLabel(schoolYear, rule.yearStartMonth), amountC }
}

/**
 * The fee that a month brings in: the offer's, when the month is the first of its school year in
 * this enrolment and that year wasn't paid outside the program. Null when it brings none.
 */
function feeBroughtBy(
  db: NodeSqliteDb,
  rule: NonNullable<FeeRule>,
  enrolment: FeeEnrolment,
  period: number,
  firstDay: string,
): number | null {
  const { terms, offerId } = enrolment
  const startsYear =
    mayStartYear(rule, period, firstDay) && !(period === 0 && paidOutside(enrolment))
  if (!startsYear || terms.cancelled || !isInForce(terms, firstDay)) return null
  if (schoolYearOf(firstDay, rule.yearStartMonth) < FIRST_SCHOOL_YEAR) return null
  return feeOn(db, offerId, firstDay) || null
}

const FIRST_SCHOOL_YEAR = 2000

/**
 * The months of an enrolment start in one calendar month after the other, so a school year begins
 * with the one that starts in its first calendar month, or with the enrolment itself.
 */
const mayStartYear = (rule: NonNullable<FeeRule>, period: number, firstDay: string) =>
  period === 0 || civilOf(firstDay).month === rule.yearStartMonth

const paidOutside = ({ origin, terms }: FeeEnrolment) =>
  origin === 'import' || terms.firstPeriod > 0

const feeKey = ({ enrolmentId, period }: Pick<PlannedDue, 'enrolmentId' | 'period'>) =>
  `${enrolmentId}:${period}`

const yearKey = (studentId: number, schoolYear: number) => `${studentId}:${schoolYear}`

/**
 * The school years for which a student owes no further fee: one is open, paid or was cancelled by
 * the admin, or the year was paid outside the program.
 */
function settledYears(
  rule: NonNullable<FeeRule>,
  enrolments: readonly FeeEnrolment[],
  fees: readonly WrittenFee[],
): Set<string> {
  const written = fees
    .filter(({ settles }) => settles)
    .map(({ studentId, period }) => yearKey(studentId, period - FEE_PERIOD_BASE))
  const outside = enrolments
    .filter((enrolment) => paidOutside(enrolment) && !enrolment.terms.cancelled)
    .map(({ studentId, terms }) => {
      const lastPaid = Math.max(terms.firstPeriod - 1, 0)
      const { start } = periodOf(terms.startDate, lastPaid, monthsModeOf(terms))
      return yearKey(studentId, schoolYearOf(start, rule.yearStartMonth))
    })
  return new Set([...written, ...outside])
}

interface WrittenFee {
  id: number
  studentId: number
  enrolmentId: number
  period: number
  amountC: number
  /** It is open or paid, or the admin cancelled it. */
  settles: 0 | 1
  /** No other row replaces it. */
  isHead: 0 | 1
}

/** Each fee is found by its first row, then by those that replace it: the months are passed over. */
const feesWritten = (db: NodeSqliteDb, enrolmentIds: readonly number[]) =>
  db.all<WrittenFee>(
    `WITH RECURSIVE fee (id) AS (
       SELECT due.id
       FROM json_each(?) AS wanted
       JOIN due ON enrolment_id = wanted.value
       WHERE replaces_id IS NULL AND period >= ${FEE_PERIOD_BASE}
       UNION ALL
       SELECT due.id
       FROM fee
       JOIN due ON due.replaces_id = fee.id
     )
     SELECT due.id, student_id AS studentId, enrolment_id AS enrolmentId, period,
       amount_c AS amountC,
       coalesce((SELECT cause FROM due_waiver WHERE due_id = due.id) = 'cancelled', TRUE) AS settles,
       NOT EXISTS (SELECT 1 FROM due AS newer WHERE newer.replaces_id = due.id) AS isHead
     FROM fee
     JOIN due ON due.id = fee.id
     JOIN enrolment ON enrolment.id = enrolment_id`,
    [JSON.stringify(enrolmentIds)],
  )

/** The months written that may bring a fee in, whatever became of them. */
const monthsStartingYears = (
  db: NodeSqliteDb,
  enrolmentIds: readonly number[],
  { yearStartMonth }: NonNullable<FeeRule>,
) =>
  db.all<{ enrolmentId: number; period: number; startDate: string }>(
    `SELECT enrolment_id AS enrolmentId, period, due.start_date AS startDate
     FROM json_each(:ids) AS wanted
     JOIN enrolment ON enrolment.id = wanted.value
     JOIN due ON enrolment_id = enrolment.id
     WHERE replaces_id IS NULL AND period < ${FEE_PERIOD_BASE}
       AND (period = 0 OR (substr(enrolment.start_date, 6, 2) + period - :yearStartMonth) % 12 = 0)
     ORDER BY enrolment_id, period`,
    { ids: JSON.stringify(enrolmentIds), yearStartMonth },
  )

function enrolmentsOf(db: NodeSqliteDb, studentIds: readonly number[] | null): FeeEnrolment[] {
  const enrolments = db.all<Omit<FeeEnrolment, 'terms'> & { id: number }>(
    `SELECT enrolment.id, student_id AS studentId, offer_id AS offerId, origin
     FROM json_each(coalesce(?, (SELECT json_group_array(id) FROM student))) AS wanted
     JOIN enrolment ON student_id = wanted.value`,
    [studentIds && JSON.stringify(studentIds)],
  )
  const terms = termsOf(
    db,
    enrolments.map(({ id }) => id),
  )
  const termsById = new Map(terms.map((each) => [each.id, each]))
  return enrolments.map(({ id, ...enrolment }) => ({ ...enrolment, terms: termsById.get(id)! }))
}
