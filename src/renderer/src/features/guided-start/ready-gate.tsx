import { useState } from 'react'

import { loaded } from '../../app/loaded.ts'
import { AppShell } from '../../app/shell/app-shell.tsx'
import { useStatus } from '../../app/status.ts'
import { forgetGuide, inGuide } from './guide-memory.ts'
import { SetupPending } from './setup-pending.tsx'

const GuidedStart = loaded(async () => (await import('./guided-start.tsx')).GuidedStart)

/** Whoever is logged in finds the pages once the centre was started. */
export function ReadyGate() {
  const { user, setupDone } = useStatus()
  const [finished, setFinished] = useState(false)

  if (user?.role !== 'admin') return setupDone ? <AppShell /> : <SetupPending />
  // The first cash day already counts as the start, one step before the admin has ended it.
  if (finished || (setupDone && !inGuide(user.id))) return <AppShell />
  return (
    <GuidedStart
      onFinished={() => {
        forgetGuide()
        setFinished(true)
      }}
    />
  )
}
