import * as z from 'zod'

import { TERM_MODES, type TermMode } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { centimesOf, day, required } from '../../lib/form-rules.ts'
import { parsePercentBp } from '../../lib/typed-values.ts'
import type { Content } from '../../lib/write.ts'
import { positiveAmount } from '../cash/amount-rules.ts'

/** Stands in the list of groups for what a teacher gets whatever the groups do. */
export const MONTHLY_TARGET = 'monthly'

/** How a group, or a teacher as a whole, can be paid for. */
export const modesFor = (target: string): readonly TermMode[] =>
  TERM_MODES.filter((mode) => mode === 'none' || (mode === 'monthly') === isMonthly(target))

const isMonthly = (target: string) => target === MONTHLY_TARGET

/** The figure that is typed for a mode. */
export function figureOf(mode: string): keyof typeof FIGURES | null {
  if (mode === '' || mode === 'none') return null
  return mode === 'percent' ? 'rate' : 'amount'
}

const FIGURES = {
  rate: required.refine((typed) => parsePercentBp(typed) !== null, formError('invalid')),
  amount: positiveAmount,
}

export const termRule = z
  .object({
    target: required,
    mode: z.string(),
    rate: z.string(),
    amount: z.string(),
    from: day,
  })
  .superRefine((typed, context) => {
    if (typed.target === '') return
    const refuse = (field: keyof typeof typed, message: string) =>
      context.addIssue({ code: 'custom', path: [field], message })
    const mode = modesFor(typed.target).find((offered) => offered === typed.mode)
    if (!mode) return refuse('mode', formError('required'))
    const figure = figureOf(mode)
    const problem = figure && FIGURES[figure].safeParse(typed[figure]).error?.issues[0]
    if (problem) refuse(figure, problem.message)
  })
export type TermValues = z.output<typeof termRule>

/** What is sent of a term that the rule has accepted. */
export function termRequest(teacherId: number, typed: TermValues): Content<'teachers.setTerm'> {
  const figure = figureOf(typed.mode)
  return {
    teacherId,
    groupId: isMonthly(typed.target) ? null : Number(typed.target),
    mode: typed.mode as TermMode,
    rateBp: figure === 'rate' ? parsePercentBp(typed.rate) : null,
    amountC: figure === 'amount' ? centimesOf(typed.amount) : null,
    validFrom: typed.from,
  }
}
