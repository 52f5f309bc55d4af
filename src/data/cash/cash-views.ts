import type { CashDayView, CashStatus, CashTotals, DatedRow } from '../../shared/answers/cash.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { cashStarted, lastCountedC, openCashPeriod, totalsOf } from './cash-day.ts'
import { movementsOf } from './movements.ts'
import { nonCashOf } from './non-cash.ts'

export function cashStatusOf(ctx: Service): CashStatus {
  const open = openCashPeriod(ctx.db)
  const today = todayOf(ctx)
  const lastClose = ctx.db.get<DatedRow>(
    `SELECT cash_close.id, biz_date AS bizDate
     FROM cash_close
     JOIN cash_period ON cash_period.id = cash_period_id
     ORDER BY cash_close.id DESC
     LIMIT 1`,
  )
  return {
    started: cashStarted(ctx.db),
    open: open ? { id: open.id, bizDate: open.bizDate } : null,
    today,
    mustCloseFirst: open !== undefined && open.bizDate !== today,
    lastClose: lastClose ?? null,
  }
}

/** Ids begin at 1, so this day has no movements. */
const NO_DAY = 0

/** What either role sees of the open day. The opening and the totals would spoil the blind count. */
export function cashDayView(ctx: Service): CashDayView {
  const status = cashStatusOf(ctx)
  const id = status.open?.id ?? NO_DAY
  return { status, movements: movementsOf(ctx, id), nonCash: nonCashOf(ctx.db, [id]).get(id)! }
}

/** The same with what the box should hold now, or would hold if a day opened. */
export function expectedDayView(ctx: Service): CashDayView & CashTotals {
  const day = openCashPeriod(ctx.db) ?? { id: NO_DAY, openingC: lastCountedC(ctx.db) }
  return { ...cashDayView(ctx), ...totalsOf(ctx.db, day) }
}
