/*
 * Turns the requests that start the cash, spend, take back an expense or collect into planned
 * writes. Each plan checks the request and prepares the entry's detail before its run function
 * changes the tables. The three that move money share one path, which picks the cash day, opens it
 * if needed, inserts the movement and reads it back as the answer.
 */
import type { MovementView } from '../../shared/answers/cash.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { requireCurrentItem, requireReason } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { nextId, plannedWrite } from '../planned-write.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'
import { cashDayFor, cashStarted, isClosed, openCashDay } from './cash-day.ts'
import { cashStatusOf } from './cash-views.ts'
import { expenseLimitOf } from './expense-limit.ts'
import { insertMovement, type Movement, movementOfWrite } from './movements.ts'

/** Opens the first cash day with what the admin found in the box. */
export function startCash(input: Input<'cash.start'>, ctx: Service) {
  const { openingC } = input
  const plan = ({ today }: Now) => {
    // Checked inside the plan, which a repeated request with the same clientId does not reach: it
    // gets the status again and not this refusal.
    if (cashStarted(ctx.db)) throw new AppFailure('cash_already_started')
    const first = { id: nextId(ctx.db, 'cash_period'), bizDate: today, openingC, opens: true }
    return {
      detail: { openingC, cashPeriodId: first.id },
      run: (seq: number) => openCashDay(ctx.db, seq, first),
    }
  }
  return plannedWrite(ctx, 'cash.started', input, plan, () => cashStatusOf(ctx))
}

/** No expense is refused for its size: one above the limit is shown to the admin. */
export function recordExpense(input: Input<'cash.expense'>, ctx: Service): MovementView {
  const { expenseKindId, amountC } = input
  return movementWrite(ctx, 'cash.expense_recorded', input, () => {
    requireCurrentItem(ctx.db, 'expense_kind', expenseKindId)
    // Stored with the movement, so that a later change of the limit does not reclassify this
    // expense.
    const limitC = expenseLimitOf(ctx)
    // The request gives a positive amount and the box stores it negative: 50_01 becomes -50_01.
    // With a limit of 50_00 it lies above, while exactly 50_00 does not.
    return {
      movement: { kind: 'expense', amountC: -amountC, expenseKindId, limitC },
      detail: { expenseKindId, amountC, limitC, aboveLimit: limitC !== null && amountC > limitC },
    }
  })
}

/** The money comes back today, whenever it was spent. */
export function cancelExpense(input: Input<'cash.cancelExpense'>, ctx: Service): MovementView {
  const { movementId: cancelsId, reasonId } = input
  return movementWrite(ctx, 'cash.expense_cancelled', input, () => {
    const expense = requireExpense(ctx, cancelsId)
    requireReason(ctx, reasonId, 'receipt')
    // Comes before the check of the day, so an expense already taken back is reported as such even
    // when its day is closed.
    if (expense.cancelled) throw new AppFailure('expense_cancelled')
    // Once the day of the expense is counted, only the admin may still take it back.
    if (roleOf(ctx) !== 'admin' && isClosed(ctx.db, expense.cashPeriodId)) {
      throw new AppFailure('cash_day_closed')
    }
    // The day of the expense gets a name of its own, because movementWrite sets cashPeriodId to
    // the day that receives the money.
    const { amountC, cashPeriodId: expenseCashPeriodId } = expense
    return {
      movement: { kind: 'expense_cancel', amountC, cancelsId, reasonId },
      detail: { cancelsId, amountC, reasonId, expenseCashPeriodId },
    }
  })
}

/** The owner takes money out, even more than the box should hold. */
export function collectCash(input: Input<'cash.collect'>, ctx: Service): MovementView {
  const { amountC } = input
  return movementWrite(ctx, 'cash.collected', input, () => ({
    movement: { kind: 'collection', amountC: -amountC },
    detail: { amountC },
  }))
}

/** A write that moves money in the open cash day and is answered with that movement. */
function movementWrite(
  ctx: Service,
  kind: string,
  input: { clientId: string },
  plan: () => { movement: Movement; detail: object },
): MovementView {
  return plannedWrite(
    ctx,
    kind,
    input,
    (now) => {
      // Runs before the cash day is looked up, so a wrong kind or reason is reported ahead of a
      // day left open.
      const { movement, detail } = plan()
      const cashDay = cashDayFor(ctx, now)
      // Taken before the write, so that the entry can name the movement it is about to insert.
      const movementId = nextId(ctx.db, 'cash_movement')
      return {
        detail: { ...detail, movementId, cashPeriodId: cashDay.id },
        run: (seq) => {
          // Does nothing if the day is already open; otherwise the day's row has to exist before
          // the movement that refers to it.
          openCashDay(ctx.db, seq, cashDay)
          insertMovement(ctx.db, seq, cashDay, { ...movement, id: movementId })
        },
      }
    },
    (seq) => movementOfWrite(ctx, seq),
  )
}

function requireExpense({ db }: Service, movementId: number) {
  // Reads the amount back as positive, -120_00 as 120_00, ready to be put into the box. The id of
  // any other kind of movement finds nothing.
  const expense = db.get<{ cashPeriodId: number; amountC: number; cancelled: number }>(
    `SELECT cash_period_id AS cashPeriodId, -amount_c AS amountC,
       EXISTS (SELECT 1 FROM cash_movement WHERE cancels_id = expense.id) AS cancelled
     FROM cash_movement AS expense
     WHERE id = ? AND kind = 'expense'`,
    [movementId],
  )
  if (!expense) throw new AppFailure('not_found')
  return expense
}
