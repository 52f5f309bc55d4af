import { Lock, Wallet } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { EmptyState } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { countedAmount } from './amount-rules.ts'
import { AmountSteps } from './amount-steps.tsx'
import { useCashWrite } from './cash-writes.ts'

/** In place of the day until the admin has counted what is in the box. */
export function StartCash() {
  const { t } = useTranslation('cash')
  if (!useIsAdmin()) {
    return (
      <Section title={t('start.secretaryTitle')}>
        <EmptyState compact icon={<Lock />} title={t('start.secretaryTitle')}>
          {t('start.secretaryBody')}
        </EmptyState>
      </Section>
    )
  }
  return (
    <div className="relative overflow-clip rounded-xl shadow-card before:absolute before:inset-x-0 before:z-1 before:h-0.75 before:bg-primary">
      <Section
        title={
          <span className="flex items-center gap-2">
            <Wallet aria-hidden className="text-primary" />
            {t('start.title')}
          </span>
        }
        description={t('start.body')}
      >
        <StartSteps />
      </Section>
    </div>
  )
}

export interface StartStepsProps {
  onStarted?: () => void
  /** Told whether an amount waits for its confirmation. */
  onWaiting?: (waits: boolean) => void
}

/** Counts the box for the first time. The cash is started once the status says so. */
export function StartSteps({ onStarted, onWaiting }: StartStepsProps) {
  const { t } = useTranslation('cash')
  const write = useCashWrite('cash.start', (openingC: number) => ({ openingC }), onStarted)
  return (
    <AmountSteps
      write={write}
      onWaiting={onWaiting}
      rule={countedAmount}
      label={t('start.amount')}
      hint={t('start.amountHint')}
      nextLabel={t('start.next')}
      title={t('start.confirmTitle')}
      body={t('start.confirmBody')}
      fixLabel={t('start.fix')}
      confirmLabel={t('start.confirm')}
    />
  )
}
