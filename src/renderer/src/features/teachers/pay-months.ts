import { useSearchParams } from 'react-router'

import { monthOf } from '../../../../shared/dates.ts'
import { addMonths, previousMonth } from '../../../../shared/periods.ts'
import { month as monthRule } from '../../../../shared/types/rules.ts'

/** The day from which a month can be paid out. */
export const firstDayAfter = (month: string) => addMonths(`${month}-01`, 1)

export const monthEnded = (month: string, today: string) => month < monthOf(today)

/**
 * The month that a pay screen shows, at first the one just ended. It is kept in the address; going
 * back leaves the screen, however many months were looked at.
 */
export function useChosenMonth(today: string) {
  const [asked, ask] = useSearchParams()
  const { data: month = previousMonth(today) } = monthRule.safeParse(asked.get('month'))
  return { month, choose: (chosen: string) => ask({ month: chosen }, { replace: true }) }
}
