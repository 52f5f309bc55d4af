import { Info } from 'lucide-react'
import type { ReactNode } from 'react'

interface MonthHeaderProps {
  title: ReactNode
  /** The month shown, which is what people look for. */
  month: ReactNode
  state?: ReactNode
  intro: ReactNode
  actions?: ReactNode
}

/** The head of a page about one month at a time. */
export const MonthHeader = ({ title, month, state, intro, actions }: MonthHeaderProps) => (
  <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-3">
    <div className="flex min-w-0 flex-col gap-0.5">
      <h1 className="text-sm font-normal text-ink-2">{title}</h1>
      <div className="-ms-2 flex flex-wrap items-center gap-x-3 gap-y-1">
        {month}
        {state}
      </div>
      <p className="flex items-start gap-1.5 text-sm paragraph text-ink-2">
        <Info aria-hidden className="mt-px size-3.5 shrink-0" />
        {intro}
      </p>
    </div>
    {actions}
  </header>
)
