import type { ReactNode } from 'react'

/** A card in the middle of the page, with what is asked on it. */
export const StepCard = ({ children }: { children: ReactNode }) => (
  <div className="mx-auto flex w-full max-w-160 flex-col overflow-clip rounded-xl bg-surface text-center shadow-card">
    {children}
  </div>
)

export const StepFoot = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap justify-center gap-3 border-t border-line bg-sunken px-4 py-4">
    {children}
  </div>
)
