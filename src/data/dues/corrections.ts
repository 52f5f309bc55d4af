/*
 * Corrects one open due, either by putting a row with another amount in its place or by cancelling
 * it. Both ways add a waiver and leave the old row untouched. The checks sit in the plan handed to
 * plannedWrite, the inserts in its run, which ties them to the event's number, and the answer is
 * the payer's dues read afresh.
 */
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requireReason } from '../lookup/items.ts'
import { nextId, plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import type { PlannedDue } from './due-plan.ts'
import { DUE_IS_PAID, DUE_IS_WAIVED } from './due-state.ts'
import { payerDuesOf } from './payer-dues.ts'

/** Owes another amount for the same days: a further row, since an amount never changes. */
export function replaceDue(input: Input<'dues.replace'>, ctx: Service) {
  const { db } = ctx
  const { dueId, amountC, reasonId } = input
  // The checks belong inside the plan: a request repeated with the same clientId gets its first
  // answer again, though by then the due is waived and would be refused here.
  const plan = () => {
    const due = requireOpenDue(db, dueId)
    requireReason(ctx, reasonId, 'due')
    if (amountC === due.amountC) throw new AppFailure('invalid_input')
    const { enrolmentId, period } = due
    // Taken ahead of the insert, because the event's detail names the new row too.
    const newDueId = nextId(db, 'due')
    return {
      detail: { dueId, newDueId, enrolmentId, period, fromC: due.amountC, toC: amountC, reasonId },
      run: (seq: number) => {
        waive(db, seq, dueId, 'replaced', reasonId)
        db.run(
          `INSERT INTO due
             (id, event_seq, enrolment_id, period, start_date, end_date, amount_c, replaces_id,
              reason_id)
           VALUES
             (:newDueId, :seq, :enrolmentId, :period, :startDate, :endDate, :amountC, :dueId,
              :reasonId)`,
          { ...due, newDueId, seq, amountC, dueId, reasonId },
        )
      },
    }
  }
  return plannedWrite(ctx, 'dues.replaced', input, plan, () => duesAfter(ctx, dueId))
}

/** Owes nothing for it any more. It is never written again. */
export function cancelDue(input: Input<'dues.cancel'>, ctx: Service) {
  const { dueId, reasonId } = input
  const plan = () => {
    const { enrolmentId, period, amountC } = requireOpenDue(ctx.db, dueId)
    requireReason(ctx, reasonId, 'due')
    return {
      detail: { dueId, enrolmentId, period, amountC, reasonId },
      // No row follows, so the waived due stays the one that counts for its period. planSettle
      // brings back only what was waived as 'ended', hence not this one.
      run: (seq: number) => waive(ctx.db, seq, dueId, 'cancelled', reasonId),
    }
  }
  return plannedWrite(ctx, 'dues.cancelled', input, plan, () => duesAfter(ctx, dueId))
}

function requireOpenDue(db: NodeSqliteDb, dueId: number) {
  const due = db.get<Omit<PlannedDue, 'replacesId'> & { isPaid: 0 | 1; isWaived: 0 | 1 }>(
    `SELECT enrolment_id AS enrolmentId, period, start_date AS startDate, end_date AS endDate,
       amount_c AS amountC, ${DUE_IS_PAID} AS isPaid, ${DUE_IS_WAIVED} AS isWaived
     FROM due
     WHERE id = ?`,
    [dueId],
  )
  if (!due) throw new AppFailure('not_found')
  if (due.isPaid) throw new AppFailure('due_paid')
  if (due.isWaived) throw new AppFailure('due_not_open')
  return due
}

function waive(
  db: NodeSqliteDb,
  seq: number,
  dueId: number,
  cause: 'replaced' | 'cancelled',
  reasonId: number,
): void {
  db.run(
    `INSERT INTO due_waiver (event_seq, due_id, cause, reason_id)
     VALUES (:seq, :dueId, :cause, :reasonId)`,
    { seq, dueId, cause, reasonId },
  )
}

/**
 * Goes from the due to its enrolment, student and payer. After a replacement the old id still
 * serves, since both rows share the enrolment.
 */
function duesAfter(ctx: Service, dueId: number) {
  const { payerId } = ctx.db.get<{ payerId: number }>(
    `SELECT payer_id AS payerId
     FROM due
     JOIN enrolment ON enrolment.id = enrolment_id
     JOIN student ON student.id = student_id
     WHERE due.id = ?`,
    [dueId],
  )!
  return payerDuesOf(ctx, payerId)
}
