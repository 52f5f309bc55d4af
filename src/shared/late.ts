import { addDays } from './dates.ts'

/** The first day on which a due, still open, is late. */
export const lateFrom = (startDate: string, graceDays: number) => addDays(startDate, graceDays)

export const isLateOn = (startDate: string, graceDays: number, today: string) =>
  lateFrom(startDate, graceDays) <= today
