/*
 * Draws a receipt's number as a button that hands the receipt and its payer to the screen's
 * opened-receipt state. It holds no state itself; the dialog is drawn by whoever owns `opened`.
 */
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../../shared/answers/people.ts'
import type { ReceiptSummary } from '../../../../../shared/answers/receipts.ts'
import { Ltr } from '../../../i18n/isolated.tsx'
import type { useOpenedReceipt } from './receipt-dialog.tsx'

export interface ReceiptNumberProps {
  receipt: Pick<ReceiptSummary, 'id' | 'number'>
  payer: Pick<PayerRow, 'id' | 'name'>
  /**
   * Shared by the numbers of one list, so `aria-expanded` is true just for the receipt whose
   * dialog is open.
   */
  opened: ReturnType<typeof useOpenedReceipt>
}

/** The number of a receipt, which opens it. */
export function ReceiptNumber({ receipt: { id, number }, payer, opened }: ReceiptNumberProps) {
  const { t } = useTranslation('payments')
  return (
    <button
      type="button"
      aria-haspopup="dialog"
      aria-expanded={opened.openId === id}
      className="cursor-pointer text-link tabular-nums hover:underline"
      onClick={() => opened.show({ id, number, payerId: payer.id, payerName: payer.name })}
    >
      <span className="sr-only">{t('receipts.open')} </span>
      <Ltr>{number}</Ltr>
    </button>
  )
}
