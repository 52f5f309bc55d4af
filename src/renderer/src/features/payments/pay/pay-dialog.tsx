/*
 * Runs a payment through three steps inside one dialog. The choosing step fills a draft, going on
 * turns it into a summary with an id, and the checking step submits that summary through the
 * payment hook. The hook sits in the outer component and outlives the dialog's content, while
 * draft and summary sit in the inner one and vanish with it. The current step is not stored but
 * follows from the result and the summary.
 */
import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../../shared/answers/people.ts'
import { StepBars } from '../../../components/step-bars.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '../../../components/ui/dialog.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useStatus } from '../../../lib/app-status.ts'
import { newClientId } from '../../../lib/write.ts'
import { CASH_TYPED } from '../method.ts'
import { CheckStep } from './check-step.tsx'
import type { Draft } from './checked.ts'
import { ChooseStep } from './choose-step.tsx'
import { PaidStep } from './paid-step.tsx'
import { type PaySummary, usePayment } from './payment.ts'

export interface PayDialogProps {
  payer: PayerRow
  /** Starts with a paper receipt of that day. */
  paperDate: string | null
  open: boolean
  onClose: () => void
  /** Where the focus goes on closing. */
  finalFocus: () => HTMLElement | null
}

/** Takes one payment of one family: choose, check with the family, hand over the receipt. */
export function PayDialog({ payer, paperDate, open, onClose, finalFocus }: PayDialogProps) {
  // Held out here because `keepOpen` needs `pending`. As it survives closing, it is reset once
  // closing is complete; a reset at the start would drop the result while the dialog is still
  // visible and show the checking step again.
  const payment = usePayment(payer.id)
  return (
    <Dialog
      open={open}
      keepOpen={payment.pending}
      disablePointerDismissal
      onOpenChange={(next) => !next && onClose()}
      onOpenChangeComplete={(isOpen) => !isOpen && payment.reset()}
    >
      <DialogContent
        showCloseButton={false}
        finalFocus={finalFocus}
        className="gap-0 p-0 sm:max-w-264 md:h-180 md:overflow-clip"
      >
        <PaySteps payer={payer} paperDate={paperDate} payment={payment} onClose={onClose} />
      </DialogContent>
    </Dialog>
  )
}

/**
 * The order is that of the bars, as `indexOf` gives the current one. Each name is also the end of
 * a translation key under `pay.steps`.
 */
const STEPS = ['choose', 'check', 'receipt'] as const

/** Lives as long as the dialog is open, and forgets everything with it. */
function PaySteps({
  payer,
  paperDate,
  payment,
  onClose,
}: Pick<PayDialogProps, 'payer' | 'paperDate' | 'onClose'> & {
  payment: ReturnType<typeof usePayment>
}) {
  const { t } = useTranslation('payments')
  const { bizDate } = useStatus()
  // Kept here rather than in `ChooseStep`, which is unmounted while checking, so that going back
  // finds the ticks again. Without a `paperDate`, paper is off and its date starts at the business
  // date.
  const [draft, setDraft] = useState<Draft>({
    selected: new Set(),
    paperOn: paperDate !== null,
    paper: { date: paperDate ?? bizDate, no: '' },
    method: CASH_TYPED,
  })
  // The `clientId` is made once, on leaving the choice. Another try with the same summary carries
  // the same id; going back and on again makes a new one.
  const [summary, setSummary] = useState<PaySummary | null>(null)
  // The result is asked first, since the summary is still set after a payment went through.
  const step = payment.result ? 'receipt' : summary ? 'check' : 'choose'

  return (
    <>
      <header className="flex flex-wrap items-center gap-x-4 gap-y-3 border-b border-line py-3 ps-3 pe-5">
        <DialogClose asChild>
          <Button
            type="button"
            variant="ghost"
            size="icon"
            aria-label={t('pay.back')}
            disabled={payment.pending}
          >
            <ArrowLeft className="turns" />
          </Button>
        </DialogClose>
        <DialogTitle className="min-w-0 flex-1 p-0">
          <span className="block text-sm font-normal text-ink-2">{t('pay.title')}</span>{' '}
          <Bidi>{payer.name}</Bidi>
        </DialogTitle>
        <StepBars
          label={t('pay.steps.label')}
          steps={STEPS.map((name) => t(`pay.steps.${name}`))}
          current={STEPS.indexOf(step)}
          className="w-99"
        />
      </header>
      {payment.result ? (
        <PaidStep result={payment.result} onFinish={onClose} />
      ) : summary ? (
        <CheckStep
          summary={summary}
          payment={payment}
          onBack={() => {
            // The hook outlives the checking step, so the outcome of a failed try is cleared here,
            // before another summary is made.
            payment.reset()
            setSummary(null)
          }}
        />
      ) : (
        <ChooseStep
          payerId={payer.id}
          draft={draft}
          onDraft={(changes) => setDraft((current) => ({ ...current, ...changes }))}
          onNext={(checked) => setSummary({ ...checked, clientId: newClientId() })}
        />
      )}
    </>
  )
}
