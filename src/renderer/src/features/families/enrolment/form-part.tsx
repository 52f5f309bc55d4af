/*
 * Lays out one numbered step of a form: a mark, a heading and the step's own fields. It keeps no
 * state, since the caller passes both the place of the part and the step where the form stands.
 */
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import { StepMark } from '../../../components/step-panel.tsx'

export interface FormPartProps {
  /** Its place among the steps, from 0. */
  at: number
  /** The step where the form stands. */
  step: number
  title: string
  children: ReactNode
}

/** One numbered part of a form. */
export function FormPart({ at, step, title, children }: FormPartProps) {
  const { t } = useTranslation('people')
  const titleId = useId()
  // With `step` at 1, the part at 0 is done, the one at 1 is current and the one at 2 is still to
  // do.
  const state = at < step ? 'done' : at === step ? 'current' : 'todo'
  return (
    <section aria-labelledby={titleId} className="flex gap-3">
      <StepMark aria-hidden number={at + 1} state={state} />
      <div className="flex min-w-0 flex-1 flex-col gap-2">
        <h3
          id={titleId}
          className={`leading-6 font-semibold ${state === 'todo' ? 'text-ink-2' : ''}`}
        >
          {title}
          {state === 'done' && <span className="sr-only"> ({t('enrol.done')})</span>}
        </h3>
        {children}
      </div>
    </section>
  )
}
