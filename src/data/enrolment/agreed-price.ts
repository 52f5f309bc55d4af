import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { listPriceOn } from '../lookup/in-force.ts'
import { requireReason } from '../lookup/items.ts'
import type { Service } from '../service.ts'

/**
 * Compares a price agreed for the months from `firstDay` on with the list price of that day. A
 * lower one needs a reason, and only a lower one has any.
 */
export function judgePrice(
  ctx: Service,
  offerId: number,
  firstDay: string,
  { amountC, reasonId }: { amountC: number; reasonId: number | null },
): { listC: number; belowList: boolean } {
  const listC = listPriceOn(ctx.db, offerId, firstDay)
  if (listC === null) throw new AppFailure('no_list_price')
  if (amountC > listC) throw new AppFailure('price_above_list')
  const belowList = amountC < listC
  if (belowList) {
    if (reasonId === null) throw new AppFailure('reason_required')
    requireReason(ctx, reasonId, 'price', 'reason_required')
  } else if (reasonId !== null) {
    throw new AppFailure('invalid_input')
  }
  return { listC, belowList }
}

interface AgreedPrice {
  enrolmentId: number
  /** The first month that it holds for. */
  fromPeriod: number
  amountC: number
  listC: number
  reasonId: number | null
}

export function insertPrice(db: NodeSqliteDb, seq: number, price: AgreedPrice): void {
  db.run(
    `INSERT INTO enrolment_price
       (event_seq, enrolment_id, from_period, amount_c, list_c, reason_id)
     VALUES
       (:seq, :enrolmentId, :fromPeriod, :amountC, :listC, :reasonId)`,
    { seq, ...price },
  )
}
