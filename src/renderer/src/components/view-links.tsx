/*
 * Draws the links between the views of a page, as segments or as underlined tabs. The caller works
 * out the addresses and which view is current; no state is kept here. Both navs mark that link
 * with `aria-current`, which tells screen readers and, in the tabs, also drives the styling.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'

import { Ltr } from '../i18n/isolated.tsx'

/** One view of a page, kept in a query parameter of the page's own address. */
export interface ViewLink {
  /**
   * Also serves as the React key, so two links of one nav must not share an address.
   */
  to: string
  label: ReactNode
  current: boolean
  /** Replaces the address, so that going back leaves the page. */
  replace?: boolean
  icon?: ReactNode
}

/**
 * Generic so that the tabs can ask for links with a count while the segments take plain ones.
 */
interface NavProps<Item> {
  /** Names the views for screen readers. */
  label: string
  links: readonly Item[]
  className?: string
}

export const SegmentedNav = ({ label, links, className }: NavProps<ViewLink>) => (
  <nav data-slot="segments" aria-label={label} className={className}>
    {links.map((link) => (
      <Link
        key={link.to}
        to={link.to}
        replace={link.replace}
        aria-current={link.current ? 'page' : undefined}
      >
        <Icon>{link.icon}</Icon>
        {link.label}
      </Link>
    ))}
  </nav>
)

/**
 * A count of 0 is shown; leaving it undefined hides the badge. The links' negative bottom margin
 * lays their border over the nav's line, so the current tab's underline covers it.
 */
export const TabsNav = ({
  label,
  links,
  className = '',
}: NavProps<ViewLink & { count?: number }>) => (
  <nav
    aria-label={label}
    className={`flex flex-wrap gap-x-6 border-b border-line-strong ${className}`}
  >
    {links.map((link) => (
      <Link
        key={link.to}
        to={link.to}
        replace={link.replace}
        aria-current={link.current ? 'page' : undefined}
        className="-mb-px flex h-9 items-center gap-1.5 border-b-2 border-transparent font-medium whitespace-nowrap text-ink-2 transition-colors hover:text-ink aria-[current=page]:border-primary aria-[current=page]:font-semibold aria-[current=page]:text-ink"
      >
        <Icon>{link.icon}</Icon>
        {link.label}
        {link.count !== undefined && (
          <>
            {' '}
            <Ltr className="rounded-full bg-press px-1.5 text-xs font-semibold text-ink-2 tabular-nums">
              {link.count}
            </Ltr>
          </>
        )}
      </Link>
    ))}
  </nav>
)

/**
 * Without an icon no span is drawn, which would otherwise take up a gap in the link's row. The
 * icon is hidden from screen readers since the label says the same.
 */
const Icon = ({ children }: { children: ReactNode }) =>
  children && (
    <span aria-hidden className="[&>svg]:size-4">
      {children}
    </span>
  )
