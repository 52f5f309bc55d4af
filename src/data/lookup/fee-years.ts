import type { FeeYear } from '../../shared/answers/billing.ts'
import { feeYearOf, schoolYearLabel } from '../../shared/periods.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

/** Outlives the fee's switching off: the school years of the fees written are named by it. */
export const FEE_LAST_MONTH_SETTING = 'billing.registrationFee.lastYearStartMonth'

const SEPTEMBER = 9

/** Names the school year of a registration fee; null for a month. One answer names all alike. */
export function feeYearsOf(db: NodeSqliteDb): (period: number) => FeeYear | null {
  let startMonth: number | undefined
  return (period) => {
    const schoolYear = feeYearOf(period)
    if (schoolYear === null) return null
    startMonth ??= feeYearStartMonthOf(db)
    return { schoolYear, label: schoolYearLabel(schoolYear, startMonth) }
  }
}

const feeYearStartMonthOf = (db: NodeSqliteDb) =>
  db.get<{ month: number }>(
    `SELECT CAST(value AS INTEGER) AS month
     FROM setting
     WHERE key = ? AND CAST(value AS INTEGER) BETWEEN 1 AND 12`,
    [FEE_LAST_MONTH_SETTING],
  )?.month ?? SEPTEMBER
