import { civilOf } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import { RECEIPT_NO_MAX } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

/** A receipt's place among those of its year. No number is left out and none is given twice. */
export interface ReceiptNumber {
  year: number
  no: number
}

/** The number that the next receipt of a cash day will get. */
export function nextReceiptNumber(db: NodeSqliteDb, cashDate: string): ReceiptNumber {
  const { year } = civilOf(cashDate)
  const counter = db.get<{ lastNo: number }>(
    'SELECT last_no AS lastNo FROM receipt_counter WHERE year = ?',
    [year],
  )
  const no = (counter?.lastNo ?? 0) + 1
  if (no > RECEIPT_NO_MAX) throw new AppFailure('receipt_numbers_full')
  return { year, no }
}

/** Moves the year's counter on to the number that the payment planned with. */
export function takeReceiptNumber(db: NodeSqliteDb, { year, no }: ReceiptNumber): void {
  const counter = db.get<{ lastNo: number }>(
    `INSERT INTO receipt_counter (year, last_no) VALUES (?, 1)
     ON CONFLICT (year) DO UPDATE SET last_no = last_no + 1
     RETURNING last_no AS lastNo`,
    [year],
  )
  if (counter?.lastNo !== no) {
    throw new Error('receipt numbers: the counter is not where the payment read it')
  }
}
