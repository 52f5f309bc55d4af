import type { CloseView } from '../../shared/answers/cash.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { tellBackupAlarms } from '../backup/alarms.ts'
import { runBackup } from '../backup/run-backup.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { nextId, plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import { cashDayToClose, openCashDay, totalsOf } from './cash-day.ts'
import { nonCashOf } from './non-cash.ts'

/**
 * Ends the cash day with what was counted in the box. Nobody at the desk was told what it should
 * hold, so the difference is an honest one; it is kept and never corrected.
 */
export async function closeCashDay(input: Input<'cash.close'>, ctx: Service): Promise<CloseView> {
  let written = false
  const close = plannedWrite(
    ctx,
    'cash.closed',
    input,
    (now) => {
      requireSoundRecords(ctx)
      const { countedC } = input
      const cashDay = cashDayToClose(ctx, now)
      const { expectedC } = totalsOf(ctx.db, cashDay)
      const closeId = nextId(ctx.db, 'cash_close')
      const figures = { expectedC, countedC, differenceC: countedC - expectedC }
      return {
        detail: { closeId, cashPeriodId: cashDay.id, bizDate: cashDay.bizDate, ...figures },
        run: (seq) => {
          openCashDay(ctx.db, seq, cashDay)
          ctx.db.run(
            `INSERT INTO cash_close
               (id, event_seq, cash_period_id, expected_c, counted_c, difference_c)
             VALUES (:closeId, :seq, :cashPeriodId, :expectedC, :countedC, :differenceC)`,
            { ...figures, closeId, seq, cashPeriodId: cashDay.id },
          )
          written = true
        },
      }
    },
    (seq) => closeOfWrite(ctx.db, seq),
  )
  if (written) await backUp(ctx)
  return close
}

/** A count means nothing if the records it is held against were changed or replaced. */
function requireSoundRecords(ctx: Service): void {
  if (!ctx.verifyChainNow().ok) {
    ctx.emit({ type: 'status_changed' })
    throw new AppFailure('chain_broken', { alarm: 'chain_broken' })
  }
  // The write refuses by itself while an alarm of the backups blocks it.
  tellBackupAlarms(ctx)
}

/**
 * Waited for within the same request, so that the backup ends with the close and has the hash that
 * the close's sheet shows. The close stands without it.
 */
async function backUp(ctx: Service): Promise<void> {
  try {
    await runBackup(ctx, 'close')
  } catch (failure) {
    const code = failure instanceof AppFailure ? failure.code : 'unexpected error'
    console.error(`[cash] the backup after the close was not made: ${code}`)
  }
}

export function closeView(db: NodeSqliteDb, closeId: number): CloseView {
  const [close] = closes(db, { from: closeId, to: closeId })
  if (!close) throw new AppFailure('not_found')
  return close
}

function closeOfWrite(db: NodeSqliteDb, seq: number): CloseView {
  const close = db.get<{ id: number }>('SELECT id FROM cash_close WHERE event_seq = ?', [seq])
  if (!close) throw new AppFailure('not_found')
  return closeView(db, close.id)
}

/** Every close ever made, the newest first. */
export const closesOf = (db: NodeSqliteDb) => closes(db, { from: 1, to: Number.MAX_SAFE_INTEGER })

/** The years bring thousands of closes, so they are read together and not one by one. */
function closes(db: NodeSqliteDb, { from, to }: { from: number; to: number }): CloseView[] {
  const rows = db.all<Omit<CloseView, 'nonCash'>>(
    `SELECT cash_close.id, cash_close.cash_period_id AS cashPeriodId, cash_period.biz_date AS bizDate,
       cash_period.opening_c AS openingC,
       coalesce(sum(max(cash_movement.amount_c, 0)), 0) AS inC,
       coalesce(sum(min(cash_movement.amount_c, 0)), 0) AS outC,
       cash_close.expected_c AS expectedC, cash_close.counted_c AS countedC,
       cash_close.difference_c AS differenceC,
       event.at_ms AS atMs, coalesce(app_user.name, '') AS byName, event.hash AS headHash,
       (SELECT count(*) FROM receipt WHERE receipt.cash_period_id = cash_period.id) AS receiptCount
     FROM cash_close
     JOIN cash_period ON cash_period.id = cash_close.cash_period_id
     JOIN event ON event.seq = cash_close.event_seq
     LEFT JOIN app_user ON app_user.id = event.user_id
     LEFT JOIN cash_movement ON cash_movement.cash_period_id = cash_period.id
     WHERE cash_close.id BETWEEN :from AND :to
     GROUP BY cash_close.id
     ORDER BY cash_close.id DESC`,
    { from, to },
  )
  const days = rows.map(({ cashPeriodId }) => cashPeriodId)
  const nonCash = nonCashOf(db, days)
  return rows.map((row) => ({ ...row, nonCash: nonCash.get(row.cashPeriodId)! }))
}
