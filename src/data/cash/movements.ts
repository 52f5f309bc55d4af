import type { MovementView } from '../../shared/answers/cash.ts'
import { AppFailure } from '../../shared/errors.ts'
import { receiptNumber } from '../../shared/formats.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'
import type { CashDay } from './cash-day.ts'

export interface Movement {
  /** Given where the entry has to name it. */
  id?: number
  kind: MovementView['kind']
  /** Into the box above 0, out of it below. */
  amountC: number
  receiptId?: number
  reversalId?: number
  expenseKindId?: number
  /** The expense that this movement takes back. */
  cancelsId?: number
  reasonId?: number
  /** The limit in force when the expense was entered, so that a later one changes nothing of it. */
  limitC?: number | null
}

/** Money in or out of the box. Its cash day has to stand. */
export function insertMovement(
  db: NodeSqliteDb,
  seq: number,
  { id: cashPeriodId }: CashDay,
  movement: Movement,
): void {
  db.run(
    `INSERT INTO cash_movement
       (id, event_seq, cash_period_id, kind, amount_c,
        receipt_id, reversal_id, expense_kind_id, cancels_id, reason_id, limit_c)
     VALUES
       (:id, :seq, :cashPeriodId, :kind, :amountC,
        :receiptId, :reversalId, :expenseKindId, :cancelsId, :reasonId, :limitC)`,
    { ...NAMES_NOTHING, ...movement, seq, cashPeriodId },
  )
}

const NAMES_NOTHING = {
  id: null,
  receiptId: null,
  reversalId: null,
  expenseKindId: null,
  cancelsId: null,
  reasonId: null,
  limitC: null,
}

/** The movements of a cash day, the oldest first. */
export const movementsOf = (ctx: Service, cashPeriodId: number) =>
  ctx.db
    .all<MovementRow>(`${MOVEMENTS} WHERE movement.cash_period_id = ? ORDER BY movement.id`, [
      cashPeriodId,
    ])
    .map((row) => movementView(ctx, row))

/** The movement that an entry wrote. */
export function movementOfWrite(ctx: Service, seq: number): MovementView {
  const row = ctx.db.get<MovementRow>(`${MOVEMENTS} WHERE movement.event_seq = ?`, [seq])
  if (!row) throw new AppFailure('not_found')
  return movementView(ctx, row)
}

interface MovementRow extends Omit<MovementView, 'receiptNumber' | 'aboveLimit'> {
  year: number | null
  no: number | null
  limitC: number | null
}

const MOVEMENTS = `
  SELECT movement.id, movement.cash_period_id AS cashPeriodId, movement.kind,
    movement.amount_c AS amountC, event.at_ms AS atMs, coalesce(app_user.name, '') AS byName,
    receipt.id AS receiptId, receipt.year, receipt.no,
    coalesce(movement.expense_kind_id, cancelled.expense_kind_id) AS expenseKindId,
    cancelling.id AS cancelledById, movement.limit_c AS limitC
  FROM cash_movement AS movement
  JOIN event ON event.seq = movement.event_seq
  LEFT JOIN app_user ON app_user.id = event.user_id
  LEFT JOIN reversal ON reversal.id = movement.reversal_id
  LEFT JOIN receipt ON receipt.id = coalesce(movement.receipt_id, reversal.receipt_id)
  LEFT JOIN cash_movement AS cancelled ON cancelled.id = movement.cancels_id
  LEFT JOIN cash_movement AS cancelling ON cancelling.cancels_id = movement.id`

/** Only the admin learns which expenses lie above the limit, as only the admin knows it. */
const movementView = (
  ctx: Service,
  { year, no, limitC, ...movement }: MovementRow,
): MovementView => ({
  ...movement,
  receiptNumber: year !== null && no !== null ? receiptNumber(year, no) : null,
  aboveLimit: limitC !== null && 0 - movement.amountC > limitC && roleOf(ctx) === 'admin',
})
