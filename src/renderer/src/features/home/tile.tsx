import type { ReactNode } from 'react'
import { Link } from 'react-router'

import { KindMark } from '../../components/kind-mark.tsx'
import type { Tone } from '../../components/tone.ts'
import { Ltr } from '../../i18n/isolated.tsx'

export interface TileProps {
  /** The page that the figure sums up. */
  to: string
  icon: ReactNode
  tone: Tone
  label: ReactNode
  /** Missing while it isn't known. */
  value: ReactNode
  foot?: ReactNode
}

/** One large figure, which leads to its page. */
export const Tile = ({ to, icon, tone, label, value, foot }: TileProps) => (
  <Link
    to={to}
    className="flex min-w-0 flex-col gap-1 rounded-xl bg-surface px-4 pt-4 pb-3 shadow-card transition hover:-translate-y-px hover:shadow-raised"
  >
    <span className="mb-1 flex items-center gap-2.5 text-sm font-medium text-ink-2">
      <KindMark tone={tone}>{icon}</KindMark>
      {label}
    </span>
    <span className="h-8 text-4xl">{value || '—'}</span>
    <span className="min-h-4.5 text-sm text-ink-2">{foot}</span>
  </Link>
)

export const TileRow = ({ children }: { children: ReactNode }) => (
  <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-4">{children}</div>
)

/** A count, then what is counted. */
export const FigureWithUnit = ({ value, unit }: { value: number; unit: ReactNode }) => (
  <>
    <Ltr>{value}</Ltr> <span data-slot="unit">{unit}</span>
  </>
)
