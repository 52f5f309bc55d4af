import { useState } from 'react'

import { forgetGuide, inGuide } from '../features/guided-start/guide-memory.ts'
import { SetupPending } from '../features/guided-start/setup-pending.tsx'
import { useStatus } from '../lib/app-status.ts'
import { loaded } from '../lib/loaded.ts'
import { AppShell } from './shell/app-shell.tsx'

const GuidedStart = loaded(
  async () => (await import('../features/guided-start/guided-start.tsx')).GuidedStart,
)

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
