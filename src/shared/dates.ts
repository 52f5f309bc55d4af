/** A day of the centre, "YYYY-MM-DD". Valid days compare as texts in calendar order. */
export const DATE_MIN = '2000-01-01'
export const DATE_MAX = '2099-12-31'

export interface CivilDate {
  year: number
  month: number
  day: number
}

export function parseDate(text: string): CivilDate | null {
  if (!/^\d{4}-\d\d-\d\d$/.test(text) || text < DATE_MIN || text > DATE_MAX) return null
  const year = twoDigits(text, 0) * 100 + twoDigits(text, 2)
  const month = twoDigits(text, 5)
  const day = twoDigits(text, 8)
  return month >= 1 && month <= 12 && day >= 1 && day <= daysInMonth(year, month)
    ? { year, month, day }
    : null
}

/** One reading of dues goes through thousands of dates: this is much faster than a match's groups. */
const twoDigits = (text: string, at: number) =>
  (text.charCodeAt(at) - 48) * 10 + text.charCodeAt(at + 1) - 48

export const isIsoDate = (text: string) => parseDate(text) !== null

/** "2026-11-12" lies in the month "2026-11". As texts, months compare in calendar order. */
export const monthOf = (date: string) => date.slice(0, 7)

/** The date that many days later, or earlier for a negative count. */
export function addDays(date: string, days: number): string {
  if (!Number.isSafeInteger(days)) throw new RangeError(`Not a whole number of days: ${days}`)
  return isoText(civilFromDays(dayNumber(date) + days))
}

export const daysBetween = (from: string, to: string) => dayNumber(to) - dayNumber(from)

export const laterOf = (a: string, b: string) => (a > b ? a : b)

/** 1 for Monday to 7 for Sunday. */
export const weekdayOf = (date: string) => floorMod(dayNumber(date) + 3, 7) + 1

const isLeapYear = (year: number) => (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0

export function daysInMonth(year: number, month: number): number {
  if (month === 2) return isLeapYear(year) ? 29 : 28
  return [4, 6, 9, 11].includes(month) ? 30 : 31
}

export const isoText = ({ year, month, day }: CivilDate) =>
  `${digits(year, 4)}-${digits(month, 2)}-${digits(day, 2)}`

/** The date's parts; a date that was never checked is a fault of the caller. */
export function civilOf(date: string): CivilDate {
  const civil = parseDate(date)
  if (!civil) throw new RangeError(`Not a date: ${date}`)
  return civil
}

/**
 * Days since 1970-01-01. The year is taken to start in March, so that the leap day is its last
 * one and a month's first day follows from its number alone.
 */
function daysFromCivil(year: number, month: number, day: number): number {
  const marchYear = month <= 2 ? year - 1 : year
  const era = Math.floor(marchYear / 400)
  const yearOfEra = marchYear - era * 400
  const dayOfYear = Math.floor((153 * floorMod(month - 3, 12) + 2) / 5) + day - 1
  const dayOfEra =
    yearOfEra * 365 + Math.floor(yearOfEra / 4) - Math.floor(yearOfEra / 100) + dayOfYear
  return era * DAYS_PER_ERA + dayOfEra - DAYS_TO_1970
}

function civilFromDays(days: number): CivilDate {
  const shifted = days + DAYS_TO_1970
  const era = Math.floor(shifted / DAYS_PER_ERA)
  const dayOfEra = shifted - era * DAYS_PER_ERA
  const yearOfEra = Math.floor(
    (dayOfEra -
      Math.floor(dayOfEra / 1460) +
      Math.floor(dayOfEra / 36_524) -
      Math.floor(dayOfEra / 146_096)) /
      365,
  )
  const dayOfYear =
    dayOfEra - (365 * yearOfEra + Math.floor(yearOfEra / 4) - Math.floor(yearOfEra / 100))
  const marchMonth = Math.floor((5 * dayOfYear + 2) / 153)
  const month = marchMonth < 10 ? marchMonth + 3 : marchMonth - 9
  return {
    year: yearOfEra + era * 400 + (month <= 2 ? 1 : 0),
    month,
    day: dayOfYear - Math.floor((153 * marchMonth + 2) / 5) + 1,
  }
}

const DAYS_PER_ERA = 146_097
const DAYS_TO_1970 = 719_468

function dayNumber(date: string): number {
  const { year, month, day } = civilOf(date)
  return daysFromCivil(year, month, day)
}

const floorMod = (value: number, by: number) => ((value % by) + by) % by

const digits = (value: number, length: number) => String(value).padStart(length, '0')
