/*
 * Shows the outcome of a payment: number, total, method and payer at the side, the receipt's
 * details in the main pane. It holds no state and reads everything from the receipt in the result,
 * not from what was typed in the earlier steps.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { Pieces } from '../../../components/pieces.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { Money } from '../../../i18n/money.tsx'
import { MethodText } from '../method-text.tsx'
import { PrintButtons } from '../receipt/print-buttons.tsx'
import { ReceiptDetails } from '../receipt/receipt-details.tsx'
import { Panes } from './panes.tsx'
import type { PayResult } from './payment.ts'

export interface PaidStepProps {
  /**
   * With `already` set, this submission wrote no receipt: an earlier one was found that pays the
   * same dues. It is shown in the same way, with a notice added.
   */
  result: PayResult
  /**
   * `PayDialog` passes its own `onClose` here, so finishing ends the whole dialog.
   */
  onFinish: () => void
}

/** The receipt that was written, ready to be printed. */
export function PaidStep({ result: { receipt, already }, onFinish }: PaidStepProps) {
  // The buttons sit in `sideFoot`, outside the scrolling part, so they stay in view however long
  // the side gets.
  const { t } = useTranslation('payments')
  return (
    <Panes
      side={
        <>
          <span
            aria-hidden
            className="mt-2 mb-3 grid size-9 animate-pop place-items-center rounded-full bg-ok-fill text-ok"
          >
            <Check className="size-5" />
          </span>
          <h3>
            <span className="block font-normal text-ink-2">{t('pay.done.title')}</span>{' '}
            <Ltr className="text-4xl">{receipt.number}</Ltr>
          </h3>
          <p className="mt-1">
            <Pieces>
              <Money centimes={receipt.totalC} />
              <MethodText method={receipt.method} />
              <Bidi>{receipt.payer.name}</Bidi>
            </Pieces>
          </p>
          {already && (
            <p role="status" className="mt-3 paragraph text-warn">
              {t('pay.already')}
            </p>
          )}
        </>
      }
      sideFoot={
        <>
          <PrintButtons receiptId={receipt.id} copy="new" autoFocus />
          <Button type="button" variant="link" onClick={onFinish}>
            {t('pay.done.finish')}
          </Button>
        </>
      }
    >
      <section aria-label={t('receipt.title')}>
        <ReceiptDetails receipt={receipt} />
      </section>
    </Panes>
  )
}
