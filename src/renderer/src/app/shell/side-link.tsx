/*
 * Draws one link of the side navigation: an icon, a label, and either a count or a status dot. The
 * router's address decides whether it is current, and aria-current carries that to both screen
 * readers and the styles. A link to "/" needs no exact to stay unlit on other pages, as isUnder
 * takes nothing to be under the root.
 */
import { type ReactNode, useId } from 'react'
import { Link, useLocation } from 'react-router'

import { StatusDot } from '../../components/status.tsx'
import type { Tone } from '../../components/tone.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { focusMain } from '../../lib/main-area.ts'

export interface SideLinkProps {
  to: string
  icon: ReactNode
  label: string
  /** Current at its very address alone. */
  exact?: boolean
  /** More addresses under which it is current. */
  also?: readonly string[]
  /**
   * Undefined draws no badge and lets the dot show. A 0 would be drawn, so callers with nothing to
   * count pass undefined.
   */
  count?: number | undefined
  /** Says what is counted, for screen readers. */
  countLabel?: string
  /** Grey, for a count that is there every day. */
  quiet?: boolean
  dot?: Tone | undefined
  dotLabel?: string | undefined
}

export function SideLink({
  to,
  icon,
  label,
  exact = false,
  also = [],
  count,
  countLabel,
  quiet = false,
  dot,
  dotLabel,
}: SideLinkProps) {
  const { pathname } = useLocation()
  // Ties the link to its hidden description, which aria-describedby can read although it isn't
  // displayed. The badge itself is aria-hidden, so the count is not told twice.
  const descriptionId = useId()
  // exact holds for "to" alone. With also set to "/health", both "/health" and "/health/1" make
  // the link current.
  const current = isUnder(pathname, to, exact) || also.some((base) => isUnder(pathname, base))
  // A count takes the place of dotLabel, as it does of the dot. It needs countLabel with it, which
  // goes into the text as it is.
  const description = count === undefined ? dotLabel : `${countLabel} ${count}`
  return (
    <Link
      to={to}
      title={label}
      aria-current={current ? 'page' : undefined}
      aria-describedby={description && descriptionId}
      className="group relative flex h-8 items-center gap-2.5 rounded-md px-2.5 font-medium text-ink-2 transition-colors hover:bg-press hover:text-ink aria-[current=page]:bg-surface aria-[current=page]:font-semibold aria-[current=page]:text-ink aria-[current=page]:shadow-raised"
      onClick={focusMain}
    >
      <span
        aria-hidden
        className="group-aria-[current=page]:text-primary [&>svg]:size-4.5 [&>svg]:shrink-0"
      >
        {icon}
      </span>
      <span className="cut flex-1 max-md:sr-only">{label}</span>
      {count !== undefined ? (
        <Ltr
          aria-hidden
          className={`min-w-5 rounded-full px-1.5 text-center text-xs font-semibold tabular-nums max-md:absolute max-md:-end-1.5 max-md:-top-1 max-md:px-1 ${quiet ? 'bg-press text-ink-2' : 'bg-attn-fill text-attn'}`}
        >
          {count}
        </Ltr>
      ) : (
        dot && <StatusDot tone={dot} />
      )}
      {description && (
        <span id={descriptionId} hidden>
          {description}
        </span>
      )}
    </Link>
  )
}

/** "/families/12" is under "/families", and "/families-old" is not. */
export const isUnder = (path: string, base: string, exact = false) =>
  path === base || (!exact && base !== '/' && path.startsWith(`${base}/`))
