/*
 * Lets the receipt numbers of a year follow on from a paper book. One function names the years
 * that can still take a start; the other records the start as an event and seeds the year's
 * counter with it. Both rest on the same test, that the year has no counter, receipt or start yet,
 * so a start comes before the year's first payment and is set once.
 */
import type { ReceiptStart } from '../../shared/answers/receipts.ts'
import { civilOf, DATE_MAX } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { nowOf, todayOf } from '../now.ts'
import type { Service } from '../service.ts'

/** The years whose receipts may go on from the last number of a paper book. */
export function receiptStartOf(ctx: Service): ReceiptStart {
  const { year } = civilOf(todayOf(ctx))
  const years = [year, year + 1].filter((each) => each <= civilOf(DATE_MAX).year)
  return { year, open: years.filter((each) => stillOpen(ctx.db, each)) }
}

export function setReceiptStart(
  { year, lastNo, clientId }: Input<'settings.setReceiptStart'>,
  ctx: Service,
): void {
  const { atMs, today } = nowOf(ctx)
  const request = { year, lastNo }
  ctx.write(
    { kind: 'settings.receipt_start_set', clientId, request, detail: request, atMs },
    (seq) => {
      const { year: thisYear } = civilOf(today)
      if (year !== thisYear && year !== thisYear + 1) throw new AppFailure('invalid_input')
      if (!stillOpen(ctx.db, year)) throw new AppFailure('receipt_start_used')
      ctx.db.run(
        'INSERT INTO receipt_start (event_seq, year, last_no) VALUES (:seq, :year, :lastNo)',
        { seq, year, lastNo },
      )
      // A plain insert is enough, as stillOpen found no counter row. With lastNo 99 999,
      // nextReceiptNumber then plans 100 000.
      ctx.db.run('INSERT INTO receipt_counter (year, last_no) VALUES (:year, :lastNo)', request)
    },
    () => {},
  )
}

/** No number of the year was given yet, by a receipt or as a start. */
const stillOpen = (db: NodeSqliteDb, year: number) =>
  db.get(
    `SELECT 1 FROM receipt_counter WHERE year = :year
     UNION ALL SELECT 1 FROM receipt WHERE year = :year
     UNION ALL SELECT 1 FROM receipt_start WHERE year = :year`,
    { year },
  ) === undefined
