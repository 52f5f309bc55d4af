/*
 * Lists the newest receipts of the open cash day as buttons that open a receipt in a dialog. The
 * day gives each receipt's id, number and time, but not the payer, so each line reads its own
 * receipt for the name. One dialog serves the whole list: its state is held by the card and passed
 * to the lines, which open it and mark themselves as expanded.
 */
import { ReceiptText } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { instantParts } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useReceipt } from '../payments/money-readings.ts'
import { ReceiptDialog, useOpenedReceipt } from '../payments/receipt/receipt-dialog.tsx'
import { HomeCard } from './home-card.tsx'
import { useCashDay } from './readings.ts'
import { type DayReceipt, receiptsOfDay } from './secretary-day.ts'

const RECEIPTS_SHOWN = 3

/** The last receipts of the open cash day, to open again; never their amounts. */
export function LastReceipts() {
  const { t } = useTranslation('shell')
  const { status, day } = useCashDay()
  const opened = useOpenedReceipt()
  // receiptsOfDay sorts the newest first, so the cut must come after it: of five receipts, the two
  // oldest are dropped.
  const receipts = day ? receiptsOfDay(day).slice(0, RECEIPTS_SHOWN) : []
  // Strictly null, because an undefined status means that nothing is read yet. "None" is said only
  // when the day was read and has no receipts, or when no day is open.
  const isNone = day ? receipts.length === 0 : status?.open === null
  return (
    <HomeCard title={t('home.receipts.title')} to="/cash" link={t('nav.cash')}>
      {isNone ? (
        <p className="flex items-center gap-2 px-4 py-3 text-ink-2">
          <ReceiptText aria-hidden />
          {t('home.receipts.none')}
        </p>
      ) : (
        receipts.length > 0 && (
          <ul className="divide-y divide-row-line">
            {receipts.map((receipt) => (
              <li key={receipt.id}>
                <ReceiptLine receipt={receipt} opened={opened} />
              </li>
            ))}
          </ul>
        )
      )}
      <ReceiptDialog {...opened.dialog} />
    </HomeCard>
  )
}

interface ReceiptLineProps {
  receipt: DayReceipt
  /**
   * Shared by all lines, so opening one receipt replaces the one shown before.
   */
  opened: ReturnType<typeof useOpenedReceipt>
}

/** The receipt itself tells whose it is. */
function ReceiptLine({ receipt: { id, number, atMs }, opened }: ReceiptLineProps) {
  const { t } = useTranslation('payments')
  // Until the payer is read the button is disabled and shows an ellipsis; the `payer!` in the
  // click handler relies on that.
  const payer = useReceipt(id).data?.payer
  return (
    <button
      type="button"
      disabled={!payer}
      aria-haspopup="dialog"
      aria-expanded={opened.openId === id}
      className="flex w-full items-center gap-3 px-4 py-2 text-start -outline-offset-2 transition-colors enabled:cursor-pointer enabled:hover:bg-canvas"
      onClick={() => opened.show({ id, number, payerId: payer!.id, payerName: payer!.name })}
    >
      <span className="sr-only">{t('receipts.open')}</span>
      <Ltr className="text-link tabular-nums">{number}</Ltr>
      <Bidi className="cut min-w-0 flex-1">{payer?.name ?? '…'}</Bidi>
      <Ltr className="text-sm text-ink-2 tabular-nums">{instantParts(atMs).time}</Ltr>
    </button>
  )
}
