/*
 * Shows a family's account inside a section that opens on demand. StatementSection holds whether
 * it is open and mounts Statement only then; Statement reads the account and passes its lines to
 * the table and its late amount to the closing sentence, and offers the same account for printing.
 * Receipts named in the lines open in one dialog that the whole table shares.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import type { PayerStatement, StatementLine } from '../../../../shared/answers/reports.ts'
import { DueName } from '../../components/due-text.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PrintActions } from '../../components/print-actions.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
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
import { Bidi } from '../../i18n/isolated.tsx'
import { localName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { call } from '../../lib/call.ts'
import { reading } from '../../lib/readings.ts'
import { ReceiptDialog, useOpenedReceipt } from '../payments/receipt/receipt-dialog.tsx'
import { ReceiptNumber } from '../payments/receipt/receipt-number.tsx'
import { statementKind } from './statement-kind.ts'

/** A family's account from its first due to today. It can be long, so it is read once opened. */
export function StatementSection({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('reports')
  // Mounting is what starts the reading, so a closed section costs no request. Closing unmounts
  // the statement, along with any receipt dialog opened from it.
  const [open, setOpen] = useState(false)
  return (
    <Section
      title={t('statement.title')}
      actions={
        <Button
          type="button"
          variant="outline"
          size="sm"
          aria-expanded={open}
          onClick={() => setOpen(!open)}
        >
          <ChevronDown className={open ? 'rotate-180' : ''} />
          {t(open ? 'statement.hide' : 'statement.show')}
        </Button>
      }
    >
      {open && <Statement payer={payer} />}
    </Section>
  )
}

/**
 * Unlike the month's report, an error here doesn't hide what was read before: if a refresh fails,
 * the note stands above the earlier lines.
 */
function Statement({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('reports')
  // isLoading is true only during a first fetch with no data yet, so a refresh in the background
  // leaves the table in place and shows no loading note.
  const statement = useQuery(reading('reports.familyStatement', { payerId: payer.id }))
  return (
    <div className="flex flex-col gap-3">
      <p className="text-sm paragraph text-ink-2">{t('statement.intro')}</p>
      <ErrorNote error={statement.error} />
      {statement.isLoading && <Loading />}
      {statement.data && (
        <>
          <Lines payer={payer} lines={statement.data.lines} />
          <Late statement={statement.data} />
          <PrintActions
            printVariant="outline"
            printLabel={t('statement.print')}
            send={(destination) =>
              call('print.familyStatement', {
                payerId: payer.id,
                ...(destination === 'pdf' && { destination }),
              })
            }
          />
        </>
      )}
    </div>
  )
}

/**
 * Draws the lines in the order they arrive, without sorting or adding up. Amounts carry their
 * sign, because what is owed and what settles it share one column. The wording comes from
 * statementKind: a line of kind due reads statement.kinds.due, or statement.kinds.fee_due when it
 * belongs to a registration fee.
 */
function Lines({ payer, lines }: { payer: PayerRow; lines: readonly StatementLine[] }) {
  const { t } = useTranslation('reports')
  // Needed to choose between the French and the Arabic name of the offer.
  const { language } = useLanguage()
  // One state serves every receipt number in the table and the single dialog below it, so one
  // receipt is open at a time. Like the other hooks it must stay above the early return, since
  // hooks have to run in the same order on each render.
  const opened = useOpenedReceipt()
  // Just the table gives way to this text; the closing sentence and the print buttons in Statement
  // remain.
  if (lines.length === 0) return <p className="text-sm text-ink-2">{t('statement.none')}</p>
  return (
    <>
      <div className="-mx-4 -mb-3 border-t border-line">
        <Table className="[--amount-width:9ch]">
          <TableHeader>
            <TableRow>
              <TableHead>{t('statement.date')}</TableHead>
              <TableHead>{t('statement.what')}</TableHead>
              <TableHead>{t('statement.student')}</TableHead>
              <TableHead>{t('statement.month')}</TableHead>
              <TableHead className="text-end">{t('statement.amount')}</TableHead>
              <TableHead>{t('statement.receipt')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {lines.map((line, at) => (
              <TableRow key={at}>
                <TableCell>
                  <Day date={line.date} />
                </TableCell>
                <TableCell>{t(statementKind(line))}</TableCell>
                <TableCell className="whitespace-normal">
                  <Bidi>{line.studentName}</Bidi>
                </TableCell>
                <TableCell className="whitespace-normal">
                  <Bidi>{localName(line.offerNameFr, line.offerNameAr, language)}</Bidi>
                  <div className="text-xs text-ink-2">
                    <DueName due={line} />
                  </div>
                </TableCell>
                <TableCell className="text-end">
                  <Money centimes={line.amountC} signed />
                </TableCell>
                <TableCell>
                  {line.receipt && (
                    <ReceiptNumber receipt={line.receipt} payer={payer} opened={opened} />
                  )}
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      </div>
      <ReceiptDialog {...opened.dialog} />
    </>
  )
}

/**
 * Closes the account with what is overdue. The same test picks the text and the colour, so they
 * can't disagree: 45000 centimes late gives the warning, 0 gives the calm sentence.
 */
function Late({ statement: { lateC, today } }: { statement: PayerStatement }) {
  const { t } = useTranslation('reports')
  // The date is the today that came with the statement and not the clock of the screen, so it
  // matches the day the amount was worked out for.
  return (
    <p className={`-mx-4 border-t border-line px-4 pt-3 paragraph ${lateC > 0 ? 'text-warn' : ''}`}>
      <Sentence
        text={t(lateC > 0 ? 'statement.late' : 'statement.nothingLate')}
        parts={{ date: <Day date={today} />, amount: <Money centimes={lateC} /> }}
      />
    </p>
  )
}
