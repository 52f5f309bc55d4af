/*
 * Draws the guided start: a panel that lists the steps, and beside it either the open step or the
 * restore step. The position, the furthest position reached and the confirmed steps live in the
 * guide memory; this component holds a copy as state and sets it again from what the memory's
 * functions return. A step reports its success through `onNext`, which confirms it and may move
 * on, while the panel, the way back and the end step move through `go`. The end is drawn apart
 * from the other steps because it takes two more callbacks.
 */
import { type ComponentType, useLayoutEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { FrontFrame } from '../../components/front-frame.tsx'
import { PanelStep, StepPanel } from '../../components/step-panel.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { Alarms } from '../alarms/alarms.tsx'
import { RestoreStep } from '../first-run/restore-step.tsx'
import { forgetRefusedRestore, refusedRestore } from '../restore/refused-restore.ts'
import { guideMemory, inGuide, rememberConfirmed, rememberStep } from './guide-memory.ts'
import { GUIDE_STEPS, type GuideStep, type StepProps } from './guide-steps.ts'
import { CashStep } from './steps/cash-step.tsx'
import { CentreStep } from './steps/centre-step.tsx'
import { EndStep } from './steps/end-step.tsx'
import { ListsStep } from './steps/lists-step.tsx'
import { MonthsStep } from './steps/months-step.tsx'
import { PaymentsStep } from './steps/payments-step.tsx'
import { PrintersStep } from './steps/printers-step.tsx'
import { ReceiptsStep } from './steps/receipts-step.tsx'
import { SecretaryStep } from './steps/secretary-step.tsx'

/**
 * The Record makes the type check fail when a step of the guide has no component here. Only the
 * end may be absent.
 */
const STEPS: Record<Exclude<GuideStep, 'end'>, ComponentType<StepProps>> = {
  centre: CentreStep,
  printers: PrintersStep,
  receipts: ReceiptsStep,
  months: MonthsStep,
  payments: PaymentsStep,
  lists: ListsStep,
  secretary: SecretaryStep,
  cash: CashStep,
}

/** Takes the admin of a new centre through what its first working day needs. */
export function GuidedStart({ onFinished }: { onFinished: () => void }) {
  const { t } = useTranslation('setup')
  // Hooks can't be skipped, so without a user the memory is asked for with the id 0.
  const userId = useStatus().user?.id ?? 0
  // The memory is read once, at the first render. A later change has to go through `setMemory`, or
  // the screen keeps showing the old position.
  const [{ at, reached, confirmed }, setMemory] = useState(() => guideMemory(userId))
  // The window may have locked while the backup was being restored.
  const [restoring, setRestoring] = useState(() => refusedRestore() !== undefined)

  // A layout effect runs before the browser paints, so a new step doesn't flash at the scroll
  // position of the one before.
  useLayoutEffect(() => {
    window.scrollTo(0, 0)
  }, [at, restoring])

  // A position outside the list falls back to the centre step.
  const step = GUIDE_STEPS[at] ?? 'centre'
  // Moving to a step also closes the restore step, which would otherwise go on covering the step
  // just chosen in the panel.
  const go = (position: number) => {
    setMemory(rememberStep(userId, position))
    setRestoring(false)
  }
  const onNext = () => {
    // A step's last answer may come after the admin has opened another one, or has left.
    if (!inGuide(userId)) return
    // `step` and `at` are those of the render that made this callback. If the answer for position
    // 2 comes while 4 is open, `memory.at` is 4: step 2 is confirmed and 4 stays open. Had the
    // memory still been at 2, position 3 would open.
    const memory = rememberConfirmed(userId, step)
    setMemory(memory.at === at ? rememberStep(userId, at + 1) : memory)
  }
  const props: StepProps = {
    index: at,
    confirmed: confirmed.includes(step),
    onNext,
    onBack: at > 0 ? () => go(at - 1) : undefined,
  }
  const Step = step === 'end' ? undefined : STEPS[step]

  return (
    <FrontFrame
      sub={t('guide.title')}
      panel={<GuidePanel {...{ at, reached, confirmed }} onGo={go} />}
      // From the top down, so that a step that grows with its answers stays where it is.
      className={`mb-auto ${restoring ? 'max-w-180' : 'max-w-160'}`}
    >
      {restoring ? (
        <RestoreStep
          onBack={() => {
            // The initial state of `restoring` asks for a refused restore, so it is forgotten
            // here; else a later mount would open the restore step again.
            forgetRefusedRestore()
            setRestoring(false)
          }}
        />
      ) : (
        <>
          <Alarms className="" onRestore={() => setRestoring(true)} />
          {Step ? (
            <Step {...props} />
          ) : (
            <EndStep
              {...props}
              onGo={(name) => go(GUIDE_STEPS.indexOf(name))}
              onFinished={onFinished}
            />
          )}
        </>
      )}
    </FrontFrame>
  )
}

interface GuidePanelProps {
  at: number
  /**
   * Steps up to this position, itself included, can be opened from the panel. With `reached` 3 and
   * `at` 1, positions 0, 2 and 3 can be clicked.
   */
  reached: number
  confirmed: readonly GuideStep[]
  onGo: (position: number) => void
}

function GuidePanel({ at, reached, confirmed, onGo }: GuidePanelProps) {
  const { t } = useTranslation('setup')
  const stateOf = (step: GuideStep, position: number) => {
    if (position === at) return 'current'
    return confirmed.includes(step) ? 'done' : 'todo'
  }
  return (
    <StepPanel
      label={t('panel.label')}
      title={<h1>{t('guide.title')}</h1>}
      quote={t('guide.quote')}
      listLabel={t('guide.label')}
      foot={t('guide.foot')}
    >
      {GUIDE_STEPS.map((step, position) => (
        <PanelStep
          key={step}
          number={position + 1}
          state={stateOf(step, position)}
          title={t(`guide.steps.${step}`)}
          onOpen={position <= reached && position !== at ? () => onGo(position) : undefined}
        />
      ))}
    </StepPanel>
  )
}
