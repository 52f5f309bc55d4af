import { type ReactNode, type Ref, useId } from 'react'

export interface SectionProps {
  title: ReactNode
  /** 2 is a card, 3 a plain part of one. */
  level?: 2 | 3
  /** For a card that stands under more headings than the page's. */
  heading?: 'h2' | 'h3' | 'h4'
  icon?: ReactNode
  description?: ReactNode
  actions?: ReactNode
  /** Gives the heading, for a page that moves the focus to it. */
  titleRef?: Ref<HTMLHeadingElement>
  /** Lets a table run from edge to edge. */
  flush?: boolean
  footer?: ReactNode
  bodyClassName?: string
  children?: ReactNode
}

export function Section({
  title,
  level = 2,
  heading: Heading = `h${level}` as const,
  icon,
  description,
  actions,
  titleRef,
  flush = false,
  footer,
  bodyClassName = '',
  children,
}: SectionProps) {
  const titleId = useId()
  const hasBody = children !== undefined && children !== null && children !== false
  const head = (
    <>
      {/* A description takes more lines before the actions drop below it. */}
      <div className={`flex min-w-0 gap-2.5 ${description ? 'flex-1 basis-50' : ''}`}>
        {icon && (
          <span aria-hidden className="mt-0.5 shrink-0 text-ink-2">
            {icon}
          </span>
        )}
        <div className="flex min-w-0 flex-col">
          <Heading
            ref={titleRef}
            id={titleId}
            tabIndex={-1}
            className={level === 2 ? 'text-lg' : 'font-semibold'}
          >
            {title}
          </Heading>
          {description && <p className="text-sm paragraph text-ink-2">{description}</p>}
        </div>
      </div>
      {actions && <div className="flex flex-wrap items-center gap-3">{actions}</div>}
    </>
  )

  if (level === 3) {
    return (
      <section aria-labelledby={titleId} className="flex flex-col gap-3">
        <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">{head}</div>
        {hasBody && <div className={bodyClassName}>{children}</div>}
      </section>
    )
  }
  return (
    <section
      aria-labelledby={titleId}
      className="flex flex-col overflow-clip rounded-xl bg-surface shadow-card"
    >
      <div
        className={`flex min-h-12 flex-wrap items-center justify-between gap-x-4 gap-y-2 px-4 py-2 ${hasBody ? 'border-b border-line' : ''}`}
      >
        {head}
      </div>
      {hasBody && <div className={`grow ${flush ? '' : 'p-4'} ${bodyClassName}`}>{children}</div>}
      {footer && <div className="border-t border-line bg-sunken px-4 py-2">{footer}</div>}
    </section>
  )
}
