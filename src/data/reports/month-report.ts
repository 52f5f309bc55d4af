import type { MethodKind } from '../../shared/answers/receipts.ts'
import type { MonthSums, PaidSums } from '../../shared/answers/reports.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import { cashStatusOf } from '../cash/cash-views.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { horizonOf } from '../dues/due-plan.ts'
import { requireItem } from '../lookup/items.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'

/**
 * What a calendar month brought in and cost. Money counts in the month of the cash day in which it
 * moved, so a payment and its cancellation may count in two.
 */
export function monthReport(ctx: Service, month: string): MonthSums {
  const days = countedDays(ctx, month)
  const lines = paidLines(ctx.db, days)
  const { fees = [], months = [] } = Object.groupBy(lines, ({ offerId }) =>
    offerId === null ? 'fees' : 'months',
  )
  const byWay = (method: MethodKind) => sumsOf(lines.filter((line) => line.method === method))
  return {
    month,
    byOffer: [...Map.groupBy(months, ({ offerId }) => offerId!)].map(([offerId, ofOffer]) => {
      const { nameFr, nameAr } = requireItem(ctx.db, 'offer', offerId)
      return { offerId, nameFr, nameAr, ...sumsOf(ofOffer) }
    }),
    fees: sumsOf(fees),
    byMethod: { cash: byWay('cash'), cheque: byWay('cheque'), transfer: byWay('transfer') },
    ...sumsOf(lines),
    aheadC: total(lines, 'aheadC'),
    ...boxSums(ctx.db, days),
    upTo: lastCoveredDay(ctx),
  }
}

/**
 * The cash days that the sums cover, as a list for the queries. The open one is for the admin
 * alone: its sums would tell the secretary what the box should hold before she counts it.
 */
function countedDays(ctx: Service, month: string): string {
  const days = ctx.db.all<{ id: number; bizDate: string }>(
    `SELECT id, biz_date AS bizDate
     FROM cash_period
     WHERE substr(biz_date, 1, 7) = :month
       AND (:openToo OR EXISTS (SELECT 1 FROM cash_close WHERE cash_period_id = cash_period.id))`,
    { month, openToo: roleOf(ctx) === 'admin' },
  )
  return JSON.stringify(days.map(({ id, bizDate }) => ({ id, horizon: horizonOf(bizDate) })))
}

function lastCoveredDay(ctx: Service): string | null {
  const { started, today, lastClose } = cashStatusOf(ctx)
  if (roleOf(ctx) === 'admin') return started ? today : null
  return lastClose?.bizDate ?? null
}

/** What came in or went back for one offer, or for the fees, in one way of payment. */
interface LineSums {
  /** Null for the registration fees. */
  offerId: number | null
  method: MethodKind
  paidC: number
  cancelledC: number
  /** Of what was paid, the months that were not due yet on that day. */
  aheadC: number
}

const paidLines = (db: NodeSqliteDb, days: string) =>
  db.all<LineSums>(
    `SELECT iif(due.period < :fees, enrolment.offer_id, NULL) AS offerId,
       coalesce(receipt_method.method, 'cash') AS method,
       sum(iif(cancelled, 0, receipt_line.amount_c)) AS paidC,
       sum(iif(cancelled, -receipt_line.amount_c, 0)) AS cancelledC,
       sum(iif(NOT cancelled AND due.period < :fees AND due.start_date > horizon,
         receipt_line.amount_c, 0)) AS aheadC
     FROM (
       SELECT receipt.id AS receipt_id, FALSE AS cancelled, day.value ->> 'horizon' AS horizon
       FROM json_each(:days) AS day
       JOIN receipt ON receipt.cash_period_id = day.value ->> 'id'
       UNION ALL
       SELECT reversal.receipt_id, TRUE, NULL
       FROM json_each(:days) AS day
       JOIN reversal ON reversal.cash_period_id = day.value ->> 'id'
     ) AS moved
     -- CROSS keeps the order: SQLite would read the lines of all years and look for the month's.
     CROSS JOIN receipt_line ON receipt_line.receipt_id = moved.receipt_id
     JOIN due ON due.id = receipt_line.due_id
     JOIN enrolment ON enrolment.id = due.enrolment_id
     LEFT JOIN receipt_method ON receipt_method.receipt_id = moved.receipt_id
     GROUP BY offerId, method
     ORDER BY offerId, method`,
    { days, fees: FEE_PERIOD_BASE },
  )

const boxSums = (db: NodeSqliteDb, days: string) =>
  db.get<Pick<MonthSums, 'receiptCount' | 'expensesC' | 'collectionsC' | 'differencesC'>>(
    `WITH counted AS (SELECT value ->> 'id' AS id FROM json_each(:days))
     SELECT
       (SELECT count(*) FROM receipt WHERE cash_period_id IN counted) AS receiptCount,
       (SELECT -coalesce(sum(amount_c), 0) FROM cash_movement
        WHERE cash_period_id IN counted AND kind IN ('expense', 'expense_cancel')) AS expensesC,
       (SELECT -coalesce(sum(amount_c), 0) FROM cash_movement
        WHERE cash_period_id IN counted AND kind = 'collection') AS collectionsC,
       (SELECT coalesce(sum(difference_c), 0) FROM cash_close
        WHERE cash_period_id IN counted) AS differencesC`,
    { days },
  )!

function sumsOf(lines: readonly LineSums[]): PaidSums {
  const paidC = total(lines, 'paidC')
  const cancelledC = total(lines, 'cancelledC')
  return { paidC, cancelledC, netC: paidC + cancelledC }
}

const total = (lines: readonly LineSums[], field: 'paidC' | 'cancelledC' | 'aheadC') =>
  lines.reduce((sum, line) => sum + line[field], 0)
