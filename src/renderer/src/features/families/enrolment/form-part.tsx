import { Check } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import { Ltr } from '../../../i18n/isolated.tsx'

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
  const state = at < step ? 'done' : at === step ? 'current' : 'todo'
  return (
    <section aria-labelledby={titleId} className="flex gap-3">
      <span
        aria-hidden
        className={`grid size-6 shrink-0 place-items-center rounded-full text-xs font-semibold ${MARKS[state]}`}
      >
        {state === 'done' ? <Check className="size-3.5 stroke-3" /> : <Ltr>{at + 1}</Ltr>}
      </span>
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

const MARKS = {
  done: 'bg-ok-fill text-ok',
  current: 'bg-primary text-white',
  todo: 'bg-press text-ink-2',
}
