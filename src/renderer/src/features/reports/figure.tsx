import type { ReactNode } from 'react'

import type { Tone } from '../../components/tone.ts'

interface FigureProps {
  title: ReactNode
  /** Marks the figure that the others explain. */
  tone?: Tone
  hint: ReactNode
  children: ReactNode
}

/** One figure of a card that is cut by hairlines. */
export const Figure = ({ title, tone, hint, children }: FigureProps) => (
  <div
    data-tone={tone}
    className={`border-t-3 bg-surface px-4 pt-2.5 pb-3 ${tone ? 'border-(--tone-dot)' : 'border-transparent'}`}
  >
    <h2 className="text-sm font-normal text-ink-2">{title}</h2>
    <p>{children}</p>
    <p className="min-h-4.5 text-sm text-ink-2">{hint}</p>
  </div>
)

interface FigureCardProps {
  /** The place of the main figure, which is wider. */
  main: 'first' | 'last'
  children: ReactNode
}

export const FigureCard = ({ main, children }: FigureCardProps) => (
  <div
    className={`grid gap-px overflow-clip rounded-xl bg-line shadow-card ${main === 'first' ? 'sm:grid-cols-[1.4fr_1fr_1fr]' : 'sm:grid-cols-[1fr_1fr_1.4fr]'}`}
  >
    {children}
  </div>
)
