import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { Ltr } from '../i18n/isolated.tsx'

export interface StepPanelProps {
  /** Names the region for screen readers. */
  label: string
  /** A heading, unless the screen has one of its own. */
  title: ReactNode
  quote: ReactNode
  listLabel: string
  foot: ReactNode
  /** None of the steps is where the person stands. */
  faded?: boolean
  /** The steps in their order. */
  children: ReactNode
}

/** Beside a front screen: what is done, what is open and what comes. */
export const StepPanel = ({
  label,
  title,
  quote,
  listLabel,
  foot,
  faded = false,
  children,
}: StepPanelProps) => (
  <section
    aria-label={label}
    className="flex w-full flex-col gap-6 rounded-2xl bg-surface p-5 shadow-card"
  >
    <div className="flex flex-col gap-1">
      <div className="text-xl">{title}</div>
      <p className="text-sm paragraph text-ink-2">{quote}</p>
    </div>
    <ol aria-label={listLabel} className={`flex flex-col gap-4 ${faded ? '**:text-ink-3' : ''}`}>
      {children}
    </ol>
    <p className="mt-auto text-sm paragraph text-ink-2">{foot}</p>
  </section>
)

export interface PanelStepProps {
  /** From 1. */
  number: number
  state: 'done' | 'current' | 'todo'
  title: ReactNode
  /** For a step that can be opened again. */
  onOpen?: (() => void) | undefined
  /** A second line. */
  children?: ReactNode
}

export function PanelStep({ number, state, title, onOpen, children }: PanelStepProps) {
  const { t } = useTranslation('setup')
  const name = (
    <>
      {title}
      {state === 'done' && <span className="sr-only"> ({t('steps.done')})</span>}
    </>
  )
  return (
    <li
      aria-current={state === 'current' ? 'step' : undefined}
      className="group relative flex items-start gap-3"
    >
      <StepMark number={number} state={state} />
      <div className="min-w-0 pt-0.5">
        <div className="text-ink-2 group-aria-[current=step]:font-semibold group-aria-[current=step]:text-ink">
          {onOpen ? (
            <button
              type="button"
              className="cursor-pointer text-start after:absolute after:inset-0 hover:text-ink hover:underline"
              onClick={onOpen}
            >
              {name}
            </button>
          ) : (
            name
          )}
        </div>
        {children && <div className="text-sm text-ink-3">{children}</div>}
      </div>
    </li>
  )
}

interface StepMarkProps extends Pick<PanelStepProps, 'number' | 'state'> {
  'aria-hidden'?: boolean
}

/** The step's number in a disc, or a tick once it is done. */
export const StepMark = ({ number, state, ...props }: StepMarkProps) => (
  <span
    {...props}
    className={`grid size-6 shrink-0 place-items-center rounded-full text-xs font-semibold ${MARKS[state]}`}
  >
    {state === 'done' ? <Check aria-hidden className="size-3.5 stroke-3" /> : <Ltr>{number}</Ltr>}
  </span>
)

const MARKS = {
  done: 'bg-ok-fill text-ok',
  current: 'bg-primary text-white',
  todo: 'bg-press text-ink-2',
}
