import { atCentre } from '../../../shared/centre.ts'
import { formatAmount, formatDate } from '../../../shared/formats.ts'
import type { Language } from '../../../shared/types/limits.ts'
import { percentForInput } from '../lib/typed-values.ts'
import { directionOf, getLanguage, i18n } from './i18n.ts'

const NBSP = '\u00a0'
const LRM = '\u200e'
/** The last millisecond that a date can hold, on either side of 1970. */
const INSTANT_MAX_MS = 8_640_000_000_000_000

export const moneyUnit = (language: Language = getLanguage()) =>
  i18n.t('money.unit', { lng: language })

/** "1 250,00 DH". For texts; `Money` draws an amount on a screen. */
export function formatMoney(centimes: number, language: Language = getLanguage()): string {
  // Without the mark, the minus sign would move to the other side of an Arabic text's number.
  const mark = centimes < 0 && directionOf(language) === 'rtl' ? LRM : ''
  return mark + formatAmount(centimes) + NBSP + moneyUnit(language)
}

/** "2026-11" is "novembre 2026". */
export function formatMonth(month: string, language: Language = getLanguage()): string {
  const [, year, number] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(month) ?? []
  if (!year) throw new RangeError(`Not a month: ${month}`)
  return monthName(Number(number), language) + NBSP + year
}

/** 1 is January. */
const monthName = (number: number, language: Language = getLanguage()) =>
  i18n.t(`months.${number as 1}`, { lng: language })

/** 1250 basis points are "12,5 %". */
export const formatPercent = (bp: number) => percentForInput(bp) + NBSP + '%'

/** "18:30:00" is "18:30". */
export function formatTime(time: string): string {
  const [, shown] = /^((?:[01]\d|2[0-3]):[0-5]\d)(?::[0-5]\d(?:\.\d+)?)?$/.exec(time) ?? []
  if (!shown) throw new RangeError(`Not a time of day: ${time}`)
  return shown
}

export const isInstant = (ms: number) => Number.isInteger(ms) && Math.abs(ms) <= INSTANT_MAX_MS

/** An instant as "12/11/2026 18:30", at the centre's time whatever the PC's own zone. */
export function formatInstant(ms: number): string {
  const { date, time } = instantParts(ms)
  return formatDate(date) + NBSP + time
}

/** The centre's day "2026-11-12" and time "18:30" of an instant. */
export function instantParts(ms: number): { date: string; time: string } {
  if (!isInstant(ms)) throw new RangeError(`Not an instant: ${ms}`)
  return atCentre(ms)
}
