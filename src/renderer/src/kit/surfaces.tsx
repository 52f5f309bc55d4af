/*
 * Shows the larger blocks that screens are built from: alerts, sections, facts, notes, a table and
 * amounts of money. Everything is fed with fixed sample values, and nothing here asks the data
 * process for anything. Printing is imitated by a timer, and the error notes get errors built on
 * the spot. The table of families is a component of its own, placed among the other blocks.
 */
import { ReceiptText, TriangleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { Avatar } from '../components/avatar.tsx'
import { Fact, Facts } from '../components/facts.tsx'
import { DoneNote, EmptyState, ErrorNote, Loading } from '../components/notes.tsx'
import { PrintActions } from '../components/print-actions.tsx'
import { Section } from '../components/section.tsx'
import { Sentence } from '../components/sentence.tsx'
import { StatusPill } from '../components/status.tsx'
import { SupplierContact } from '../components/supplier-contact.tsx'
import { Alert, AlertDescription, AlertTitle } from '../components/ui/alert.tsx'
import { Button } from '../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCaption,
  TableCell,
  TableFooter,
  TableHead,
  TableHeader,
  TableRow,
} from '../components/ui/table.tsx'
import { Instant, Milliseconds, Person, Size, YesNo } from '../components/values.tsx'
import { Bidi, Ltr } from '../i18n/isolated.tsx'
import { Money } from '../i18n/money.tsx'
import { AppError } from '../lib/call.ts'
import { useWords } from './words.ts'

/**
 * Each variant is drawn once with the same content, so only the look differs. The alerts are given
 * the role `note`, since the role `alert` would have screen readers announce samples as urgent.
 */
const ALERTS = ['destructive', 'warn', 'info', 'ok'] as const
/**
 * Months count from 0 in `Date.UTC`, so 10 is November: this is 12 November 2026 at 17:34 UTC, in
 * milliseconds, the same on whatever machine the page runs.
 */
const NOV_12 = Date.UTC(2026, 10, 12, 17, 34)

export function Surfaces() {
  const { t } = useTranslation()
  const words = useWords()
  // Several values are chosen as cases: an instant that is `null` beside a real one, an error with
  // parameters beside one without, and a signed positive amount beside a negative one. Amounts are
  // whole centimes, so 231 500 stands for 2 315,00. Both errors are made without a request, which
  // leaves their `ofWrite` undefined.
  return (
    <div className="grid items-start gap-4 lg:grid-cols-2">
      {ALERTS.map((variant) => (
        <Alert key={variant} variant={variant} role="note">
          <TriangleAlert />
          <AlertTitle>{words.alarm}</AlertTitle>
          <AlertDescription>
            <p>{words.alarmBody}</p>
            <SupplierContact supplier={{ name: 'Atlas Info', phone: '0522112233' }} />
          </AlertDescription>
        </Alert>
      ))}
      <Families />
      <Section
        title={words.backups}
        description={words.alarmBody}
        actions={
          <>
            <StatusPill tone="ok">{words.upToDate}</StatusPill>
            <Button asChild variant="link" size="sm">
              <a href="#open">{words.open}</a>
            </Button>
          </>
        }
        footer={
          <PrintActions
            size="sm"
            printVariant="outline"
            printLabel={words.receipt}
            send={(destination) =>
              new Promise((answer) => {
                // `setTimeout` hands its third argument to the callback, so the promise resolves
                // after 800 ms with `{ pdf: 'saved' }` for the destination `pdf` and with an empty
                // object for another. The delay leaves time to see the buttons while they wait.
                setTimeout(answer, 800, destination === 'pdf' ? { pdf: 'saved' } : {})
              })
            }
          />
        }
      >
        <Facts>
          <Fact label={words.lastBackup}>
            <Instant ms={NOV_12} />
          </Fact>
          <Fact label={words.date}>
            <Instant ms={null} />
          </Fact>
          <Fact label={words.size}>
            <Size bytes={5_452_595} />
          </Fact>
          <Fact label={words.took}>
            <Milliseconds value={140} />
          </Fact>
          <Fact label={words.by}>
            <Person user={{ name: 'Samira Alami', role: 'secretary' }} />
          </Fact>
          <Fact label={words.verified}>
            <YesNo value />
          </Fact>
        </Facts>
      </Section>
      <Section title={words.running}>
        <Loading />
      </Section>
      <Section title={words.receipt} footer={<DoneNote>{t('print.sent')}</DoneNote>}>
        <EmptyState icon={<ReceiptText />} title={words.empty} compact>
          {words.emptyBody}
        </EmptyState>
      </Section>
      <div className="flex flex-col gap-2">
        <ErrorNote error={new AppError('due_paid')} />
        <ErrorNote error={new AppError('data_folder_missing', { folder: 'C:\\Orbelane\\drop' })} />
        <p>
          <Sentence
            text={words.promise}
            parts={{ amount: <Money centimes={135_000} />, day: <Ltr>14/11/2026</Ltr> }}
          />
        </p>
        <p className="text-4xl">
          <Money centimes={231_500} />
        </p>
        <p>
          <Money centimes={370_000} signed className="text-ok" /> · <Money centimes={-88_500} />
        </p>
      </div>
      <Section title={words.subject} level={3} description={words.emptyBody}>
        <p className="max-w-80 cut">{words.long}</p>
      </Section>
    </div>
  )
}

/**
 * A table with a header, a footer and a caption, set flush in its section. The footer's first cell
 * spans two columns, so the total falls under the amounts; a new column needs that span changed
 * too.
 */
function Families() {
  const words = useWords()
  // The footer's total is written by hand: 135 000 + 210 000 + 35 000 = 380 000 centimes, so a
  // changed row needs a changed total. Names serve as React keys and must differ. Only the second
  // row has `open`, which makes its `data-state` `selected`; for the others the value is undefined
  // and React leaves the attribute out.
  const rows = [
    { name: words.family, since: '06/10/2026', amountC: 135_000 },
    { name: words.otherName, since: '12/10/2026', amountC: 210_000, open: true },
    { name: 'Souad Kabbaj', since: '06/11/2026', amountC: 35_000 },
  ]
  return (
    <Section title={words.late} flush>
      <Table className="[--amount-width:9ch]">
        <TableHeader>
          <TableRow>
            <TableHead>{words.name}</TableHead>
            <TableHead>{words.since}</TableHead>
            <TableHead className="text-end">{words.amount}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map(({ name, since, amountC, open }) => (
            <TableRow key={name} data-state={open && 'selected'}>
              <TableCell>
                <a href="#family" className="inline-flex items-center gap-3 font-semibold">
                  <Avatar name={name} tone="gray" size="sm" />
                  <Bidi>{name}</Bidi>
                </a>
              </TableCell>
              <TableCell>
                <StatusPill tone="bad">
                  <Ltr>{since}</Ltr>
                </StatusPill>
              </TableCell>
              <TableCell className="text-end font-semibold">
                <Money centimes={amountC} />
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
        <TableFooter>
          <TableRow>
            <TableCell colSpan={2}>{words.allLate}</TableCell>
            <TableCell className="text-end">
              <Money centimes={380_000} />
            </TableCell>
          </TableRow>
        </TableFooter>
        <TableCaption>{words.nameHint}</TableCaption>
      </Table>
    </Section>
  )
}
