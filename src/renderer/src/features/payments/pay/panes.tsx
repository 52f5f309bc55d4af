import type { ReactNode } from 'react'

export interface PanesProps {
  /** What is paid. */
  children: ReactNode
  foot?: ReactNode
  /** The amount. */
  side: ReactNode
  /** The step's main button, which keeps its place from step to step. */
  sideFoot: ReactNode
}

/** The two sides of a step. What is above a foot scrolls, the foot never does. */
export const Panes = ({ children, foot, side, sideFoot }: PanesProps) => (
  <div className="grid min-h-0 flex-1 md:grid-cols-[minmax(0,1fr)_330px] md:grid-rows-[minmax(0,1fr)]">
    <div className="flex min-h-0 flex-col">
      <div className="min-h-0 flex-1 overflow-y-auto p-5">{children}</div>
      {foot && <div className="border-t border-line px-5 py-3">{foot}</div>}
    </div>
    <div className="flex min-h-0 flex-col border-line bg-sunken max-md:border-t md:border-s">
      <div className="min-h-0 flex-1 overflow-y-auto px-5 py-3">{side}</div>
      <div className="flex flex-col gap-3 border-t border-line px-5 py-3">{sideFoot}</div>
    </div>
  </div>
)
