import type { ReactNode, Ref } from 'react'

export interface PageHeaderProps {
  title: ReactNode
  /** A line above the title. */
  eyebrow?: ReactNode
  subtitle?: ReactNode
  /** A state, beside the title. */
  badge?: ReactNode
  actions?: ReactNode
  /** Gives the heading, for a page that moves the focus to it. */
  titleRef?: Ref<HTMLHeadingElement>
}

export const PageHeader = ({
  title,
  eyebrow,
  subtitle,
  badge,
  actions,
  titleRef,
}: PageHeaderProps) => (
  <header className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
    <div className="flex min-w-0 flex-col gap-0.5">
      {eyebrow && <div className="text-sm text-ink-2">{eyebrow}</div>}
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <h1 ref={titleRef} tabIndex={-1} className="text-3xl">
          {title}
        </h1>
        {badge}
      </div>
      {subtitle && <div className="text-ink-2">{subtitle}</div>}
    </div>
    {actions && <div className="flex flex-wrap items-center gap-3">{actions}</div>}
  </header>
)
