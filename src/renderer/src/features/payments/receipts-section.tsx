/*
 * Lists the receipts of one payer, a few at first, with a button that shows the rest. The section
 * reads the list and settles which state to draw: error, loading, empty or table. The table gets
 * the rows already cut to length, and holds the state of the one dialog that its numbers open.
 */
import { ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import type { ReceiptSummary } from '../../../../shared/answers/receipts.ts'
import { NameList } from '../../components/name-list.tsx'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { usePayerReceipts } from './money-readings.ts'
import { ReceiptState, ReceiptTotal } from './receipt/receipt-details.tsx'
import { ReceiptDialog, useOpenedReceipt } from './receipt/receipt-dialog.tsx'
import { ReceiptNumber } from './receipt/receipt-number.tsx'

/** How many receipts are shown before the person asks for all. */
const SHOWN = 5

/** The receipts of a family, the newest first. */
export function ReceiptsSection({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('payments')
  // The rows are kept in the order of this reading. Nothing here sorts them, so the short list is
  // simply its first entries.
  const receipts = usePayerReceipts(payer.id)
  // Shortening is done on the screen alone: the full list is already read, and the button asks for
  // nothing more.
  const [all, setAll] = useState(false)
  // Zero both while loading and for an empty list, so the checks below look at `data` before they
  // look at the count. With 8 receipts, 5 rows are shown and the button offers all 8; with exactly
  // 5 there is no button.
  const count = receipts.data?.length ?? 0
  return (
    <Section
      title={t('receipts.title')}
      flush={count > 0 && !receipts.error}
      actions={
        count > SHOWN && (
          <Button
            type="button"
            variant="link"
            size="sm"
            aria-expanded={all}
            onClick={() => setAll(!all)}
          >
            {all ? (
              t('receipts.fewer')
            ) : (
              <span>
                {t('receipts.all')} <Ltr>{count}</Ltr>
              </span>
            )}
          </Button>
        )
      }
    >
      {receipts.error ? (
        <ErrorNote error={receipts.error} />
      ) : !receipts.data ? (
        <Loading />
      ) : count === 0 ? (
        <EmptyState icon={<ReceiptText />} title={t('receipts.none')} compact>
          {t('receipts.noneHint')}
        </EmptyState>
      ) : (
        <ReceiptsTable payer={payer} receipts={receipts.data.slice(0, all ? count : SHOWN)} />
      )}
    </Section>
  )
}

/**
 * Draws the rows it is given and knows nothing of those held back.
 */
function ReceiptsTable({
  payer,
  receipts,
}: {
  payer: PayerRow
  receipts: readonly ReceiptSummary[]
}) {
  const { t } = useTranslation('payments')
  // One state and one dialog serve the whole table. Each number calls the same `show`, so opening
  // another receipt replaces the one before, and the dialog stands outside the table because it
  // belongs to no single row.
  const opened = useOpenedReceipt()
  return (
    <>
      <Table className="[--amount-width:9ch]">
        <TableHeader>
          <TableRow>
            <TableHead>{t('receipts.number')}</TableHead>
            <TableHead>{t('receipts.date')}</TableHead>
            <TableHead>{t('receipts.students')}</TableHead>
            <TableHead>{t('receipts.status')}</TableHead>
            <TableHead className="text-end">{t('receipts.total')}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {receipts.map((receipt) => (
            <TableRow key={receipt.id}>
              <TableCell>
                <ReceiptNumber receipt={receipt} payer={payer} opened={opened} />
              </TableCell>
              <TableCell>
                <Day date={receipt.paidOn} />
              </TableCell>
              <TableCell className="whitespace-normal">
                <NameList names={receipt.studentNames} />
              </TableCell>
              <TableCell>
                <ReceiptState status={receipt.status} />
              </TableCell>
              <TableCell className="text-end">
                <ReceiptTotal receipt={receipt} />
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
      <ReceiptDialog {...opened.dialog} />
    </>
  )
}
