import { daysInMonth, isoText, monthOf, parseDate } from '../../shared/dates.ts'
import { addMonths } from '../../shared/periods.ts'

// Pay is counted by calendar months, "YYYY-MM".

export const nextMonth = (month: string) => monthOf(addMonths(`${month}-01`, 1))

/** The latest of several months, of which some may be absent. */
export const latestMonth = (month: string, ...others: (string | null)[]) =>
  others.reduce<string>(
    (latest, other) => (other !== null && other > latest ? other : latest),
    month,
  )

/** Both included, and none where the last comes before the first. */
export function monthsFromTo(first: string, last: string): string[] {
  const months = []
  for (let month = first; month <= last; month = nextMonth(month)) months.push(month)
  return months
}

export function lastDayOf(month: string): string {
  const first = parseDate(`${month}-01`)
  if (!first) throw new RangeError(`Not a month: ${month}`)
  return isoText({ ...first, day: daysInMonth(first.year, first.month) })
}
