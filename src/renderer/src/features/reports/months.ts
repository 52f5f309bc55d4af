import { addMonths } from '../../../../shared/periods.ts'

/** "2026-11-12" lies in "2026-11". As texts, months compare in calendar order. */
export const monthOf = (date: string) => date.slice(0, 7)

/** The month of a day and those before it, the latest first. */
export const monthChoices = (today: string, count = 24) =>
  Array.from({ length: count }, (_, back) => monthOf(addMonths(today, -back)))
