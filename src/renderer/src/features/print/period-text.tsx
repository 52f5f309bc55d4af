/*
 * Words the period of a receipt line in one language. The cases are tried in order: a yearly fee,
 * a course without an end, a whole calendar month, and last a plain range of two days.
 */
import type { FeeYear } from '../../../../shared/answers/billing.ts'
import { daysInMonth, monthOf, parseDate } from '../../../../shared/dates.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { printTexts } from './texts.ts'

interface Paid {
  startDate: string
  endDate: string | null
  fee: FeeYear | null
}

/** What is paid: a school year's registration, a course from its start, or a month. */
export function PeriodText({
  line: { startDate, endDate, fee },
  language,
}: {
  line: Paid
  language: Language
}) {
  const word = (key: 'fee' | 'course' | 'periodFrom' | 'periodTo') =>
    printTexts(`receipt.${key}`)[language]
  // Comes before the dates are looked at, so a fee wins even when the line also has an end date.
  if (fee) {
    return (
      <>
        {word('fee')} <Ltr>{fee.label}</Ltr>
      </>
    )
  }
  if (endDate === null) {
    return (
      <>
        {word('course')} <Day date={startDate} />
      </>
    )
  }
  // 2026-11-01 to 2026-11-30 gives the month's name; 2026-11-12 to 2026-12-11 is as long but gives
  // null, and is written as a range.
  const month = calendarMonth(startDate, endDate)
  if (month) return formatMonth(month, language)
  return (
    <>
      {word('periodFrom')} <Day date={startDate} /> {word('periodTo')} <Day date={endDate} />
    </>
  )
}

/** "2026-11" when the two days are the first and the last of it. */
function calendarMonth(start: string, end: string): string | null {
  const first = parseDate(start)
  // Also ends here when the start can't be parsed, as the day is then undefined.
  if (first?.day !== 1) return null
  const month = monthOf(start)
  // The length of a month has two digits, from 28 to 31, so it needs no padding to match the
  // date's text. Comparing the whole text also rules out an end in a later month.
  return end === `${month}-${daysInMonth(first.year, first.month)}` ? month : null
}
