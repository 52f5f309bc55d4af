/*
 * Opens one receipt in a dialog and moves between its details and the cancelling step.
 * `useOpenedReceipt` belongs to the screen: `show` records the receipt and the element to return
 * to, and `dialog` carries that state to `ReceiptDialog`. The cancelling step and its write live
 * in `ReceiptDialog`, above the content, so that closing can be held back while the write runs.
 * After a successful cancel the dialog stays open and shows the details again with the new status.
 */
import { ReceiptText, X } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ReceiptStatus } from '../../../../../shared/answers/receipts.ts'
import { ErrorNote, Loading } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogTitle,
} from '../../../components/ui/dialog.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useReceipt } from '../money-readings.ts'
import { CancelStep } from './cancel-step.tsx'
import { type Cancel, useCancel } from './cancel.ts'
import { PrintButtons } from './print-buttons.tsx'
import { ReceiptDetails, ReceiptState } from './receipt-details.tsx'

/**
 * What a list already knows of a receipt, enough to give the dialog a title and a payer before the
 * rest is read.
 */
export interface ReceiptToOpen {
  id: number
  /** Shown while the receipt is read. */
  number: string
  /**
   * Not shown: cancelling needs it to tell whose money has changed.
   */
  payerId: number
  payerName: string
}

/** For a screen whose receipts open: `ReceiptDialog` takes its `dialog`. */
export function useOpenedReceipt() {
  // Kept apart from `open`: closing leaves the receipt in place, so the content does not vanish
  // while the dialog is still closing.
  const [receipt, setReceipt] = useState<ReceiptToOpen | null>(null)
  const [open, setOpen] = useState(false)
  const opener = useRef<Element>(null)
  return {
    openId: open ? receipt?.id : undefined,
    /** The focus goes back to `from` when the dialog closes. */
    show: (next: ReceiptToOpen, from = document.activeElement) => {
      // Taken at the time of opening, because the focus moves into the dialog afterwards.
      opener.current = from
      setReceipt(next)
      setOpen(true)
    },
    dialog: {
      receipt,
      open,
      onClose: () => setOpen(false),
      // The opener may have left the page in the meantime, for example when its list was drawn
      // again. The result is then false instead of an element that can no longer take the focus.
      finalFocus: () =>
        opener.current instanceof HTMLElement && opener.current.isConnected && opener.current,
    },
  }
}

type ReceiptDialogProps = ReturnType<typeof useOpenedReceipt>['dialog']

/** A receipt written before, read again at each opening, to print once more or to cancel. */
export function ReceiptDialog({ receipt, open, onClose, finalFocus }: ReceiptDialogProps) {
  const [cancelling, setCancelling] = useState(false)
  // Success leaves the step but does not reset the write, because `cancel.done` still decides
  // where the focus goes in the details.
  const cancel = useCancel(receipt, () => setCancelling(false))
  // Resets the write together with the step, so an error from one attempt does not greet the next
  // one, or the next receipt.
  const leaveCancelling = () => {
    setCancelling(false)
    cancel.reset()
  }
  return (
    <Dialog
      open={open}
      keepOpen={cancel.pending}
      onOpenChange={(next, details) => {
        // Opening is the work of `show`, so only closing is handled here.
        if (next) return
        // Escape inside the cancelling step goes back one step and keeps the dialog open; any
        // other way of closing, or Escape in the details, closes it.
        if (!cancelling || details.reason !== 'escape-key') return onClose()
        // Stops the dialog's own handling of the key, which would otherwise close it.
        details.cancel()
        leaveCancelling()
      }}
      onOpenChangeComplete={(isOpen) => !isOpen && leaveCancelling()}
    >
      {receipt && (
        <DialogContent showCloseButton={false} finalFocus={finalFocus} className="sm:max-w-160">
          <OpenReceipt
            receipt={receipt}
            cancelling={cancelling}
            cancel={cancel}
            onCancelling={() => setCancelling(true)}
            onBack={leaveCancelling}
          />
        </DialogContent>
      )}
    </Dialog>
  )
}

interface OpenReceiptProps {
  receipt: ReceiptToOpen
  cancelling: boolean
  cancel: Cancel
  onCancelling: () => void
  onBack: () => void
}

function OpenReceipt({ receipt, cancelling, cancel, onCancelling, onBack }: OpenReceiptProps) {
  const { t } = useTranslation(['payments', 'common'])
  const { data, error } = useReceipt(receipt.id)
  // Until the receipt is read it is taken as valid, which affects just the colour of the edge: the
  // header gets no status before there is data.
  const status = data?.status ?? 'valid'
  // The coloured edge and the hidden description are the same for each state of the dialog, so
  // they are added here. The edge follows the status unless a caller gives its own.
  const frame = (content: ReactNode, edge = status === 'valid' ? 'bg-ok-dot' : 'bg-mute-line') => (
    <>
      <div aria-hidden className={`-mx-5 -mt-5 h-0.75 shrink-0 ${edge}`} />
      <DialogDescription className="sr-only">
        {t('pay.payer')} <Bidi>{receipt.payerName}</Bidi>
      </DialogDescription>
      {content}
    </>
  )

  // Comes before the check for errors, so that a failed new reading does not take away a step
  // already under way.
  if (cancelling && data) {
    return frame(<CancelStep receipt={data} cancel={cancel} onBack={onBack} />, 'bg-bad-dot')
  }
  // An error wins even over data from an earlier reading, so the details are not shown as current
  // when they could not be confirmed.
  if (error || !data) {
    return frame(
      <>
        <ReceiptHeader number={receipt.number} />
        {error ? <ErrorNote error={error} /> : <Loading />}
        <DialogFooter>
          <DialogClose asChild>
            <Button type="button" variant="outline">
              {t('common:actions.close')}
            </Button>
          </DialogClose>
        </DialogFooter>
      </>,
    )
  }
  // The focus starts on the first print button. After a cancel it goes to the close button
  // instead, since the button that began the step is no longer there.
  return frame(
    <>
      <ReceiptHeader number={data.number} status={status} focused={cancel.done} />
      <ReceiptDetails receipt={data} />
      <DialogFooter className="sm:block">
        <PrintButtons
          receiptId={data.id}
          copy="duplicate"
          autoFocus={!cancel.done}
          aside={
            status === 'valid' && (
              <Button type="button" variant="destructive" size="sm" onClick={onCancelling}>
                {t('receipt.cancel.action')}
              </Button>
            )
          }
        />
      </DialogFooter>
    </>,
  )
}

function ReceiptHeader({
  number,
  status,
  focused = false,
}: {
  number: string
  status?: ReceiptStatus
  /** Puts the focus on the close button. */
  focused?: boolean
}) {
  const { t } = useTranslation(['payments', 'common'])
  // Without a status, as during loading, the tile has the colours of a valid receipt.
  const tile = status && status !== 'valid' ? 'bg-mute-fill text-mute' : 'bg-ok-fill text-ok'
  return (
    <header className="flex items-center gap-3">
      <span aria-hidden className={`grid size-9 place-items-center rounded-lg ${tile}`}>
        <ReceiptText />
      </span>
      <DialogTitle className="p-0">
        <span className="block text-sm font-normal text-ink-2">{t('receipt.title')}</span>{' '}
        <Ltr>{number}</Ltr>
      </DialogTitle>
      {status && <ReceiptState status={status} />}
      <DialogClose asChild>
        <Button
          type="button"
          variant="ghost"
          size="icon-sm"
          aria-label={t('common:actions.close')}
          autoFocus={focused}
          className="ms-auto"
        >
          <X />
        </Button>
      </DialogClose>
    </header>
  )
}
