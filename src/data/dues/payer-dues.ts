/*
 * Builds the answer that a payment starts from: what each student of a payer owes, what was paid
 * last and which months can be paid ahead. Dues and enrolments come from two separate queries and
 * are joined in memory by enrolment, then by student. Months stay under their enrolment, while
 * registration fees are gathered per student. Nothing is written, and one reading of today serves
 * lateness and the months ahead alike.
 */
import type { AheadMonth, DueView, EnrolmentDues, PayerDues } from '../../shared/answers/dues.ts'
import { isLateOn, lateFrom } from '../../shared/late.ts'
import { sumC } from '../../shared/sums.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { feeYearsOf } from '../lookup/fee-years.ts'
import { requirePayer } from '../lookup/people.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { billingOf } from './billing-options.ts'
import { monthsAhead } from './due-plan.ts'
import { DUE_IS_WAIVED, PAYING_RECEIPT } from './due-state.ts'
import { feeBroughtAhead } from './fee-plan.ts'
import { graceDaysOf } from './grace-days.ts'
import { monthsModeSql } from './terms.ts'

/** What a payer owes today, student by student, and what may be paid ahead. */
export function payerDuesOf(ctx: Service, payerId: number): PayerDues {
  const payer = requirePayer(ctx.db, payerId)
  const today = todayOf(ctx)
  const dues = duesOf(ctx, payerId, today)
  const ofEnrolment = Map.groupBy(dues, ({ enrolmentId }) => enrolmentId)
  const ofStudent = Map.groupBy(enrolmentsOf(ctx.db, payerId), ({ studentId }) => studentId)
  const students = [...ofStudent.values()].map((enrolments) => {
    // A group made by Map.groupBy holds at least one row, and the rows of one student repeat the
    // same name.
    const { studentId, name, nameAlt } = enrolments[0]!
    // A fee is stored on one enrolment but shown for the student, so the dues of all the student's
    // enrolments are searched, even of those that the filter below drops.
    const written = enrolments.flatMap(({ enrolmentId }) => ofEnrolment.get(enrolmentId) ?? [])
    return {
      studentId,
      name,
      nameAlt,
      enrolments: enrolments
        .map(({ enrolmentId, offerId, offerNameFr, offerNameAr, months }) => ({
          enrolmentId,
          offerId,
          offerNameFr,
          offerNameAr,
          months,
          dues: monthsToShow(ofEnrolment.get(enrolmentId) ?? []),
          ahead: aheadOf(ctx, enrolmentId, today),
        }))
        .filter(({ dues, ahead }) => dues.length + ahead.length > 0),
      fees: written.filter(({ fee }) => fee !== null).toSorted((a, b) => a.period - b.period),
    }
  })
  // The late sum is taken from all dues, not from the trimmed lists. Both agree, because an open
  // month or fee is never trimmed away.
  return {
    payer,
    students: students.filter(({ enrolments, fees }) => enrolments.length + fees.length > 0),
    lateC: sumC(dues.filter(({ late }) => late)),
    today,
  }
}

/** Every open month, and the last one paid: whoever takes a payment sees where it goes on from. */
function monthsToShow(dues: readonly DueView[]): DueView[] {
  const months = dues.filter(({ fee }) => fee === null)
  // This relies on duesOf sorting by period within an enrolment. With periods 0 and 1 paid, 2 open
  // and 3 paid ahead, the last paid is 3, and the list shows 2 and 3.
  const lastPaid = months.findLast(({ status }) => status === 'paid')
  return months.filter((month) => month.status === 'open' || month === lastPaid)
}

function duesOf(ctx: Service, payerId: number, today: string): DueView[] {
  // The grace days and the fee years are read once here, not again for each due.
  const graceDays = graceDaysOf(ctx)
  const feeYear = feeYearsOf(ctx.db)
  // Waived dues are left out by the query, so a due without a paying receipt can only be open.
  // Only an open due can be late, though lateFrom is given for paid ones too.
  return ctx.db
    .all<Omit<DueView, 'fee' | 'status' | 'late' | 'lateFrom'>>(
      `SELECT due.id, due.enrolment_id AS enrolmentId, due.period, due.start_date AS startDate,
         due.end_date AS endDate, due.amount_c AS amountC, due.replaces_id AS replacesId,
         ${PAYING_RECEIPT} AS receiptId
       FROM student
       JOIN enrolment ON enrolment.student_id = student.id
       JOIN due ON due.enrolment_id = enrolment.id
       WHERE student.payer_id = ? AND NOT ${DUE_IS_WAIVED}
       ORDER BY due.enrolment_id, due.period, due.id`,
      [payerId],
    )
    .map((due) => ({
      ...due,
      fee: feeYear(due.period),
      status: due.receiptId === null ? 'open' : 'paid',
      late: due.receiptId === null && isLateOn(due.startDate, graceDays, today),
      lateFrom: lateFrom(due.startDate, graceDays),
    }))
}

interface PayerEnrolment extends Omit<EnrolmentDues, 'dues' | 'ahead'> {
  studentId: number
  name: string
  nameAlt: string | null
}

/**
 * Cancelled and ended enrolments come along too; payerDuesOf drops those with nothing to show. The
 * sort by student also fixes the order of the students in the answer.
 */
const enrolmentsOf = (db: NodeSqliteDb, payerId: number) =>
  db.all<PayerEnrolment>(
    `SELECT student.id AS studentId, student.name, student.name_alt AS nameAlt,
       enrolment.id AS enrolmentId, enrolment.offer_id AS offerId,
       offer.name_fr AS offerNameFr, offer.name_ar AS offerNameAr,
       ${monthsModeSql('enrolment.id')} AS months
     FROM student
     JOIN enrolment ON enrolment.student_id = student.id
     JOIN offer ON offer.id = enrolment.offer_id
     WHERE student.payer_id = ?
     ORDER BY student.id, enrolment.id`,
    [payerId],
  )

function aheadOf(ctx: Service, enrolmentId: number, today: string): AheadMonth[] {
  const { payAheadMonths, registrationFee } = billingOf(ctx)
  // Only months are offered ahead, and a month has a last day, hence the assertion on endDate
  // below.
  return monthsAhead(ctx.db, today, enrolmentId, payAheadMonths).map(
    ({ period, startDate, endDate, amountC }) => ({
      period,
      startDate,
      endDate: endDate!,
      amountC,
      bringsFee: feeBroughtAhead(ctx.db, registrationFee, enrolmentId, period, startDate),
    }),
  )
}
