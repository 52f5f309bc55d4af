import { daysInMonth } from './dates.ts'
import { barePhone } from './text.ts'

// Amounts, days, phones and receipt numbers look the same in both languages, on every screen and sheet.

const NBSP = '\u00a0'

/** 125000 is "1 250,00". */
export function formatAmount(centimes: number): string {
  const digits = String(Math.abs(toCentimes(centimes))).padStart(3, '0')
  return `${centimes < 0 ? '-' : ''}${grouped(digits.slice(0, -2))},${digits.slice(-2)}`
}

/** 1800 is "1 800". */
export const grouped = (count: number | string) => String(count).replace(/\B(?=(\d{3})+$)/g, NBSP)

/** Money that is not exact must never reach a screen or a sheet. */
export function toCentimes(value: unknown): number {
  if (Number.isSafeInteger(value)) return value as number
  throw new RangeError(`Money must be a whole number of centimes: ${String(value)}`)
}

/** "2026-11-12" is "12/11/2026". */
export function formatDate(date: string): string {
  const [, year, month, day] = /^(\d{4})-(0[1-9]|1[0-2])-(\d\d)$/.exec(date) ?? []
  if (!day || +day < 1 || +day > daysInMonth(+year!, +month!)) {
    throw new RangeError(`Not a date: ${date}`)
  }
  return `${day}/${month}/${year}`
}

/** A Moroccan number in pairs of digits, any other as it was written. */
export function formatPhone(phone: string): string {
  const national = /^(?:\+212|00212|0)([5-8][0-9]{8})$/.exec(barePhone(phone))?.[1]
  return national ? `0${national}`.replace(/..(?=.)/g, `$&${NBSP}`) : phone.trim()
}

/** "2026-000123" */
export const receiptNumber = (year: number, no: number) => `${year}-${String(no).padStart(6, '0')}`
