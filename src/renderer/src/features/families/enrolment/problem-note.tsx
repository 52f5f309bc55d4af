import { useTranslation } from 'react-i18next'

import { Refusal } from '../../../components/notes.tsx'
import { AppError } from '../../../lib/call.ts'
import { useErrorText } from '../../../lib/use-error-text.ts'
import type { EnrolmentField, EnrolmentProblem } from './rules.ts'

export interface ProblemNoteProps {
  problem: EnrolmentProblem | undefined
  field: EnrolmentField
  id?: string
}

/** What is wrong with a part of the form; a field says by itself that it can't be read. */
export function ProblemNote({ problem, field, id }: ProblemNoteProps) {
  const { t } = useTranslation('people')
  const textOf = useErrorText()
  if (problem?.field !== field || 'form' in problem) return null
  return (
    <Refusal id={id}>
      {'code' in problem
        ? textOf(new AppError(problem.code, problem.params))
        : t('enrol.offerRequired')}
    </Refusal>
  )
}

/** For a field's own `error`. */
export const formProblem = (problem: EnrolmentProblem | undefined, field: EnrolmentField) =>
  problem?.field === field && 'form' in problem ? problem.form : undefined
