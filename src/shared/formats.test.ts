import { expect, test } from 'vitest'

import { formatAmount, formatDate, formatPhone, toCentimes } from './formats.ts'

const spaced = (text: string) => text.replaceAll(' ', '\u00a0')

test.each([
  [0, '0,00'],
  [5, '0,05'],
  [-5, '-0,05'],
  [999, '9,99'],
  [100_000, '1 000,00'],
  [-125_000, '-1 250,00'],
  [100_000_000, '1 000 000,00'],
  [Number.MAX_SAFE_INTEGER, '90 071 992 547 409,91'],
])('%d centimes are shown as %s', (centimes, shown) => {
  expect(formatAmount(centimes)).toBe(spaced(shown))
})

test('an amount that is no whole number of centimes is refused, not formatted', () => {
  for (const value of [12.5, 2 ** 53, Number.NaN, '100', undefined]) {
    expect(() => toCentimes(value)).toThrow('whole number of centimes')
  }
})

test('a date is formatted as day/month/year, and a timestamp or an impossible day is refused', () => {
  expect(formatDate('2026-11-12')).toBe('12/11/2026')
  expect(formatDate('1950-01-01')).toBe('01/01/1950')
  for (const text of ['2027-02-29', '2026-13-01', '2026-01-00', '2026-11-12T23:30:00Z', '']) {
    expect(() => formatDate(text)).toThrow(`Not a date: ${text}`)
  }
})

test('a Moroccan number is shown in pairs, any other as it was written', () => {
  for (const written of [
    '+212612345678',
    '00212612345678',
    '0612345678',
    ' +212 (0)6-12.34 56 78 ',
  ]) {
    expect(formatPhone(written)).toBe(spaced('06 12 34 56 78'))
  }
  for (const written of ['0412345678', '+33 6 12 34 56 78', '06123456', '']) {
    expect(formatPhone(` ${written} `)).toBe(written)
  }
})
