import type { TeacherStatement } from '../../shared/answers/teachers.ts'
import { DATE_MIN, monthOf } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import { previousMonth } from '../../shared/periods.ts'
import { sumC } from '../../shared/sums.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requireCurrentItem, requireItem } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { type Plan, plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import {
  balanceUpTo,
  insertRow,
  liveAdvance,
  openMonth,
  paidThrough,
  reversalOf,
} from './ledger.ts'
import { monthlyRows } from './monthly-amounts.ts'
import { latestMonth } from './pay-months.ts'
import { statementOf } from './statement.ts'

// None of these touches the cash box: what teachers are paid with is the admin's own affair.

/** Pays a teacher a part of the next pay ahead. */
export const giveAdvance = (input: Input<'teacherPay.advance'>, ctx: Service) =>
  payWrite(ctx, 'teacherPay.advanced', input, (now) => planAdvance(ctx, input, now))

function planAdvance(
  { db }: Service,
  { teacherId, amountC }: Input<'teacherPay.advance'>,
  { today }: Now,
): Plan {
  requireCurrentItem(db, 'teacher', teacherId)
  const month = advanceMonth(db, teacherId, today)
  return {
    detail: { teacherId, amountC, month },
    run: (seq) => insertRow(db, seq, { teacherId, month, kind: 'advance', amountC: -amountC }),
  }
}

/** An advance comes off the pay of the month just ended, as long as that is still to be paid. */
const advanceMonth = (db: NodeSqliteDb, teacherId: number, today: string) =>
  openMonth(db, teacherId, latestMonth(previousMonth(monthOf(today)), monthOf(DATE_MIN)))

export const cancelAdvance = (input: Input<'teacherPay.cancelAdvance'>, ctx: Service) =>
  payWrite(ctx, 'teacherPay.advance_cancelled', input, () => planCancellation(ctx, input))

function planCancellation({ db }: Service, { rowId }: Input<'teacherPay.cancelAdvance'>): Plan {
  const advance = liveAdvance(db, rowId)
  if (!advance) throw new AppFailure('not_found')
  const { teacherId } = advance
  const cancellation = reversalOf(advance, openMonth(db, teacherId, advance.month))
  const { amountC, month } = cancellation
  return {
    detail: { rowId, teacherId, amountC, month },
    run: (seq) => insertRow(db, seq, cancellation),
  }
}

/** Pays out all that a teacher has to get up to a month that is over. It is closed from then on. */
export const payOut = (input: Input<'teacherPay.payout'>, ctx: Service) =>
  payWrite(ctx, 'teacherPay.paid_out', input, (now) => planPayout(ctx, input, now))

function planPayout(
  { db }: Service,
  { teacherId, month, expectedC }: Input<'teacherPay.payout'>,
  { today }: Now,
): Plan {
  requireItem(db, 'teacher', teacherId)
  if (monthOf(today) <= month) throw new AppFailure('month_not_ended')
  const paid = paidThrough(db, teacherId)
  if (paid !== null && month <= paid) throw new AppFailure('month_paid')

  const fixed = monthlyRows(db, teacherId, month)
  // Whoever was paid more than earned gets nothing now, and owes the difference to the next month.
  const toPayC = Math.max(balanceUpTo(db, teacherId, month) + sumC(fixed), 0)
  // Something was earned or taken back since the admin read the amount.
  if (toPayC !== expectedC) throw new AppFailure('pay_changed')
  const amountC = 0 - toPayC
  return {
    detail: { teacherId, month, amountC, monthlyMonths: fixed.map((row) => row.month) },
    run: (seq) => {
      for (const row of fixed) insertRow(db, seq, row)
      insertRow(db, seq, { teacherId, month, kind: 'payout', amountC })
    },
  }
}

const payWrite = <Request extends { clientId: string }>(
  ctx: Service,
  kind: string,
  input: Request,
  plan: (now: Now) => Plan,
): TeacherStatement =>
  plannedWrite(ctx, kind, input, plan, (seq, { today }) => {
    const { teacherId, month } = lastRowOf(ctx.db, seq)
    return statementOf(ctx.db, teacherId, month, today)
  })

/** The advance, its cancellation or the payout that an entry wrote: the fixed amounts come before. */
const lastRowOf = (db: NodeSqliteDb, seq: number) =>
  db.get<{ teacherId: number; month: string }>(
    `SELECT teacher_id AS teacherId, month
     FROM teacher_ledger
     WHERE event_seq = ?
     ORDER BY id DESC
     LIMIT 1`,
    [seq],
  )!
