/*
 * Puts the start of the cash into the guide. The step can end in two ways: StartSteps calls
 * `onNext` itself once it has started the cash, or, if the status says that it was started before,
 * a note and Next appear. While the status is loading or couldn't be read, Next stays hidden.
 */
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { DoneNote, ErrorNote, Loading } from '../../../components/notes.tsx'
import { useRead } from '../../../lib/readings.ts'
import { StartSteps } from '../../cash/start-cash.tsx'
import type { StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm } from '../step-form.tsx'

export function CashStep(step: StepProps) {
  const { t } = useTranslation(['setup', 'cash'])
  const { data: status, error, isPending } = useRead('cash.status')
  // Set by StartSteps; while it is true, the way back is taken away.
  const [waits, setWaits] = useState(false)
  return (
    <GuideStepForm
      {...step}
      plain
      title={t('guide.cash.title')}
      lead={t('cash:start.body')}
      hideNext={!status?.started}
      onBack={waits ? undefined : step.onBack}
      onSubmit={step.onNext}
    >
      {isPending && <Loading />}
      <ErrorNote error={error} />
      {status?.started && <DoneNote>{t('guide.cash.done')}</DoneNote>}
      {status && !status.started && (
        <GuideCard>
          <StartSteps onStarted={step.onNext} onWaiting={setWaits} />
        </GuideCard>
      )}
    </GuideStepForm>
  )
}
