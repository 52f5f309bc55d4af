import { createContext, type ReactNode, use, useMemo, useState } from 'react'

import type { IssuedCode } from '../../../../shared/answers/core.ts'

interface IssuedCodeMemory {
  issued: IssuedCode | null
  /** It comes from the first set-up. */
  atSetup: boolean
  keep: (issued: IssuedCode, from?: 'setup') => void
  forget: () => void
}

const IssuedCodeContext = createContext<IssuedCodeMemory | null>(null)

/**
 * Holds the recovery code just issued until its sheet is confirmed: the data process keeps only a
 * hash of it, so this is its one plain copy.
 */
export function IssuedCodeProvider({ children }: { children: ReactNode }) {
  const [held, hold] = useState<Pick<IssuedCodeMemory, 'issued' | 'atSetup'>>(NOTHING)
  const memory = useMemo(
    () => ({
      ...held,
      keep: (issued: IssuedCode, from?: 'setup') => hold({ issued, atSetup: from === 'setup' }),
      forget: () => hold(NOTHING),
    }),
    [held],
  )
  return <IssuedCodeContext value={memory}>{children}</IssuedCodeContext>
}

export function useIssuedCode(): IssuedCodeMemory {
  const memory = use(IssuedCodeContext)
  if (!memory) throw new Error('The issued code is known below its provider alone')
  return memory
}

const NOTHING = { issued: null, atSetup: false }
