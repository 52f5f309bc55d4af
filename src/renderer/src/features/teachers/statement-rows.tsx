/*
 * Draws the ledger rows of one statement as a table split into sections, and lets a standing
 * advance be cancelled from its own row. The statement holds its rows in one flat list, while a
 * section carries just row ids and a ready subtotal, so the rows are matched to their section here
 * and nothing is added up. What is needed to word a row is gathered once per render and handed
 * down. A single dialog state serves the whole table: the button of a row puts that row into it,
 * and the statement answered leaves through `onCancelled`.
 */
import { ReceiptText } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type {
  LedgerRowView,
  LedgerSection,
  TeacherStatement,
} from '../../../../shared/answers/teachers.ts'
import { EmptyState } from '../../components/notes.tsx'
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
import { Money } from '../../i18n/money.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { CancelAdvance } from './cancel-advance.tsx'
import { useGroupLabel } from './group-names.ts'
import { rowText, type RowTools } from './row-text.tsx'

interface StatementRowsProps {
  statement: TeacherStatement
  /** Given the statement of the month into which the cancellation went. */
  onCancelled: (statement: TeacherStatement) => void
  /**
   * A function and not an element, so that the target is looked up when focus has to move, not
   * while the page is being drawn.
   */
  focusAfter: () => HTMLElement | null
}

/** All that counts in the month: what each group earned, then what was paid. */
export function StatementRows({ statement, onCancelled, focusAfter }: StatementRowsProps) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  const { data: catalogue } = useCatalogue()
  const labelOf = useGroupLabel(catalogue)
  // Held above the rows: a refusal must stay to be read when the button of its dialog has gone.
  const dialog = useRowDialog<LedgerRowView>()
  // Gives undefined for a null id, for a group that the catalogue doesn't hold, and as long as the
  // catalogue has not been read. Whoever uses it needs a fallback for that.
  const groupLabel = (groupId: number | null) => {
    const group = catalogue?.groups.find(({ id }) => id === groupId)
    return group && labelOf(group)
  }
  // The row text comes from a plain function that gets its translation, language and amounts
  // handed in, so the hooks stay up here and are not called once per row.
  const tools: RowTools = {
    t,
    language,
    money: (centimes) => <Money centimes={centimes} />,
    groupLabel,
  }
  // A group section takes the name of its group, or the `noGroup` title when there is none to be
  // found. The title of another kind comes from its translation key, so a new kind needs a text
  // under `statement.sections`.
  const titleOf = ({ kind, groupId }: LedgerSection) =>
    kind === 'group'
      ? (groupLabel(groupId) ?? t('statement.sections.noGroup'))
      : t(`statement.sections.${kind}`)

  // This return has to stay below the hooks above: a statement can go from no rows to some between
  // two renders, and React needs the same hooks in the same order each time.
  if (statement.rows.length === 0) {
    return <EmptyState icon={<ReceiptText />} title={t('statement.noRows')} />
  }
  return (
    <>
      <Table aria-label={t('statement.rows')} className="[--amount-width:8ch]">
        <TableHeader>
          <TableRow>
            <TableHead>{t('statement.date')}</TableHead>
            <TableHead>{t('statement.detail')}</TableHead>
            <TableHead className="text-end">{t('statement.amount')}</TableHead>
          </TableRow>
        </TableHeader>
        {statement.sections.map((section) => (
          <TableBody key={`${section.kind} ${section.groupId}`}>
            <SectionHead title={titleOf(section)} totalC={section.totalC} />
            {statement.rows
              .filter(({ id }) => section.rowIds.includes(id))
              .map((row) => (
                <StatementRow
                  key={row.id}
                  {...{ row, tools }}
                  onCancel={isStandingAdvance(row) ? () => dialog.show(row) : undefined}
                />
              ))}
          </TableBody>
        ))}
      </Table>
      {dialog.what && (
        <CancelAdvance
          key={dialog.what.id}
          {...{ statement, focusAfter, onCancelled }}
          advance={dialog.what}
          {...dialog.opening}
        />
      )}
    </>
  )
}

/**
 * An advance can be cancelled once, and a cancellation can't be cancelled itself. If row 15
 * reverses the advance in row 12, then 12 is `reversed` and 15 has `reversesId` 12, so neither
 * gets a button.
 */
const isStandingAdvance = ({ kind, reversesId, reversed }: LedgerRowView) =>
  kind === 'advance' && reversesId === null && !reversed

/**
 * The title spans the date and detail columns, which puts the subtotal under the amounts. With
 * another column in the table, `colSpan` must grow too. The `rowgroup` scope ties the title to the
 * rows of its own table body.
 */
function SectionHead({ title, totalC }: { title: string; totalC: number }) {
  const { t } = useTranslation('teachers')
  return (
    <tr className="border-y border-line bg-sunken">
      <th scope="rowgroup" colSpan={2} className="px-4 py-1.5 text-start font-semibold">
        <Bidi>{title}</Bidi>
      </th>
      <td className="px-4 py-1.5 text-end whitespace-nowrap">
        <span className="text-sm text-ink-2">{t('statement.sections.subtotal')}</span>{' '}
        <Money centimes={totalC} className={`font-semibold ${lookOf(totalC)}`} />
      </td>
    </tr>
  )
}

interface StatementRowProps {
  row: LedgerRowView
  tools: RowTools
  /** Missing where there is nothing to cancel. */
  onCancel: (() => void) | undefined
}

/**
 * The button exists just where `onCancel` is given, so the choice of what can be cancelled stays
 * with the table. The text cell sets `--amount-width` back to `auto`, since the fixed 8ch of the
 * table is meant for a column and not for an amount within a sentence.
 */
function StatementRow({ row, tools, onCancel }: StatementRowProps) {
  const { t } = useTranslation('teachers')
  return (
    <TableRow className="align-baseline">
      <TableCell className="w-0 text-ink-2">
        <Day date={row.onDate} />
      </TableCell>
      <TableCell className="paragraph whitespace-normal [--amount-width:auto]">
        {rowText(row, tools)}
        {onCancel && (
          <Button type="button" variant="destructive" size="xs" className="ms-3" onClick={onCancel}>
            {t('statement.cancelAdvance.open')}
          </Button>
        )}
      </TableCell>
      <TableCell className="text-end">
        <Money centimes={row.amountC} className={lookOf(row.amountC)} />
      </TableCell>
    </TableRow>
  )
}

/**
 * Marks amounts below zero: -1 gives `text-bad`, while 0 and anything above keep the usual colour.
 * Rows and subtotals share it, so both follow one rule.
 */
const lookOf = (centimes: number) => (centimes < 0 ? 'text-bad' : '')
