import { monthOf } from '../../../../shared/dates.ts'
import { addMonths } from '../../../../shared/periods.ts'

/** The month of a day and those before it, the latest first. */
export const monthChoices = (today: string, count = 24) =>
  Array.from({ length: count }, (_, back) => monthOf(addMonths(today, -back)))
