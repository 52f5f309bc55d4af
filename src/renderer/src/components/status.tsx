/*
 * Shows a state as a coloured pill or a bare dot. Both put the tone in `data-tone` and draw with
 * CSS variables such as `--tone`, so no colour is chosen here.
 */
import type { ReactNode } from 'react'

import type { Tone } from './tone.ts'

export interface StatusPillProps {
  tone: Tone
  /** Without its dot. */
  plain?: boolean
  /**
   * Has to carry the state in words, as the dot is empty for a screen reader.
   */
  children: ReactNode
}

export const StatusPill = ({ tone, plain = false, children }: StatusPillProps) => (
  <span
    data-tone={tone}
    className="inline-flex h-5.5 shrink-0 items-center gap-1.5 rounded-full bg-(--tone-fill) px-2 align-middle text-xs font-semibold whitespace-nowrap text-(--tone) tabular-nums"
  >
    {!plain && <span className="size-1.5 rounded-full bg-current" />}
    {children}
  </span>
)

/** Always beside words that say the state. */
export const StatusDot = ({ tone }: { tone: Tone }) => (
  <span
    aria-hidden
    data-tone={tone}
    className="inline-block size-2 shrink-0 rounded-full bg-(--tone-dot) ring-3 ring-(--tone-fill)"
  />
)
