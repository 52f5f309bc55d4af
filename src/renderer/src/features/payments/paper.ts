import { daysBetween, isIsoDate } from '../../../../shared/dates.ts'
import { PAPER_BACK_DAYS_SECRETARY, PAPER_NO_MAX } from '../../../../shared/types/limits.ts'
import { paperReceipt, type PaperReceipt } from '../../../../shared/types/rules.ts'
import { cleaned, type FieldProblem } from './method.ts'

/** Who types a paper receipt, and on which day of the centre. */
export interface Typist {
  today: string
  isAdmin: boolean
}

/** The texts of the two fields, or what is wrong with one of them. */
export function checkPaper(
  typed: PaperReceipt,
  typist: Typist,
): { paper: PaperReceipt; problem?: never } | { problem: FieldProblem<'date' | 'no'> } {
  const { date } = typed
  if (!isIsoDate(date) || date > typist.today)
    return { problem: { field: 'date', form: 'invalid' } }
  if (isTooOld(date, typist)) return { problem: { field: 'date', code: 'paper_too_old' } }
  const paper = { date, no: cleaned(typed.no) }
  if (paper.no === '') return { problem: { field: 'no', form: 'required' } }
  if (paper.no.length > PAPER_NO_MAX) return { problem: { field: 'no', form: 'tooLong' } }
  return paperReceipt.safeParse(paper).success
    ? { paper }
    : { problem: { field: 'no', form: 'invalid' } }
}

/** Whether a paper receipt of that day can be typed today. */
export const paperDayAccepted = (date: string, typist: Typist) =>
  date <= typist.today && !isTooOld(date, typist)

const isTooOld = (date: string, { today, isAdmin }: Typist) =>
  !isAdmin && daysBetween(date, today) > PAPER_BACK_DAYS_SECRETARY
