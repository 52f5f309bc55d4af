import { expect, test } from 'vitest'

import { addDays, DATE_MAX, DATE_MIN, daysBetween, isIsoDate, weekdayOf } from './dates.ts'

test('every day of the century follows the one before, as the calendar says', () => {
  const walked: unknown[] = []
  for (let date = DATE_MIN; date <= DATE_MAX; date = addDays(date, 1)) {
    walked.push([date, weekdayOf(date), daysBetween(DATE_MIN, date)])
  }
  const calendar = Array.from({ length: 36_525 }, (_, days) => {
    const day = new Date(Date.UTC(2000, 0, 1 + days))
    return [day.toISOString().slice(0, 10), day.getUTCDay() || 7, days]
  })
  expect(walked).toEqual(calendar)
})

test('a date is a real day of the years 2000 to 2099', () => {
  const refused = [
    '2026-02-29',
    '2026-04-31',
    '2026-00-10',
    '2026-13-01',
    '2026-01-00',
    '1999-12-31',
    '2100-01-01',
    '2026-1-01',
    '2026-01-01\n',
    ' 2026-01-01',
    '٢٠٢٦-٠١-٠١',
    '2026-01-01T10:00:00Z',
    '',
  ]
  expect(refused.filter(isIsoDate)).toEqual([])
  expect(isIsoDate('2028-02-29')).toBe(true)
  expect(() => addDays('2026-02-29', 1)).toThrow('Not a date: 2026-02-29')
  expect(() => addDays('2026-02-28', 0.5)).toThrow('Not a whole number of days: 0.5')
})
