/*
 * Cancels a receipt by adding a reversal beside it, while the receipt's own row stays untouched.
 * The plan reads the receipt, checks who may cancel it, and fixes the cash day, the kind and the
 * teachers' earnings to take back. The run then writes all of this under one entry number and
 * settles the dues again. A retry is answered from the entry and doesn't reach the plan, where it
 * would be refused as already reversed.
 */
import type { ReceiptView } from '../../shared/answers/receipts.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { cashDayFor, isClosed, openCashDay } from '../cash/cash-day.ts'
import { insertMovement } from '../cash/movements.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { settleDues, waivedOrFeeDetail } from '../dues/write-dues.ts'
import { requireReason } from '../lookup/items.ts'
import { methodKindOf, receiptOfReversal } from '../lookup/receipt-views.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'
import { reversalsOfReceipt, writeReversals } from '../teachers/earnings.ts'

/**
 * Cancels a receipt whole. It keeps its number for ever, and what it paid is owed again. Once its
 * cash day was counted, the money comes out of a later day, and only the admin may decide that.
 */
export const cancelReceipt = (input: Input<'receipt.reverse'>, ctx: Service): ReceiptView =>
  plannedWrite(
    ctx,
    'receipt.reversed',
    input,
    (now) => planCancellation(ctx, input, now),
    (seq) => receiptOfReversal(ctx.db, seq),
  )

function planCancellation(
  ctx: Service,
  { receiptId, reasonId }: Input<'receipt.reverse'>,
  now: Now,
): Plan {
  const { db } = ctx
  const receipt = requireStandingReceipt(db, receiptId)
  // What counts is whether the day that took the money is closed, not the day of the cancellation.
  const counted = isClosed(db, receipt.cashPeriodId)
  if (counted && roleOf(ctx) !== 'admin') throw new AppFailure('cash_day_closed')
  requireReason(ctx, reasonId, 'receipt')

  const cashDay = cashDayFor(ctx, now)
  const reversalId = nextId(db, 'reversal')
  // Money from a day still open is a "void", from a counted day a "refund". Both are booked on the
  // cash day found for now, which may differ from the receipt's own: the detail names the two.
  const kind = counted ? 'refund' : 'void'
  const method = methodKindOf(db, receiptId)
  const takenBack = reversalsOfReceipt(db, receiptId, now.today)
  return {
    detail: {
      receiptId,
      reversalId,
      kind,
      reasonId,
      amountC: receipt.totalC,
      cashPeriodId: cashDay.id,
      receiptCashPeriodId: receipt.cashPeriodId,
      method,
    },
    run: (seq) => {
      // The reversal and the cash movement both refer to this day, so it is opened before them.
      openCashDay(db, seq, cashDay)
      db.run(
        `INSERT INTO reversal (id, event_seq, receipt_id, kind, reason_id, cash_period_id)
         VALUES (:reversalId, :seq, :receiptId, :kind, :reasonId, :cashPeriodId)`,
        { reversalId, seq, receiptId, kind, reasonId, cashPeriodId: cashDay.id },
      )
      if (method === 'cash') {
        // A receipt of 15000 gives a movement of -15000. Subtracting from 0 keeps a total of 0 a
        // plain 0, where a minus sign would give -0.
        const amountC = 0 - receipt.totalC
        insertMovement(db, seq, cashDay, { kind: 'reversal', amountC, reversalId })
      }
      writeReversals(db, seq, reversalId, takenBack)
      // Comes after the reversal is written, so that whatever is read about the receipt from here
      // on finds it cancelled. What it returns joins the entry's detail.
      const settled = settleDues(ctx, seq, enrolmentsOfReceipt(db, receiptId), now.today)
      return waivedOrFeeDetail(ctx, settled, now.today)
    },
  }
}

function requireStandingReceipt(db: NodeSqliteDb, receiptId: number) {
  // A receipt has no column for its state: it counts as cancelled as soon as a reversal names it.
  // This keeps a second cancellation from taking the money out twice.
  const receipt = db.get<{ totalC: number; cashPeriodId: number; cancelled: 0 | 1 }>(
    `SELECT total_c AS totalC, cash_period_id AS cashPeriodId,
       EXISTS (SELECT 1 FROM reversal WHERE receipt_id = receipt.id) AS cancelled
     FROM receipt
     WHERE id = ?`,
    [receiptId],
  )
  if (!receipt) throw new AppFailure('not_found')
  if (receipt.cancelled) throw new AppFailure('receipt_reversed')
  return receipt
}

/** The enrolments whose dues a receipt paid. */
const enrolmentsOfReceipt = (db: NodeSqliteDb, receiptId: number) =>
  db
    .all<{ enrolmentId: number }>(
      `SELECT DISTINCT due.enrolment_id AS enrolmentId
       FROM receipt_line
       JOIN due ON due.id = receipt_line.due_id
       WHERE receipt_line.receipt_id = ?
       ORDER BY enrolmentId`,
      [receiptId],
    )
    .map(({ enrolmentId }) => enrolmentId)
