import type { MonthsMode } from './answers/billing.ts'
import { addDays, civilOf, DATE_MAX, daysInMonth, isoText, monthOf } from './dates.ts'

/** The days of one month of an enrolment, both included. */
export interface Period {
  start: string
  end: string
}

/**
 * Month n of an enrolment, 0 being the first. Each is worked out from the day the enrolment
 * started, never from the month before, so that a start on the 31st comes back after a short month.
 */
export function periodOf(anchor: string, n: number, mode: MonthsMode = 'anchored'): Period {
  if (!Number.isSafeInteger(n) || n < 0) throw new RangeError(`Not a month number: ${n}`)
  const origin = mode === 'calendar' ? firstOfMonth(anchor) : anchor
  return {
    start: n === 0 ? anchor : addMonths(origin, n),
    end: endBefore(addMonths(origin, n + 1)),
  }
}

/** The number of the month in which a day falls; null before the enrolment starts. */
export function periodOn(
  anchor: string,
  date: string,
  mode: MonthsMode = 'anchored',
): number | null {
  const from = civilOf(anchor)
  const to = civilOf(date)
  if (date < anchor) return null
  const months = (to.year - from.year) * 12 + to.month - from.month
  return mode === 'anchored' && addMonths(anchor, months) > date ? months - 1 : months
}

/** The same day that many months later, or the last day of a month that is too short for it. */
export function addMonths(date: string, months: number): string {
  if (!Number.isSafeInteger(months)) throw new RangeError(`Not a whole number of months: ${months}`)
  const civil = civilOf(date)
  const index = civil.year * 12 + civil.month - 1 + months
  const year = Math.floor(index / 12)
  const month = index - year * 12 + 1
  return isoText({ year, month, day: Math.min(civil.day, daysInMonth(year, month)) })
}

const firstOfMonth = (date: string) => isoText({ ...civilOf(date), day: 1 })

/** The calendar month, "YYYY-MM", before that of a day or before a month. */
export const previousMonth = (dayOrMonth: string) =>
  monthOf(addMonths(`${monthOf(dayOrMonth)}-01`, -1))

/** The last day before the next period starts. Nothing is billed past the last valid date. */
export const endBefore = (next: string) => (next > DATE_MAX ? DATE_MAX : addDays(next, -1))

/** What is owed of a monthly price for the days from `start` to the end of its calendar month. */
export function proRataC(amountC: number, start: string): number {
  if (!Number.isSafeInteger(amountC) || amountC < 0) {
    throw new RangeError('pro rata: whole, non-negative centimes only')
  }
  const { year, month, day } = civilOf(start)
  const days = daysInMonth(year, month)
  const share = amountC * (days - day + 1)
  if (!Number.isSafeInteger(share)) throw new RangeError('pro rata: amount too large')
  return Math.floor(share / days)
}

/** Registration fees are numbered among the periods, far above any month: this and the school year. */
export const FEE_PERIOD_BASE = 1_000_000

export function feePeriod(schoolYear: number): number {
  if (!Number.isInteger(schoolYear) || schoolYear < 2000 || schoolYear > 2099) {
    throw new RangeError(`Not a school year: ${schoolYear}`)
  }
  return FEE_PERIOD_BASE + schoolYear
}

/** The school year of a fee; null for a month. */
export const feeYearOf = (period: number) =>
  period >= FEE_PERIOD_BASE ? period - FEE_PERIOD_BASE : null

/** A school year is named by the calendar year in which it starts, on the 1st of `startMonth`. */
export function schoolYearOf(date: string, startMonth: number): number {
  const { year, month } = civilOf(date)
  return month < startMonth ? year - 1 : year
}

export const schoolYearLabel = (schoolYear: number, startMonth: number) =>
  startMonth === 1 ? `${schoolYear}` : `${schoolYear}-${schoolYear + 1}`
