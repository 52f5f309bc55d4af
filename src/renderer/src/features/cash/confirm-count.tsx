/*
 * Asks for a last look at the counted amount before the page writes it. It holds no state: the
 * page passes in the amount, the progress and the error, and gets back either a confirmation or
 * the wish to correct. Escape does the same as the correction button.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ConfirmButton } from '../../components/confirm-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { StepCard, StepFoot } from './step-card.tsx'
import { shortDate } from './when.tsx'

interface ConfirmCountProps {
  bizDate: string
  /**
   * In centimes; shown large and also handed to the confirm button.
   */
  countedC: number
  pending: boolean
  error: unknown
  onConfirm: () => void
  onFix: () => void
}

/** Shows the count alone, before it is written for good. */
export function ConfirmCount({
  bizDate,
  countedC,
  pending,
  error,
  onConfirm,
  onFix,
}: ConfirmCountProps) {
  const { t } = useTranslation(['cash', 'shell'])
  // The status paragraph stays in place while it is empty, because screen readers announce a text
  // that appears in a live region more reliably than a region that appears with its text.
  return (
    <div
      onKeyDown={(event) => {
        // The key bubbles up from whatever has the focus inside this step. While the write is
        // pending it is ignored, just as the correction button is disabled: the count may be
        // written already.
        if (event.key !== 'Escape' || pending) return
        event.preventDefault()
        onFix()
      }}
    >
      <StepCard>
        <div className="flex flex-col items-center gap-3 px-8 py-10">
          <StepHeading level={2} className="text-lg">
            {t('close.confirmTitle')}
          </StepHeading>
          <Money centimes={countedC} className="text-5xl" />
          <p className="paragraph text-ink-2">
            <Sentence
              text={t('close.confirmBody')}
              parts={{ date: <Ltr>{shortDate(bizDate)}</Ltr> }}
            />
          </p>
          <p role="status" className="text-sm text-ink-2">
            {pending && t('close.pending')}
          </p>
          <ErrorNote error={error} />
        </div>
        <StepFoot>
          <Button
            variant="ghost"
            size="lg"
            aria-keyshortcuts="Escape"
            disabled={pending}
            onClick={onFix}
          >
            {t('close.fix')}
            <Kbd aria-hidden>{t('shell:keys.escape')}</Kbd>
          </Button>
          <ConfirmButton size="lg" amountC={countedC} pending={pending} onClick={onConfirm}>
            {!pending && <Check />}
            {t('close.confirm')}
          </ConfirmButton>
        </StepFoot>
      </StepCard>
    </div>
  )
}
