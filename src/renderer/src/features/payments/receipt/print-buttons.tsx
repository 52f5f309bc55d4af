/*
 * Offers three ways to put a receipt on paper or in a file, all through one action. The buttons
 * differ only in the printer and destination they pass; the receipt and the kind of copy are added
 * in one place. Once an original has gone out, the labels, the note and the next request all turn
 * to duplicates.
 */
import { FileDown, Printer } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Sent } from '../../../../../shared/types/channels.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { PrintNote } from '../../../components/print-actions.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { call, codeOf } from '../../../lib/call.ts'
import { useAction } from '../../../lib/submission.ts'

export interface PrintButtonsProps {
  receiptId: number
  /** A new receipt has its original to give; of one opened later, every copy is a duplicate. */
  copy: 'new' | 'duplicate'
  /** Puts the focus on the first button. */
  autoFocus?: boolean
  /** Ends the line under the buttons. */
  aside?: ReactNode
}

/** Prints a receipt. Which copy really goes out as the original, the host alone decides. */
export function PrintButtons({ receiptId, copy, autoFocus, aside }: PrintButtonsProps) {
  const { t } = useTranslation(['payments', 'common'])
  // Lasts as long as this component stays mounted. It matters only for a new receipt, as the other
  // kind starts out as a duplicate.
  const [originalOut, setOriginalOut] = useState(false)
  const isOriginal = copy === 'new' && !originalOut
  // A PDF whose saving was cancelled gave nobody a copy, so the next one may still be asked for as
  // the original. Any other success counts as the original being out, and `out ||` keeps it so: a
  // PDF cancelled after a ticket was printed does not bring the original back.
  const print = useAction(
    (to: Pick<Sent<'print.receipt'>, 'printer' | 'destination'>) =>
      call('print.receipt', { receiptId, copy: isOriginal ? 'original' : 'duplicate', ...to }),
    ({ pdf }) => setOriginalOut((out) => out || pdf !== 'cancelled'),
  )
  // Shared by the three buttons, so while one job runs they all show as pending.
  const button = { pending: print.pending, className: 'grow' }
  return (
    // Beside a new receipt the notes come above, so that no button moves from under the pointer.
    <div className={`flex gap-2 ${copy === 'new' ? 'flex-col-reverse' : 'flex-col'}`}>
      <div className="flex flex-wrap gap-2">
        <ActionButton
          {...button}
          autoFocus={autoFocus}
          onClick={() => void print.run({ printer: 'ticket' })}
        >
          {!print.pending && <Printer />}
          {t(isOriginal ? 'receipt.print.ticket' : 'receipt.print.reprintTicket')}
        </ActionButton>
        <ActionButton
          {...button}
          variant="outline"
          aria-label={t(isOriginal ? 'receipt.print.a5' : 'receipt.print.reprintA5')}
          onClick={() => void print.run({ printer: 'office' })}
        >
          {!print.pending && <Printer />}
          {t('receipt.print.a5Short')}
        </ActionButton>
        <ActionButton
          {...button}
          variant="outline"
          onClick={() => void print.run({ printer: 'office', destination: 'pdf' })}
        >
          {!print.pending && <FileDown />}
          {t('common:print.pdf')}
        </ActionButton>
      </div>
      {(!isOriginal || aside) && (
        <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1 text-sm text-ink-2">
          {!isOriginal && (
            <span>
              <Sentence
                text={t('receipt.print.duplicate')}
                parts={{ stamp: <Stamp>{t('receipt.print.stamp')}</Stamp> }}
              />
            </span>
          )}
          {aside}
        </div>
      )}
      <PrintNote action={print} printed={t('receipt.print.sent')} />
      {printFailed(print.error) && (
        <p className="text-sm paragraph text-ink-2">{t('receipt.print.kept')}</p>
      )}
    </div>
  )
}

/**
 * Drawn with a border to look like the mark the sentence speaks of.
 */
const Stamp = ({ children }: { children: ReactNode }) => (
  <span className="rounded-sm border border-line-strong px-1 text-xs font-semibold">
    {children}
  </span>
)

/**
 * Picks out the two refusals that concern the printer itself. Only these add the line under the
 * error; other errors are left to `PrintNote`.
 */
const printFailed = (refusal: unknown) =>
  ['printer_not_set', 'printer_error'].includes(codeOf(refusal))
