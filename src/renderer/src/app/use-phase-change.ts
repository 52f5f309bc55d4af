import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'

import type { Phase } from '../../../shared/answers/core.ts'
import { forgetGuide } from '../features/guided-start/guide-memory.ts'
import { forgetRefusedRestore } from '../features/restore/refused-restore.ts'
import { useIssuedCode } from '../features/sign-in/issued-code.tsx'
import { dropReadings } from '../lib/readings.ts'
import { forgetUnansweredWrites } from '../lib/write.ts'

const WITH_A_PERSON: readonly (Phase | undefined)[] = ['ready', 'recovery_sheet', 'locked']

/**
 * Once the screen of a new phase is drawn, takes away what must not outlive the person at the desk.
 * A lock keeps the address and the ids of writes without an answer: the same person comes back.
 */
export function usePhaseChange(phase: Phase | undefined) {
  const client = useQueryClient()
  const navigate = useNavigate()
  const issuedCode = useIssuedCode()
  const last = useRef<Phase>(undefined)

  useEffect(() => {
    if (!phase || phase === last.current) return
    const hadPerson = WITH_A_PERSON.includes(last.current)
    last.current = phase
    const hasLeft = phase === 'login' || phase === 'setup'

    // "setup" after somebody was logged in is another database, restored without an admin.
    if (phase === 'login' || phase === 'locked' || (phase === 'setup' && hadPerson)) {
      dropReadings(client, { but: ['app.status'] })
    }
    if (hasLeft) {
      void navigate('/', { replace: true })
      forgetUnansweredWrites()
      forgetRefusedRestore()
      forgetGuide()
    }
    if (phase === 'ready' || (hasLeft && hadPerson)) issuedCode.forget()
  }, [phase, client, navigate, issuedCode])
}
