import type { DueView, PayerDues } from '../../../../shared/answers/dues.ts'

export type MoneyState = 'late' | 'open' | 'clear'

/** Where a family stands, over every month, course and fee. */
export function moneyStateOf(dues: PayerDues): MoneyState {
  const open = allDues(dues).filter(({ status }) => status === 'open')
  if (open.some(({ late }) => late)) return 'late'
  return open.length > 0 ? 'open' : 'clear'
}

/** The dues of a family, open and paid: each student's months, then their fees. */
export const allDues = ({ students }: Pick<PayerDues, 'students'>): DueView[] =>
  students.flatMap(({ enrolments, fees }) => [...enrolments.flatMap(({ dues }) => dues), ...fees])
