/*
 * Draws a table of closed cash days from one reading, `cash.closes`, beginning with the first rows
 * of the answer in the order they came. A button in the footer uncovers the rest and passes the
 * keyboard focus to the first row that was hidden. Each row keeps its own open state and its own
 * print action. Opening a row mounts a second one beneath it, which then reads that day's
 * movements by the close's id.
 */
import { useQuery } from '@tanstack/react-query'
import { FileDown, List, Printer } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { CloseView } from '../../../../shared/answers/cash.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { ActionButton, type ActionButtonProps } from '../../components/action-button.tsx'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { type Destination, PrintNote } from '../../components/print-actions.tsx'
import { Section } from '../../components/section.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { usePendingFocus } from '../../lib/pending-focus.ts'
import { reading, useRead } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { DifferenceText } from './difference.tsx'
import { printSheet } from './sheet-actions.tsx'
import { WrittenBy } from './when.tsx'

/** About a month. */
const SHOWN_FIRST = 31
/**
 * The opened row's single cell spans this many columns, so it must equal the number of `TableHead`
 * cells in the header. A column added to the header and to `CloseRow` needs this raised with it.
 */
const COLUMNS = 6

/** Every day closed so far, for the admin to look through. */
export function PastCloses() {
  const { t } = useTranslation('cash')
  const { data: closes, error } = useRead('cash.closes')
  const [all, setAll] = useState(false)
  // Stays undefined until the closes are read, because `closes?.slice` passes that on, and the
  // first branch below then shows the loading state or the error. With 40 closes it first holds
  // indexes 0 to 30; with 31 or fewer it is the whole list from the start.
  const shown = all ? closes : closes?.slice(0, SHOWN_FIRST)
  // The close at index 31, the first that the slice leaves out. It also decides whether the button
  // is drawn: a list of 31 or fewer has no such item, and once `all` is set there is nothing left
  // to uncover.
  const firstHidden = all ? undefined : closes?.[SHOWN_FIRST]
  const focusLater = usePendingFocus()
  return (
    <Section
      flush
      title={t('closes.title')}
      description={t('closes.hint')}
      footer={
        closes &&
        firstHidden && (
          <Button
            variant="outline"
            size="sm"
            onClick={() => {
              setAll(true)
              // The name must match the `data-focus` of the movements button in that row. The row
              // is drawn only after `all` has taken effect, and the pressed button disappears in
              // the same step, so the focus has to be asked for now and given later.
              focusLater(`close ${firstHidden.id}`)
            }}
          >
            {t('closes.showAll', { n: closes.length })}
          </Button>
        )
      }
    >
      {error || !shown ? (
        <div className="p-4">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      ) : shown.length === 0 ? (
        <EmptyState compact icon={<List />} title={t('closes.none')} />
      ) : (
        <Table className="[--amount-width:9ch]">
          <TableHeader>
            <TableRow>
              <TableHead>{t('closes.day')}</TableHead>
              <TableHead className="text-end">{t('close.expected')}</TableHead>
              <TableHead className="text-end">{t('close.countedShort')}</TableHead>
              <TableHead>{t('close.difference')}</TableHead>
              <TableHead>
                <span className="max-lg:sr-only">{t('closes.chain')}</span>
              </TableHead>
              <TableHead className="text-end">{t('closes.actions')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {shown.map((close) => (
              <CloseRow key={close.id} close={close} />
            ))}
          </TableBody>
        </Table>
      )}
    </Section>
  )
}

/**
 * One close as a table row, with a second row while it is open. The fragment keeps both as direct
 * children of the table body. As `CloseRow` is keyed by the close's id, the open state and a
 * running print stay with their close when the list grows.
 */
function CloseRow({ close }: { close: CloseView }) {
  const { t } = useTranslation(['cash', 'common'])
  // Held by each row, so several days can be open side by side. `CloseMovements` is mounted only
  // while this is true, so a row that was not opened asks for no movements.
  const [open, setOpen] = useState(false)
  // Both destinations share one action. While a sheet is on its way to the printer the PDF button
  // is pending too, and the single `PrintNote` below the buttons speaks for whichever was run.
  const print = useAction((destination: Destination) => printSheet(close.id, destination))
  return (
    <>
      <TableRow className="relative align-top">
        <TableCell className="max-lg:pb-7">
          <Ltr className="font-medium">{formatDate(close.bizDate)}</Ltr>
          <div className="text-sm text-ink-2">
            <WrittenBy {...close} />
          </div>
        </TableCell>
        <TableCell className="text-end">
          <Money centimes={close.expectedC} />
        </TableCell>
        <TableCell className="text-end">
          <Money centimes={close.countedC} />
        </TableCell>
        <TableCell className="[--amount-width:auto]">
          <DifferenceText close={close} />
        </TableCell>
        <TableCell className="font-mono text-xs text-balance whitespace-normal text-ink-2">
          {/* Under the row, where its column would be too narrow to read it in. */}
          <div className="start-4 bottom-2 max-lg:absolute">
            <bdi dir="ltr">{groupedHash(close.headHash)}</bdi>
          </div>
        </TableCell>
        <TableCell>
          <div className="flex justify-end gap-1">
            <IconButton
              label={t('closes.movements.show')}
              icon={<List />}
              data-focus={`close ${close.id}`}
              aria-expanded={open}
              onClick={() => setOpen(!open)}
            />
            <IconButton
              label={t('sheet.print')}
              icon={<Printer />}
              pending={print.pending}
              onClick={() => void print.run('printer')}
            />
            <IconButton
              label={t('common:print.pdf')}
              icon={<FileDown />}
              pending={print.pending}
              onClick={() => void print.run('pdf')}
            />
          </div>
          <div className="mt-1 max-w-60 whitespace-normal empty:hidden">
            <PrintNote action={print} printed={t('sheet.printed')} />
          </div>
        </TableCell>
      </TableRow>
      {open && (
        <TableRow>
          <TableCell colSpan={COLUMNS} className="bg-sunken">
            <CloseMovements {...close} />
          </TableCell>
        </TableRow>
      )}
    </>
  )
}

/**
 * A button with no visible text, so `label` serves as both its accessible name and its tooltip.
 * The icon is left out while `pending` is set. `props` comes last, so a caller's variant or size
 * wins over the ones given here.
 */
const IconButton = ({
  label,
  icon,
  ...props
}: ActionButtonProps & { label: string; icon: ReactNode }) => (
  <ActionButton variant="outline" size="icon-sm" aria-label={label} title={label} {...props}>
    {!props.pending && icon}
  </ActionButton>
)

/** Eight characters at a time, as on the printed sheet. */
const groupedHash = (hash: string) => hash.match(/.{1,8}/g)?.join(' ')

/**
 * Takes `bizDate` from the close and gives it to each movement's `WrittenBy`, which compares it
 * with the date of the instant. In a day of 12/11 that stayed open overnight, a movement at 18:05
 * reads "18:05" and one written after midnight reads "13/11 00:20".
 */
function CloseMovements({ id, bizDate }: CloseView) {
  const { t } = useTranslation('cash')
  const { data: movements, error } = useQuery(reading('cash.closeMovements', { closeId: id }))
  // Tested before the missing data, as a first reading that failed has no movements either and
  // would otherwise look as if it were still loading.
  if (error) return <ErrorNote error={error} />
  if (!movements) return <Loading />
  // An empty array is truthy and so gets past the test above: the reading is done, and the day had
  // no movements.
  if (movements.length === 0) return t('closes.movements.none')
  return (
    <ul className="flex flex-col gap-1.5">
      {movements.map((movement) => (
        <li key={movement.id} className="flex flex-wrap items-center gap-x-3">
          <span className="w-48">{t(`movements.${movement.kind}`)}</span>
          <Money centimes={movement.amountC} className="w-32 text-end font-semibold" />
          <span className="text-sm text-ink-2">
            <WrittenBy {...movement} bizDate={bizDate} />
          </span>
          {movement.aboveLimit && <Badge variant="destructive">{t('movements.aboveLimit')}</Badge>}
        </li>
      ))}
    </ul>
  )
}
