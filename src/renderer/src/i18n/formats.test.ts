/*
 * Checks how amounts, months, times and instants are written in French and Arabic, and that
 * malformed values raise a RangeError.
 */
import { expect, test } from 'vitest'

import { formatInstant, formatMoney, formatMonth, formatTime, instantParts } from './formats.ts'

test('amounts and months follow the language asked for', () => {
  // Amounts are in hundredths: 5 is 0,05.
  expect(formatMoney(5, 'fr')).toBe('0,05\u00a0DH')
  expect(formatMoney(-125000, 'fr')).toBe('-1\u00a0250,00\u00a0DH')
  expect(formatMoney(-125000, 'ar')).toBe('\u200e-1\u00a0250,00\u00a0درهم')
  expect(formatMonth('2026-11', 'fr')).toBe('novembre\u00a02026')
  expect(formatMonth('2026-11', 'ar')).toBe('نونبر\u00a02026')
  expect(formatTime('18:30:00.123')).toBe('18:30')
})

// Each call is wrapped in a function so that it throws inside expect. The last instant is one
// millisecond past the range of Date.
test.for<[string, () => string]>([
  ['a month after December', () => formatMonth('2026-13')],
  ['a month of one digit', () => formatMonth('2026-1')],
  ['a month before January', () => formatMonth('2026-00')],
  ['the end of the day', () => formatTime('24:00')],
  ['an hour of one digit', () => formatTime('7:05')],
  ['half a millisecond', () => formatInstant(1.5)],
  ['an instant after the last', () => formatInstant(8_640_000_000_000_001)],
])('%s is refused', ([, format]) => {
  expect(format).toThrow(RangeError)
})

test('an instant is shown at the centre’s time, which runs at UTC for some weeks of the year', () => {
  // Date.UTC counts months from 0, so 10 is November; one hour ahead, 23:30 falls on the next day.
  expect(formatInstant(Date.UTC(2025, 10, 11, 23, 30))).toBe('12/11/2025\u00a000:30')
  // Here the offset is zero, so date and time stay unchanged.
  expect(instantParts(Date.UTC(2026, 1, 25, 23, 30))).toEqual({ date: '2026-02-25', time: '23:30' })
})
