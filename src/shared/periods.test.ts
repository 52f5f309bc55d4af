import * as fc from 'fast-check'
import { expect, test } from 'vitest'

import { addDays, DATE_MIN } from './dates.ts'
import {
  addMonths,
  endBefore,
  feePeriod,
  feeYearOf,
  periodOf,
  periodOn,
  proRataC,
  schoolYearLabel,
  schoolYearOf,
} from './periods.ts'

test('months after the 31st keep to the last day of short months', () => {
  expect(addMonths('2026-01-31', 1)).toBe('2026-02-28')
  expect(addMonths('2028-01-31', 1)).toBe('2028-02-29')
  expect(addMonths('2026-03-31', -1)).toBe('2026-02-28')
  expect(addMonths('2026-12-15', 1)).toBe('2027-01-15')
  expect(addMonths('2000-01-15', -1)).toBe('1999-12-15')
  expect(() => addMonths('2026-01-31', 0.5)).toThrow('Not a whole number of months: 0.5')
})

test('the months of an enrolment run from its start date, or are those of the calendar', () => {
  const months = (anchor: string, mode: 'anchored' | 'calendar') =>
    [0, 1, 2, 3].map((n) => Object.values(periodOf(anchor, n, mode)).join(' '))

  expect(months('2026-01-31', 'anchored')).toEqual([
    '2026-01-31 2026-02-27',
    '2026-02-28 2026-03-30',
    '2026-03-31 2026-04-29',
    '2026-04-30 2026-05-30',
  ])
  expect(months('2026-01-15', 'calendar')).toEqual([
    '2026-01-15 2026-01-31',
    '2026-02-01 2026-02-28',
    '2026-03-01 2026-03-31',
    '2026-04-01 2026-04-30',
  ])
  expect(periodOf('2099-12-15', 0, 'anchored').end).toBe('2099-12-31')
  expect(periodOf('2099-12-15', 0, 'calendar').end).toBe('2099-12-31')
  expect(() => periodOf('2026-01-31', -1)).toThrow('Not a month number: -1')
})

test('every day from the start on falls into one month, and the next begins where it ends', async () => {
  const day = fc.nat(36_524).map((days) => addDays(DATE_MIN, days))
  const mode = fc.constantFrom('anchored' as const, 'calendar' as const)
  await fc.assert(
    fc.property(day, day, mode, (one, other, months) => {
      const [anchor, date] = one < other ? [one, other] : [other, one]
      const n = periodOn(anchor, date, months)!
      const { start, end } = periodOf(anchor, n, months)
      expect(start <= date && date <= end).toBe(true)
      expect(end).toBe(endBefore(periodOf(anchor, n + 1, months).start))
    }),
    { numRuns: 2000 },
  )
  expect(periodOn('2026-01-31', '2026-01-30')).toBeNull()
})

test('a first month is owed for the days left in it, rounded down', () => {
  expect(proRataC(300_00, '2026-02-15')).toBe(150_00)
  expect(proRataC(100_00, '2026-01-31')).toBe(3_22)
  expect(proRataC(250_00, '2028-02-10')).toBe(172_41)
  expect(proRataC(250_01, '2026-02-01')).toBe(250_01)
  expect(() => proRataC(0.5, '2026-02-15')).toThrow('whole, non-negative centimes only')
  expect(() => proRataC(Number.MAX_SAFE_INTEGER, '2026-02-15')).toThrow('amount too large')
})

test('a school year bears the year in which it starts, and so does its fee', () => {
  expect(schoolYearOf('2026-08-31', 9)).toBe(2025)
  expect(schoolYearOf('2026-09-01', 9)).toBe(2026)
  expect(schoolYearOf('2026-01-01', 1)).toBe(2026)
  expect(schoolYearLabel(2026, 9)).toBe('2026-2027')
  expect(schoolYearLabel(2026, 1)).toBe('2026')
  expect(feeYearOf(feePeriod(2026))).toBe(2026)
  expect(feeYearOf(5)).toBeNull()
  expect(() => feePeriod(1999)).toThrow('Not a school year: 1999')
})
