/*
 * Holds the search box in a dialog and carries out what was picked there: opening a receipt in its
 * own dialog, or going to a page. A pick is noted in a ref, the palette is closed, and only when
 * the closing is complete does afterClosing act on it. That order keeps the two dialogs from
 * standing over each other.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'

import type { ReceiptView } from '../../../../shared/answers/receipts.ts'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { focusMain } from '../../lib/main-area.ts'
import { receiptReading } from '../payments/money-readings.ts'
import { ReceiptDialog, useOpenedReceipt } from '../payments/receipt/receipt-dialog.tsx'
import { SearchBox } from './search-box.tsx'

export interface PaletteProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** The one search of the window: a receipt, a family, a student, or what is done most often. */
export function Palette({ open, onOpenChange }: PaletteProps) {
  const { t } = useTranslation('shell')
  const client = useQueryClient()
  const navigate = useNavigate()
  const opened = useOpenedReceipt()
  // Null means closed without a pick. Only then does finalFocus let the dialog give the focus
  // back.
  const chosen = useRef<ReceiptView | 'page'>(null)
  const opener = useRef<Element>(null)
  // The focused element has to be read before the dialog takes the focus, hence a layout effect.
  // The choice of the last opening is cleared too, or a plain dismissal would repeat it.
  useLayoutEffect(() => {
    if (!open) return
    chosen.current = null
    opener.current = document.activeElement
  }, [open])

  const close = (choice: ReceiptView | 'page') => {
    chosen.current = choice
    onOpenChange(false)
  }
  const afterClosing = () => {
    const choice = chosen.current
    if (choice === 'page') {
      // As after a link of the sidebar, the next Tab is in the page, unless it took the focus itself.
      if (!document.activeElement?.closest('main')) focusMain()
    } else if (choice) {
      const { id, number, payer } = choice
      // The element focused before the palette opened is passed on, since the option that was
      // picked is gone by now.
      opened.show({ id, number, payerId: payer.id, payerName: payer.name }, opener.current)
    }
  }
  return (
    <>
      <Dialog
        open={open}
        onOpenChange={onOpenChange}
        onOpenChangeComplete={(isOpen) => !isOpen && afterClosing()}
      >
        <DialogContent
          showCloseButton={false}
          className="mt-18 gap-0 p-0 sm:max-w-155"
          finalFocus={() => chosen.current === null}
        >
          <DialogTitle className="sr-only">{t('top.search')}</DialogTitle>
          <DialogDescription className="sr-only">{t('palette.hint')}</DialogDescription>
          <SearchBox
            onReceipt={(receipt) => {
              // Puts the receipt already found into the cache, so whatever reads it under this key
              // has it at once.
              client.setQueryData(receiptReading(receipt.id).queryKey, receipt)
              close(receipt)
            }}
            onPage={(address) => {
              close('page')
              void navigate(address)
            }}
          />
        </DialogContent>
      </Dialog>
      <ReceiptDialog {...opened.dialog} />
    </>
  )
}
