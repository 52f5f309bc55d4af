/*
 * Reads the receipts and reversals of the given cash days that have a row in receipt_method, then
 * groups them by day and adds them up by method. Callers pass one day or the days of many closes,
 * and one query serves both.
 */
import type { NonCashDay, NonCashLine } from '../../shared/answers/cash.ts'
import { receiptNumber } from '../../shared/formats.ts'
import { sumC } from '../../shared/sums.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

/** The cheques and transfers of the cash days named, which never enter the box. */
export function nonCashOf(
  db: NodeSqliteDb,
  days: readonly number[],
): ReadonlyMap<number, NonCashDay> {
  // A reversal counts in the day it was made, with the receipt's total turned negative: 300_00
  // becomes -300_00. The days travel as one JSON parameter, so their number does not change the
  // statement.
  const rows = db.all<NonCashRow>(
    `SELECT line.cashPeriodId, line.kind, receipt_method.method, receipt.id AS receiptId,
       receipt.year, receipt.no, bank.id AS bankId, bank.label_fr AS labelFr,
       bank.label_ar AS labelAr, receipt_method.ref, line.sign * receipt.total_c AS amountC,
       event.at_ms AS atMs, coalesce(app_user.name, '') AS byName
     FROM (
       SELECT cash_period_id AS cashPeriodId, 'receipt' AS kind, 1 AS sign,
         id AS receiptId, event_seq AS seq
       FROM receipt
       WHERE cash_period_id IN (SELECT value FROM json_each(:days))
       UNION ALL
       SELECT cash_period_id, 'reversal', -1, receipt_id, event_seq
       FROM reversal
       WHERE cash_period_id IN (SELECT value FROM json_each(:days))
     ) AS line
     JOIN receipt ON receipt.id = line.receiptId
     JOIN receipt_method ON receipt_method.receipt_id = receipt.id
     LEFT JOIN bank ON bank.id = receipt_method.bank_id
     JOIN event ON event.seq = line.seq
     LEFT JOIN app_user ON app_user.id = event.user_id
     ORDER BY line.seq`,
    { days: JSON.stringify(days) },
  )
  const byDay = Map.groupBy(rows, ({ cashPeriodId }) => cashPeriodId)
  // Built from the days asked for and not from the rows, so a day without lines still gets zero
  // totals. Callers rely on finding each day they named.
  return new Map(days.map((day) => [day, nonCashDay(byDay.get(day) ?? [])]))
}

interface NonCashRow extends Omit<NonCashLine, 'receiptNumber' | 'bank'> {
  cashPeriodId: number
  year: number
  no: number
  bankId: number | null
  labelFr: string
  labelAr: string | null
}

function nonCashDay(rows: readonly NonCashRow[]): NonCashDay {
  const lines = rows.map(nonCashLine)
  const sumOf = (way: NonCashLine['method']) => sumC(lines.filter(({ method }) => method === way))
  const chequeC = sumOf('cheque')
  const transferC = sumOf('transfer')
  // A cheque of 300_00 reversed the same day leaves two lines and a sum of 0, but counts as one
  // receipt.
  return {
    lines,
    chequeC,
    transferC,
    totalC: chequeC + transferC,
    receiptCount: lines.filter(({ kind }) => kind === 'receipt').length,
  }
}

function nonCashLine(row: NonCashRow): NonCashLine {
  const { cashPeriodId: _, year, no, bankId, labelFr, labelAr, ...line } = row
  return {
    ...line,
    receiptNumber: receiptNumber(year, no),
    bank: bankId === null ? null : { id: bankId, labelFr, labelAr },
  }
}
