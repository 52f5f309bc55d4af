import type { CashTotals } from '../../shared/answers/cash.ts'
import { AppFailure } from '../../shared/errors.ts'
import { clockStateOf } from '../date-guard.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Now } from '../now.ts'
import { nextId } from '../planned-write.ts'
import type { Service } from '../service.ts'

/**
 * The time between two counts of the box. It opens with what was counted at the last close, by the
 * first write that needs it, and keeps the date of that write.
 */
export interface CashDay {
  id: number
  bizDate: string
  openingC: number
  /** The write that lands in this day has to open it first. */
  opens: boolean
}

/** The day in which money moves today. */
export function cashDayFor({ db }: Service, { atMs, today }: Now): CashDay {
  const open = openCashPeriod(db)
  if (!open) return newCashDay(db, today)
  if (open.bizDate === today) return open
  const clockIsBehind = open.bizDate > today && clockStateOf(db, atMs).state === 'behind'
  throw new AppFailure(clockIsBehind ? 'clock_behind' : 'cash_previous_day_open')
}

/** A paper receipt typed later still belongs to the day before, as long as nobody counted it. */
export function cashDayForPaper(ctx: Service, now: Now, paperDate: string): CashDay {
  const open = openCashPeriod(ctx.db)
  const isOfThatDay = open && open.bizDate < now.today && paperDate <= open.bizDate
  return isOfThatDay ? open : cashDayFor(ctx, now)
}

/** The open day whatever its date, or an empty one of today: a count needs no movement before it. */
export const cashDayToClose = ({ db }: Service, { today }: Now): CashDay =>
  openCashPeriod(db) ?? newCashDay(db, today)

/** Writes the day if the write with the entry `seq` is its first. */
export function openCashDay(db: NodeSqliteDb, seq: number, cashDay: CashDay): void {
  if (!cashDay.opens) return
  const { id, bizDate, openingC } = cashDay
  db.run(
    `INSERT INTO cash_period (id, event_seq, biz_date, opening_c)
     VALUES (:id, :seq, :bizDate, :openingC)`,
    { id, seq, bizDate, openingC },
  )
}

/** The admin starts the cash a single time, and from then on there is always a last cash day. */
export const cashStarted = (db: NodeSqliteDb) =>
  db.get('SELECT 1 FROM cash_period LIMIT 1') !== undefined

export function openCashPeriod(db: NodeSqliteDb): CashDay | undefined {
  // A day opens only once the one before is closed, so no other than the last can be open.
  const last = db.get<Omit<CashDay, 'opens'>>(
    `SELECT id, biz_date AS bizDate, opening_c AS openingC
     FROM cash_period
     ORDER BY id DESC
     LIMIT 1`,
  )
  return last && !isClosed(db, last.id) ? { ...last, opens: false } : undefined
}

export const isClosed = (db: NodeSqliteDb, cashPeriodId: number) =>
  db.get('SELECT 1 FROM cash_close WHERE cash_period_id = ?', [cashPeriodId]) !== undefined

export const lastCountedC = (db: NodeSqliteDb) =>
  db.get<{ countedC: number }>(
    'SELECT counted_c AS countedC FROM cash_close ORDER BY id DESC LIMIT 1',
  )?.countedC ?? 0

/** What the box should hold, and how it came to that. */
export const totalsOf = (
  db: NodeSqliteDb,
  { id, openingC }: Pick<CashDay, 'id' | 'openingC'>,
): CashTotals =>
  db.get<CashTotals>(
    `SELECT :openingC AS openingC,
       coalesce(sum(max(amount_c, 0)), 0) AS inC,
       coalesce(sum(min(amount_c, 0)), 0) AS outC,
       :openingC + coalesce(sum(amount_c), 0) AS expectedC
     FROM cash_movement
     WHERE cash_period_id = :id`,
    { id, openingC },
  )!

/** The entry that closed a cash day. */
export const entryOfClose = (db: NodeSqliteDb, closeId: number) =>
  db.get<{ seq: number }>('SELECT event_seq AS seq FROM cash_close WHERE id = ?', [closeId])?.seq

function newCashDay(db: NodeSqliteDb, today: string): CashDay {
  if (!cashStarted(db)) throw new AppFailure('cash_not_started')
  return {
    id: nextId(db, 'cash_period'),
    bizDate: today,
    openingC: lastCountedC(db),
    opens: true,
  }
}
