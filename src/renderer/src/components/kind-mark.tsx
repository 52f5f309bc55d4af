import type { ReactNode } from 'react'

import type { Tone } from './tone.ts'

/** An icon in its tile: tells the kinds of a list apart at a glance, beside their names. */
export const KindMark = ({ tone, children }: { tone: Tone; children: ReactNode }) => (
  <span
    aria-hidden
    data-tone={tone}
    className="grid size-7 shrink-0 place-items-center rounded-sm bg-(--tone-fill) text-(--tone)"
  >
    {children}
  </span>
)
