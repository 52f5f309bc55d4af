import { Check, CircleAlert } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { codeOf } from '../lib/call.ts'
import { keepInView } from '../lib/into-view.ts'
import { useErrorText } from '../lib/use-error-text.ts'
import { Skeleton } from './ui/skeleton.tsx'

/** The place of something still being read. */
export function Loading() {
  const { t } = useTranslation()
  return (
    <div aria-busy className="flex flex-col gap-2.5 py-1">
      <span className="sr-only">{t('states.loading')}</span>
      <Skeleton className="w-full max-w-100" />
      <Skeleton className="w-4/5 max-w-80" />
      <Skeleton className="w-3/5 max-w-60" />
    </div>
  )
}

export interface EmptyStateProps {
  icon: ReactNode
  title: ReactNode
  children?: ReactNode
  action?: ReactNode
  /** Lower, for a card among others. */
  compact?: boolean
}

/** What a list shows that was read and holds nothing. */
export const EmptyState = ({ icon, title, children, action, compact }: EmptyStateProps) => (
  <div
    className={`flex flex-col items-center gap-2 px-4 text-center ${compact ? 'py-4' : 'py-12'}`}
  >
    <span
      aria-hidden
      className="mb-1 grid size-9 place-items-center rounded-lg bg-press text-ink-2 [&>svg]:size-4.5"
    >
      {icon}
    </span>
    <p className="font-semibold">{title}</p>
    {children && (
      <div className="max-w-80 text-sm paragraph text-balance text-ink-2">{children}</div>
    )}
    {action && <div className="mt-2">{action}</div>}
  </div>
)

/** Words that say why something can't be done. They come into view by themselves. */
export const Refusal = ({ className = '', ...props }: Omit<ComponentProps<'p'>, 'ref'>) => (
  <p
    {...props}
    ref={keepInView}
    role="alert"
    className={`scroll-my-3 text-sm paragraph text-bad ${className}`}
  />
)

export interface ErrorNoteProps {
  error: unknown
  /** For what is looked for on a disk: the usual words speak of an item of a list. */
  notFound?: string | undefined
}

/** Why a request was refused; nothing without a refusal. */
export function ErrorNote({ error, notFound }: ErrorNoteProps) {
  const textOf = useErrorText()
  if (!error) return null
  const text = notFound && codeOf(error) === 'not_found' ? notFound : textOf(error)
  return (
    <Refusal key={text} className="flex items-start gap-2">
      <CircleAlert aria-hidden className="mt-px shrink-0" />
      {text}
    </Refusal>
  )
}

export const DoneNote = ({ children }: { children: ReactNode }) => (
  <div className="flex items-start gap-2 text-sm">
    <Check aria-hidden className="mt-px shrink-0 text-ok" />
    <p role="status" className="paragraph">
      {children}
    </p>
  </div>
)
