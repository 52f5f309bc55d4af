/*
 * Reads three kinds of enrolment news from a range of entries: prices agreed below the list price,
 * typed enrolments that start with months already paid, and cancellations. Each function runs one
 * query bounded by event_seq, then asks enrolmentsConcerned once for the whole batch, and merges
 * the fields and student facts it returns into the rows by enrolment id. Nothing is written and no
 * state is kept. Rows come in id order, and that order survives among items of one entry, because
 * the sort applied to them later is stable.
 */
import * as z from 'zod'

import type {
  AttentionFields,
  AttentionKind,
  StudentFacts,
} from '../../shared/answers/attention.ts'
import type { MonthsMode } from '../../shared/answers/billing.ts'
import { firstBilledDay } from '../../shared/first-month.ts'
import type { OfferKind } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { monthsModeSql } from '../dues/terms.ts'
import { enrolmentsConcerned } from './concerned.ts'
import { day, type Entries, type Found, readDetail, type Row } from './source.ts'

/**
 * The queries do not select the student facts, so the row type leaves them out. They are added
 * from enrolmentsConcerned once the rows are known.
 */
type EnrolmentRow<Kind extends AttentionKind, Field extends keyof AttentionFields> = Omit<
  Row<Kind, Field>,
  keyof StudentFacts
> & { enrolmentId: number }

/** Prices agreed below the list price that they were compared with. */
export function pricesBelowList(db: NodeSqliteDb, entries: Entries): Found[] {
  // Both comparisons in the WHERE clause are strict about missing values: a price equal to the
  // list price is not told, nor is one whose list_c is null. fromImport is 1 only if the price was
  // written by the same entry as the enrolment, so a price agreed later for an imported enrolment
  // gives 0.
  const rows = db.all<EnrolmentRow<'price_below_list', 'amountC' | 'reasonId'>>(
    `SELECT price.event_seq AS seq, enrolment_id AS enrolmentId, amount_c AS amountC,
       reason_id AS reasonId, list_c AS listC, from_period AS fromPeriod,
       origin = 'import' AND price.event_seq = enrolment.event_seq AS fromImport
     FROM enrolment_price AS price
     JOIN enrolment ON enrolment.id = enrolment_id
     WHERE price.event_seq BETWEEN :first AND :last AND amount_c < list_c
     ORDER BY price.id`,
    { ...entries },
  )
  const concerned = enrolmentsConcerned(db, rows)
  return rows.map(({ seq, enrolmentId, amountC, reasonId, listC, fromPeriod, fromImport }) => {
    // Relies on an answer for each enrolment id passed in above; a missing one would throw here.
    const { fields, student } = concerned.get(enrolmentId)!
    // The database answers 1 for a yes.
    const facts = { listC, fromPeriod, fromImport: Boolean(fromImport), ...student }
    return { seq, kind: 'price_below_list', ...fields, amountC, reasonId, facts }
  })
}

/** Enrolments whose first months the admin typed as paid outside the program. */
export function enrolmentsPaidUntil(db: NodeSqliteDb, entries: Entries): Found[] {
  const rows = db.all<{
    seq: number
    enrolmentId: number
    startDate: string
    firstPeriod: number
    offerKind: OfferKind
    months: MonthsMode
    detail: string
  }>(
    `SELECT enrolment.event_seq AS seq, enrolment.id AS enrolmentId, start_date AS startDate,
       first_period AS firstPeriod, offer.kind AS offerKind,
       ${monthsModeSql('enrolment.id')} AS months, event.detail
     FROM enrolment
     JOIN offer ON offer.id = offer_id
     JOIN event ON event.seq = enrolment.event_seq
     WHERE enrolment.event_seq BETWEEN :first AND :last AND origin = 'typed' AND first_period > 0
     ORDER BY enrolment.id`,
    { ...entries },
  )
  const concerned = enrolmentsConcerned(db, rows)
  return rows.map(({ seq, enrolmentId, startDate, firstPeriod, offerKind, months, detail }) => {
    const { fields, student } = concerned.get(enrolmentId)!
    // A course has no first owed day, so whoever shows these facts must be ready for null.
    const firstOwedOn =
      offerKind === 'course' ? null : firstBilledDay(startDate, firstPeriod, offerKind, months)
    // The date lives only in the entry's detail. If it is missing or malformed it becomes null,
    // and the item is still told.
    const { paidUntil } = readDetail(detail, enrolmentDetail)
    const facts = { paidUntil, firstPeriod, firstOwedOn, ...student }
    return { seq, kind: 'enrolment_paid_until', ...fields, facts }
  })
}

const enrolmentDetail = z.object({ paidUntil: day })

export function enrolmentsCancelled(db: NodeSqliteDb, entries: Entries): Found[] {
  // The event table is joined twice, once for the entry that wrote the enrolment and once for the
  // one that cancelled it. sameDay compares their business dates, not the start date: typed on 5
  // March and cancelled on 5 March gives 1 even if lessons start in April.
  const rows = db.all<EnrolmentRow<'enrolment_cancelled', 'reasonId'>>(
    `SELECT cancel.event_seq AS seq, enrolment_id AS enrolmentId, reason_id AS reasonId,
       start_date AS startDate, typed.biz_date = cancelled.biz_date AS sameDay
     FROM enrolment_cancel AS cancel
     JOIN enrolment ON enrolment.id = enrolment_id
     JOIN event AS typed ON typed.seq = enrolment.event_seq
     JOIN event AS cancelled ON cancelled.seq = cancel.event_seq
     WHERE cancel.event_seq BETWEEN :first AND :last
     ORDER BY cancel.id`,
    { ...entries },
  )
  const concerned = enrolmentsConcerned(db, rows)
  return rows.map(({ seq, enrolmentId, reasonId, startDate, sameDay }) => {
    const { fields, student } = concerned.get(enrolmentId)!
    const facts = { sameDay: Boolean(sameDay), startDate, ...student }
    return { seq, kind: 'enrolment_cancelled', ...fields, reasonId, facts }
  })
}
