import type { PayerDues } from '../../../../shared/answers/dues.ts'

export type MoneyState = 'late' | 'open' | 'clear'

/** Where a family stands, over every month, course and fee. */
export function moneyStateOf({ students }: PayerDues): MoneyState {
  const open = students
    .flatMap(({ enrolments, fees }) => [...enrolments.flatMap(({ dues }) => dues), ...fees])
    .filter(({ status }) => status === 'open')
  if (open.some(({ late }) => late)) return 'late'
  return open.length > 0 ? 'open' : 'clear'
}
