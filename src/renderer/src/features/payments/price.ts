import type { MonthsMode } from '../../../../shared/answers/billing.ts'
import type { EnrolmentDues } from '../../../../shared/answers/dues.ts'
import { addDays, DATE_MAX } from '../../../../shared/dates.ts'
import type { ErrorCode } from '../../../../shared/errors.ts'
import { type Period, periodOf, periodOn } from '../../../../shared/periods.ts'
import { AMOUNT_MAX_C, DUE_AHEAD_DAYS, PERIOD_MAX } from '../../../../shared/types/limits.ts'
import { parseAmountC } from '../../lib/typed-values.ts'

const MONTHS_OFFERED = 12

/** A month of an enrolment, by its number and its days. */
export interface PriceMonth extends Period {
  period: number
}

/** The first month that may take a new price: one that is not owed, nor will be in a few days. */
export function firstPeriodWithoutDue(
  anchor: string,
  today: string,
  dues: Pick<EnrolmentDues, 'dues'> | undefined,
  mode: MonthsMode = 'anchored',
): number {
  const fallenDue = periodOn(anchor, addDays(today, DUE_AHEAD_DAYS), mode) ?? -1
  return Math.max(fallenDue, ...(dues?.dues ?? []).map(({ period }) => period)) + 1
}

/** The months that a new price may start from, as far as an enrolment can go. */
export const priceMonths = (
  anchor: string,
  first: number,
  mode: MonthsMode = 'anchored',
): PriceMonth[] =>
  Array.from({ length: MONTHS_OFFERED }, (_, at) => first + at)
    .filter((period) => period <= PERIOD_MAX)
    .map((period) => ({ period, ...periodOf(anchor, period, mode) }))
    .filter(({ start }) => start <= DATE_MAX)

export interface TypedPrice {
  text: string
  /** The list price on the month's first day, if there is one. */
  listC: number | null
  reasonId: number | null
}

export type PriceProblem = 'invalid' | Extract<ErrorCode, 'price_above_list' | 'reason_required'>

/** What is wrong with a price, or the price to send: only one below the list has a reason. */
export function checkPrice({
  text,
  listC,
  reasonId,
}: TypedPrice): { problem: PriceProblem } | { amountC: number; reasonId: number | null } {
  const amountC = parseAmountC(text)
  if (amountC === null || amountC > AMOUNT_MAX_C) return { problem: 'invalid' }
  if (listC === null) return { amountC, reasonId }
  if (amountC > listC) return { problem: 'price_above_list' }
  if (amountC === listC) return { amountC, reasonId: null }
  return reasonId === null ? { problem: 'reason_required' } : { amountC, reasonId }
}
