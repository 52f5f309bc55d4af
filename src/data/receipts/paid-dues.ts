import { AppFailure } from '../../shared/errors.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { billingOf } from '../dues/billing-options.ts'
import { applyPlan, monthsAhead, type PlannedDue } from '../dues/due-plan.ts'
import { DUE_IS_OPEN } from '../dues/due-state.ts'
import { feeDetail, writeFees } from '../dues/write-dues.ts'
import { requireEnrolment, requireNotCancelled } from '../enrolment/rules.ts'
import { requireItem } from '../lookup/items.ts'
import { requireStudent } from '../lookup/people.ts'
import { nextId } from '../planned-write.ts'
import type { Service } from '../service.ts'

/** A due as a line of a receipt pays it, in full. */
export interface PaidDue {
  dueId: number
  studentId: number
  enrolmentId: number
  period: number
  amountC: number
}

/** A month that is paid before it falls due. Its row is written by the payment. */
type PaidAhead = PaidDue & PlannedDue

/** The dues that a payer may pay together now: their own, open, and the oldest month first. */
export function requireDues(
  db: NodeSqliteDb,
  payerId: number,
  dueIds: readonly number[],
): PaidDue[] {
  const dues = dueIds.map((dueId) => requireDue(db, dueId))
  if (dues.some((due) => due.payerId !== payerId)) throw new AppFailure('wrong_payer')
  if (dues.some(({ isOpen }) => !isOpen)) throw new AppFailure('due_not_open')
  // A registration fee is no month: it may be paid before them or after.
  for (const { enrolmentId, period } of dues.filter(({ period }) => period < FEE_PERIOD_BASE)) {
    requireOldestFirst(db, enrolmentId, period, dueIds)
  }
  return dues
}

function requireDue(db: NodeSqliteDb, dueId: number) {
  const due = db.get<PaidDue & { payerId: number; isOpen: number }>(
    `SELECT due.id AS dueId, student.payer_id AS payerId, enrolment.student_id AS studentId,
       due.enrolment_id AS enrolmentId, due.period, due.amount_c AS amountC,
       ${DUE_IS_OPEN} AS isOpen
     FROM due
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     WHERE due.id = ?`,
    [dueId],
  )
  if (!due) throw new AppFailure('not_found')
  return due
}

/** No open month before this one may be left out, whatever the student's other enrolments owe. */
function requireOldestFirst(
  db: NodeSqliteDb,
  enrolmentId: number,
  period: number,
  dueIds: readonly number[],
): void {
  const leftOut = db.get(
    `SELECT 1
     FROM due
     WHERE enrolment_id = :enrolmentId AND period < :period AND ${DUE_IS_OPEN}
       AND id NOT IN (SELECT value FROM json_each(:dueIds))`,
    { enrolmentId, period, dueIds: JSON.stringify(dueIds) },
  )
  if (leftOut) throw new AppFailure('due_order')
}

/** The months paid ahead, with the ids that their rows will get. */
export function planAhead(
  ctx: Service,
  today: string,
  { payerId, dueIds, ahead = [] }: Input<'pay.create'>,
): PaidAhead[] {
  const { db } = ctx
  if (new Set(ahead.map(({ enrolmentId }) => enrolmentId)).size < ahead.length) {
    throw new AppFailure('invalid_input')
  }
  const { payAheadMonths } = billingOf(ctx)
  const months = ahead.flatMap(({ enrolmentId, throughPeriod }) => {
    const enrolment = requireEnrolment(db, enrolmentId)
    const { studentId, offerId } = enrolment
    if (requireStudent(db, studentId).payerId !== payerId) throw new AppFailure('wrong_payer')
    const { kind } = requireItem(db, 'offer', offerId)
    if (kind === 'course') throw new AppFailure('invalid_input')
    requireNotCancelled(enrolment)
    // A month that has a row is paid through it.
    if (throughPeriod < nextMonthOf(db, enrolmentId)) throw new AppFailure('invalid_input')
    requireOldestFirst(db, enrolmentId, throughPeriod, dueIds)
    const payable = monthsAhead(db, today, enrolmentId, payAheadMonths)
    const last = payable.findIndex(({ period }) => period === throughPeriod)
    if (last < 0) throw new AppFailure('pay_ahead_limit')
    return payable.slice(0, last + 1).map((month) => ({ ...month, studentId }))
  })
  const firstId = nextId(db, 'due')
  return months.map((month, index) => ({ ...month, dueId: firstId + index }))
}

/** The first month of an enrolment that has no row yet. */
const nextMonthOf = (db: NodeSqliteDb, enrolmentId: number) =>
  db.get<{ period: number }>(
    `SELECT coalesce(max(due.period) + 1, first_period) AS period
     FROM enrolment
     LEFT JOIN due ON due.enrolment_id = enrolment.id AND due.period < :fees
     WHERE enrolment.id = :enrolmentId`,
    { enrolmentId, fees: FEE_PERIOD_BASE },
  )!.period

/**
 * Writes the months paid ahead, then the registration fees that they bring in. The fees are owed
 * and not paid with them: the answer names them for the entry.
 */
export function writeAhead(ctx: Service, seq: number, months: readonly PaidAhead[]): object {
  if (months.length === 0) return {}
  applyPlan(ctx.db, seq, { waive: [], reinstate: [], create: months })
  const written = ctx.db.all<{ id: number }>('SELECT id FROM due WHERE event_seq = ? ORDER BY id', [
    seq,
  ])
  if (String(written.map(({ id }) => id)) !== String(months.map(({ dueId }) => dueId))) {
    throw new Error('months paid ahead: their rows are not where the payment planned them')
  }
  return feeDetail(writeFees(ctx, seq, [...new Set(months.map(({ studentId }) => studentId))]))
}
