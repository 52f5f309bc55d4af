import { isIsoDate } from '../../shared/dates.ts'
import { barePhone, cleanText, westernDigits, withoutPhoneMarks } from '../../shared/text.ts'
import { AMOUNT_MAX_C } from '../../shared/types/limits.ts'
import * as rules from '../../shared/types/rules.ts'

// What people and spreadsheets write into a cell. Null always means that it can't be read.

/** A line break or a tab inside a cell stands between words. */
export const readCell = (text: string) => cleanText(text.replace(/[\t\r\n]/g, ' '))

/** A copied phone number often brings along the marks that keep it in order in an Arabic text. */
export const readPhoneCell = (text: string) => readCell(withoutPhoneMarks(text))

export const readName = (text: string) => text.replace(/\s+/g, ' ').trim() || null

/** The number as the window would store it, too. */
export function readPhone(text: string): string | null {
  // A spreadsheet that takes a Moroccan number for an amount drops its first 0.
  const number = barePhone(text).replace(/^(?=[5-8]\d{8}$)/, '0')
  return rules.phone.safeParse(number).data ?? null
}

const SLASH_DATE = /^(\d\d?)\/(\d\d?)\/(\d{4})$/

export const isSlashDate = (text: string) => SLASH_DATE.test(typed(text))

/** Written month, day, year, beyond doubt: no month has the second number. */
export function isMonthFirstDate(text: string): boolean {
  const [, first, second] = SLASH_DATE.exec(typed(text)) ?? []
  return Number(first) <= 12 && Number(second) > 12
}

export function readDate(text: string): string | null {
  const date = typed(text).replace(
    SLASH_DATE,
    (_, day: string, month: string, year: string) =>
      `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`,
  )
  return isIsoDate(date) ? date : null
}

const typed = (text: string) => westernDigits(text).trim()

/** French spreadsheets write "1 250,50", with a space of one kind or another. */
export function readAmountC(text: string): number | null {
  const amount = westernDigits(text).replace(/\s/g, '').replace(',', '.')
  if (!/^\d{1,9}(\.\d\d?)?$/.test(amount)) return null
  const [dirhams, centimes = ''] = amount.split('.')
  const amountC = Number(`${dirhams}${centimes.padEnd(2, '0')}`)
  return amountC <= AMOUNT_MAX_C ? amountC : null
}

/** A "/" parts no names: groups are often called after two days of the week. */
export const groupNamesOf = (text: string) => [
  ...new Set(
    text
      .split(/[+;]/)
      .map(readName)
      .filter((name) => name !== null),
  ),
]
