/*
 * Looks up whom and what an item is about, for many rows at once. Enrolments are read with their
 * student, payer and offer, and dues build on that by adding their days, amount and fee year. Both
 * give maps by id, from which callers pick the entry for each of their rows.
 */
import type { AttentionFields, DueFacts, StudentFacts } from '../../shared/answers/attention.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { feeYearsOf } from '../lookup/fee-years.ts'

/** What an item tells of the enrolment that it concerns: some of its fields, and facts. */
export interface Concerned {
  fields: Pick<AttentionFields, 'payer' | 'enrolmentId'>
  student: StudentFacts
}

/**
 * The ids travel as one JSON array, so a single parameter serves any number of rows. An id that is
 * null or unknown joins nothing and is absent from the map, and a repeated id ends up as one
 * entry.
 */
export const enrolmentsConcerned = (
  db: NodeSqliteDb,
  rows: readonly { enrolmentId: number | null }[],
): ReadonlyMap<number, Concerned> =>
  new Map(
    db
      .all<StudentFacts & { enrolmentId: number; payerId: number; payerName: string }>(
        `SELECT enrolment.id AS enrolmentId, payer.id AS payerId, payer.name AS payerName,
           student.id AS studentId, student.name AS studentName,
           offer.id AS offerId, offer.name_fr AS offerNameFr, offer.name_ar AS offerNameAr
         FROM json_each(?) AS wanted
         JOIN enrolment ON enrolment.id = wanted.value
         JOIN student ON student.id = enrolment.student_id
         JOIN payer ON payer.id = student.payer_id
         JOIN offer ON offer.id = enrolment.offer_id`,
        [JSON.stringify(rows.map(({ enrolmentId }) => enrolmentId))],
      )
      .map(({ enrolmentId, payerId, payerName, ...student }) => [
        enrolmentId,
        { fields: { payer: { id: payerId, name: payerName }, enrolmentId }, student },
      ]),
  )

/** The same of a due, with its days and what was owed for them. */
export function duesConcerned(
  db: NodeSqliteDb,
  rows: readonly { dueId: number }[],
): ReadonlyMap<number, Concerned & { amountC: number; due: DueFacts }> {
  const dues = db.all<{
    dueId: number
    enrolmentId: number
    period: number
    startDate: string
    endDate: string | null
    amountC: number
  }>(
    `SELECT due.id AS dueId, enrolment_id AS enrolmentId, period, start_date AS startDate,
       end_date AS endDate, amount_c AS amountC
     FROM json_each(?) AS wanted
     JOIN due ON due.id = wanted.value`,
    [JSON.stringify(rows.map(({ dueId }) => dueId))],
  )
  // One query for all the dues, rather than one for each.
  const enrolments = enrolmentsConcerned(db, dues)
  const feeYear = feeYearsOf(db)
  return new Map(
    dues.map(({ enrolmentId, amountC, ...days }) => {
      // Relies on every due having an enrolment whose student, payer and offer exist, as a missing
      // one would drop out of the joins.
      const concerned = enrolments.get(enrolmentId)!
      // Null for an ordinary month. The period alone tells a fee from a month.
      const fee = feeYear(days.period)
      return [
        days.dueId,
        {
          ...concerned,
          amountC,
          due: {
            ...days,
            fee: fee !== null,
            schoolYear: fee?.schoolYear ?? null,
            feeLabel: fee?.label ?? null,
            ...concerned.student,
          },
        },
      ]
    }),
  )
}
