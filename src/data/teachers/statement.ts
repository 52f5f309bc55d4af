/*
 * Reads teachers' pay for a month and writes nothing. The month's overview and the single
 * statement both take their figures from `payFigures`, so the two agree. A statement adds the
 * ledger rows themselves, read once in the order of their ids, and sections that refer to those
 * rows by id.
 */
import type {
  LedgerRowView,
  LedgerSection,
  TeacherPayMonth,
  TeacherStatement,
} from '../../shared/answers/teachers.ts'
import { monthOf } from '../../shared/dates.ts'
import { sumC } from '../../shared/sums.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requireItem } from '../lookup/items.ts'
import { receiptView } from '../lookup/receipt-views.ts'
import { payFigures } from './pay-figures.ts'

/** Every teacher's pay of a month. An archived one may still have something to get or to give back. */
export function payMonth(db: NodeSqliteDb, month: string): TeacherPayMonth {
  const teachers = db
    .all<{ id: number; name: string; archived: 0 | 1 }>(
      'SELECT id, name, archived FROM teacher ORDER BY name, id',
    )
    .map(({ archived, ...teacher }) => ({
      ...payFigures(db, teacher, month),
      archived: archived === 1,
    }))
  const totals = { monthEarnedC: 0, settledC: 0, toPayC: 0, overpaidC: 0 }
  for (const { monthEarnedC, settledC, restC, toPayC } of teachers) {
    totals.monthEarnedC += monthEarnedC
    totals.settledC += settledC
    totals.toPayC += toPayC
    // `restC` falls below zero for a teacher who got too much: with `restC` -245_00 and `toPayC` 0
    // this adds 245_00. Summed apart, one teacher's debt does not lower what the others are still
    // to be paid.
    totals.overpaidC += toPayC - restC
  }
  return { month, teachers, totals }
}

/** One teacher's month, row by row: what the payout slip prints. */
export function statementOf(
  db: NodeSqliteDb,
  teacherId: number,
  month: string,
  today: string,
): TeacherStatement {
  const teacher = requireItem(db, 'teacher', teacherId)
  const rows = rowsOf(db, teacherId, month)
  // Months compare as text, year first, so the current month has not ended: on 5 April '2026-04' >
  // '2026-03' holds for March, but April is still open.
  return {
    ...payFigures(db, teacher, month),
    month,
    rows,
    sections: sectionsOf(rows),
    payout: payoutOf(db, teacherId, month) ?? null,
    ended: monthOf(today) > month,
  }
}

/**
 * A payout of 0 is a row too, so no result means that the month has no payout row, not that
 * nothing was due. The amount is negative, as the ledger keeps it.
 */
const payoutOf = (db: NodeSqliteDb, teacherId: number, month: string) =>
  db.get<{ amountC: number; atMs: number; onDate: string }>(
    `SELECT amount_c AS amountC, at_ms AS atMs, biz_date AS onDate
     FROM teacher_ledger
     JOIN event ON seq = event_seq
     WHERE teacher_id = ? AND month = ? AND teacher_ledger.kind = 'payout'`,
    [teacherId, month],
  )

/**
 * The type follows what `paidWith` returns, so a field added there is not expected from the query.
 * `receiptId` and `dueId` serve only to look up the receipt and are dropped from the view.
 */
interface StoredRow extends Omit<LedgerRowView, 'reversed' | keyof ReturnType<typeof paidWith>> {
  reversed: 0 | 1
  receiptId: number | null
  dueId: number | null
}

/**
 * The left joins keep rows without a receipt line, session or term. The search for a reversal is
 * not bound to the month: a March row counts as reversed even when its reversal stands in April.
 */
const rowsOf = (db: NodeSqliteDb, teacherId: number, month: string): LedgerRowView[] =>
  db
    .all<StoredRow>(
      `SELECT ledger.id, month, ledger.kind, ledger.amount_c AS amountC, biz_date AS onDate,
         reverses_id AS reversesId,
         EXISTS (SELECT 1 FROM teacher_ledger WHERE reverses_id = ledger.id) AS reversed,
         receipt_id AS receiptId, due_id AS dueId,
         coalesce(session.group_id, teacher_term.group_id) AS groupId,
         session_id AS sessionId, held_on AS heldOn,
         base_c AS baseC, ledger.rate_bp AS rateBp, parts, minutes, for_month AS forMonth
       FROM teacher_ledger AS ledger
       JOIN event ON event.seq = ledger.event_seq
       LEFT JOIN receipt_line ON receipt_line.id = receipt_line_id
       LEFT JOIN session ON session.id = session_id
       LEFT JOIN teacher_term ON teacher_term.id = term_id
       WHERE ledger.teacher_id = ? AND month = ?
       ORDER BY ledger.id`,
      [teacherId, month],
    )
    .map(({ receiptId, dueId, reversed, ...row }) => ({
      ...row,
      reversed: reversed === 1,
      ...paidWith(db, receiptId, dueId),
    }))

/** What a family paid, under the names that its receipt printed. */
function paidWith(db: NodeSqliteDb, receiptId: number | null, dueId: number | null) {
  // Without a receipt there is no line either, and every field below comes out null.
  const receipt = receiptId === null ? null : receiptView(db, receiptId)
  const line = receipt?.lines.find((each) => each.dueId === dueId)
  return {
    receipt: receipt && { id: receipt.id, number: receipt.number },
    paysFor: line ? { startDate: line.startDate, endDate: line.endDate } : null,
    studentName: line?.studentName ?? null,
    offerNameFr: line?.offerNameFr ?? null,
    offerNameAr: line?.offerNameAr ?? null,
  }
}

/** The groups in the order of their first rows, then the fixed amounts, then what was paid. */
function sectionsOf(rows: readonly LedgerRowView[]): LedgerSection[] {
  const ofKinds = (...kinds: LedgerRowView['kind'][]) =>
    rows.filter(({ kind }) => kinds.includes(kind))
  // `Map.groupBy` keeps its keys in the order in which they first occur, and the rows come by id,
  // which gives the groups their order.
  const ofGroups = Map.groupBy(ofKinds('share', 'per_student', 'session'), ({ groupId }) => groupId)
  // A kind named in none of these lists would leave its rows in the statement but in no section.
  // Sections without rows are dropped at the end.
  return [
    ...[...ofGroups].map(([groupId, own]) => sectionOf('group', groupId, own)),
    sectionOf('monthly', null, ofKinds('monthly')),
    sectionOf('settled', null, ofKinds('advance', 'payout')),
  ].filter(({ rowIds }) => rowIds.length > 0)
}

const sectionOf = (
  kind: LedgerSection['kind'],
  groupId: number | null,
  rows: readonly LedgerRowView[],
): LedgerSection => ({ kind, groupId, rowIds: rows.map(({ id }) => id), totalC: sumC(rows) })
