import { useRef, useState } from 'react'

import { drawLogo, type LogoProblem } from './draw-logo.ts'

/** What becomes of the logo when the centre is saved: a PNG in base64, none any more, or no change. */
export type LogoChange = string | null | undefined

export interface LogoDraft {
  change: LogoChange
  problem: LogoProblem | undefined
  pick: (file: File | undefined) => Promise<void>
  remove: () => void
  /** Gives up a choice, also one that is still being drawn. */
  cancel: () => void
}

/** The logo being chosen. Drawing it takes a moment, in which the admin may choose again. */
export function useLogoDraft(change: LogoChange, set: (change: LogoChange) => void): LogoDraft {
  const [problem, setProblem] = useState<LogoProblem>()
  const choices = useRef(0)
  const choose = (next: LogoChange) => {
    setProblem(undefined)
    set(next)
    return (choices.current += 1)
  }
  return {
    change,
    problem,
    pick: async (file) => {
      // A removal asked for before stands until there is a new logo.
      const choice = choose(change === null ? null : undefined)
      if (!file) return
      const logo = await drawLogo(file)
      if (choice !== choices.current) return
      if ('png' in logo) set(logo.png)
      else setProblem(logo.problem)
    },
    remove: () => void choose(null),
    cancel: () => void choose(undefined),
  }
}
