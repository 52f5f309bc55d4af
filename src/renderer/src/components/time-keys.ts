/*
 * Works out what a time field holds after a key and after it is left, without touching the field.
 * `typeKey` cuts the value around the selection and hands both sides to the digit or the separator
 * case, each giving new text with its caret, or null. The hour's range is not checked while
 * typing; `tidyTime` does the parsing later.
 */
import { westernDigits } from '../../../shared/text.ts'
import { parseTimeMin, timeForInput } from '../lib/typed-values.ts'

const LENGTH_MAX = 5
const DIGITS_MAX = 4

export interface Typed {
  text: string
  caret: number
}

/** What one key makes of a time being typed, the colon coming by itself; null refuses the key. */
export function typeKey(
  field: { value: string; selectionStart: number | null; selectionEnd: number | null },
  key: string,
): Typed | null {
  // Without a selection the whole value counts as before the caret, so the key goes to the end.
  const before = field.value.slice(0, field.selectionStart ?? undefined)
  const after = field.value.slice(field.selectionEnd ?? field.value.length)
  const typed = westernDigits(key)
  if (/^\d$/.test(typed)) return typeDigit(before, typed, after)
  return /^[:hH]$/.test(typed) ? typeSeparator(before, after) : null
}

function typeDigit(before: string, digit: string, after: string): Typed | null {
  if (after === '') {
    // No hour starts with 3 to 9, so "9" becomes "09:" at once, while "2" waits for a second
    // digit.
    if (before === '') return atEnd(digit >= '3' ? `0${digit}:` : digit)
    if (/^\d$/.test(before)) return atEnd(`${before}${digit}:`)
    if (/^\d\d$/.test(before)) return atEnd(`${before}:${digit}`)
  }
  const inserted = before + digit + after
  // Where there is room the digit is inserted: "1" before "8:30" gives "18:30".
  if (inserted.length <= LENGTH_MAX && inserted.replace(/\D/g, '').length <= DIGITS_MAX) {
    return { text: inserted, caret: before.length + 1 }
  }
  // In a full field the digit replaces the next one, stepping over a colon: "2" typed in "18|:30"
  // gives "18:20", caret at 4. The group is an empty string when no colon stands there, so
  // undefined means that no digit follows.
  const [, colon, rest] = /^(:?)\d(.*)$/.exec(after) ?? []
  if (colon === undefined) return null
  const start = before + colon + digit
  const text = start + rest
  return text.length <= LENGTH_MAX ? { text, caret: start.length } : null
}

function typeSeparator(before: string, after: string): Typed | null {
  if (!/^\d{1,2}$/.test(before) || !/^\d{0,2}$/.test(after)) return null
  const hours = `${before.padStart(2, '0')}:`
  return { text: hours + after, caret: hours.length }
}

const atEnd = (text: string): Typed => ({ text, caret: text.length })

/** The text of a field that is left: "1830" becomes "18:30"; what is no time stays to be refused. */
export function tidyTime(typed: string, end: boolean): string {
  const minutes = parseTimeMin(typed, end)
  return minutes === null ? typed : timeForInput(minutes)
}
