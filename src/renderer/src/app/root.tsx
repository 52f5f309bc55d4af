/*
 * Reads `app.status` and draws the screen that belongs to its phase. Until there is a status it
 * shows the starting screen, and after a failed reading the failure screen with a retry. The
 * status is handed down through `StatusContext`, so the screens below work from the same reading
 * that chose them.
 */
import { type ComponentType, Suspense } from 'react'

import type { Phase } from '../../../shared/answers/core.ts'
import { FrontFrame } from '../components/front-frame.tsx'
import { Loading } from '../components/notes.tsx'
import { LockScreen } from '../features/sign-in/lock-screen.tsx'
import { LoginScreen } from '../features/sign-in/login-screen.tsx'
import { StatusContext } from '../lib/app-status.ts'
import { call } from '../lib/call.ts'
import { loaded } from '../lib/loaded.ts'
import { useAppEvents, useRead } from '../lib/readings.ts'
import { useAction } from '../lib/submission.ts'
import { FailureScreen } from './failures.tsx'
import { useNewDay } from './use-new-day.ts'
import { usePhaseChange } from './use-phase-change.ts'

/**
 * `Record<Phase, …>` makes a phase without a screen a type error. The lazy screens are created
 * once, out here: made during a render, they would be new components each time and lose their
 * state.
 */
const SCREENS: Record<Phase, ComponentType> = {
  setup: loaded(async () => (await import('../features/first-run/setup-wizard.tsx')).SetupWizard),
  recovery_sheet: loaded(
    async () => (await import('../features/sign-in/recovery-sheet-screen.tsx')).RecoverySheetScreen,
  ),
  login: LoginScreen,
  locked: LockScreen,
  ready: loaded(async () => (await import('./ready-gate.tsx')).ReadyGate),
}

/** The phase gate: the one screen for the phase that the data process reports. */
export function Root() {
  const status = useRead('app.status')
  const retry = useAction(async () => {
    // Whether or not a fresh start could be asked for, the new reading says what is true.
    await call('app.retryStart', {}).catch(() => undefined)
    await status.refetch()
  })
  // These hooks stand above the early returns because React needs the same hooks in each render;
  // the phase is therefore undefined until the first status arrives.
  useAppEvents()
  useNewDay()
  usePhaseChange(status.data?.phase)

  // A running retry is tested before the error, so the old failure gives way to the starting
  // screen at once.
  if (retry.pending || status.isPending) return <Starting />
  if (status.error) {
    return <FailureScreen error={status.error} onRetry={() => void retry.run()} />
  }
  const Screen = SCREENS[status.data.phase]
  return (
    <StatusContext value={status.data}>
      <Suspense fallback={<Starting />}>
        <Screen />
      </Suspense>
    </StatusContext>
  )
}

const Starting = () => (
  <FrontFrame className="max-w-100">
    <Loading />
  </FrontFrame>
)
