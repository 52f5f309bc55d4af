/*
 * Draws the checked rows of an import as a table that can be narrowed to those with problems or
 * those that are ready. The chosen filter passes through a deferred copy to ListedRows, which
 * filters, orders and cuts the list before RowsTable draws it. Each row looks up its offer and
 * groups in the catalogue by id, and takes its colour and its remarks from the same state. What a
 * row lacks is drawn as a dash.
 */
import { memo, useDeferredValue, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { CalendarMonths } from '../../../../shared/answers/billing.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ImportPreview, ImportRow } from '../../../../shared/answers/import.ts'
import { periodOf, proRataC } from '../../../../shared/periods.ts'
import { NAME_MAX } from '../../../../shared/types/limits.ts'
import { DuePeriod } from '../../components/due-text.tsx'
import { StatusPill } from '../../components/status.tsx'
import type { Tone } from '../../components/tone.ts'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { inOrder, isKeptOut, monthsOf, type RowState, stateOf } from './rows.ts'

/**
 * Limits what is drawn, not what is counted: with 1200 rows listed, the first 1000 appear with a
 * note below, and the filter buttons still count all 1200.
 */
const ROWS_SHOWN = 1000

/**
 * `problems` and `ready` are exact opposites, so their counts add up to `all`: of 300 rows with 12
 * kept out, the buttons show 300, 12 and 288.
 */
const FILTERS = {
  all: () => true,
  problems: isKeptOut,
  ready: (row: ImportRow) => !isKeptOut(row),
}
/**
 * Sets the order of the buttons. A new filter needs an entry here as well as in FILTERS, and its
 * own texts under `preview.filter` and `preview.none`.
 */
const FILTER_NAMES = ['all', 'problems', 'ready'] as const
type Filter = keyof typeof FILTERS

export interface ImportRowsProps {
  preview: ImportPreview
  catalogue: Catalogue
}

/** The rows of the file, those to correct first. Kept as drawn: there may be a thousand. */
export const ImportRows = memo(({ preview, catalogue }: ImportRowsProps) => {
  const { t } = useTranslation('import')
  const [filter, setFilter] = useState<Filter>('all')
  // The button answers at once, however long the rows take to draw.
  const drawnFilter = useDeferredValue(filter)
  return (
    <div>
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 p-4">
        <div>
          <h3 className="font-semibold">{t('preview.rowsTitle')}</h3>
          <p className="text-sm text-ink-2">{t('preview.rowsHint')}</p>
        </div>
        <div data-slot="segments" role="group" aria-label={t('preview.filter.label')}>
          {FILTER_NAMES.map((name) => (
            <button
              key={name}
              type="button"
              aria-pressed={name === filter}
              onClick={() => setFilter(name)}
            >
              <span>
                {t(`preview.filter.${name}`)} ·{' '}
                <Ltr>{preview.rows.filter(FILTERS[name]).length}</Ltr>
              </span>
            </button>
          ))}
        </div>
      </div>
      <ListedRows filter={drawnFilter} preview={preview} catalogue={catalogue} />
    </div>
  )
})

/**
 * The memo is what makes the deferred filter useful: in the first render after a click the props
 * are still the old ones, so the long table is skipped and the button can change at once.
 */
const ListedRows = memo(({ filter, preview, catalogue }: ImportRowsProps & { filter: Filter }) => {
  const { t } = useTranslation('import')
  // Ordered before the cut to ROWS_SHOWN, so that a row to correct near the end of a long file
  // still comes among the first ones drawn.
  const listed = inOrder(preview.rows.filter(FILTERS[filter]))
  // The text depends on the filter, since an empty list of problems says something else than an
  // empty file.
  if (listed.length === 0) {
    return <p className="px-4 pb-4 text-ink-2">{t(`preview.none.${filter}`)}</p>
  }
  return (
    <>
      <RowsTable
        rows={listed.slice(0, ROWS_SHOWN)}
        catalogue={catalogue}
        calendarMonths={preview.calendarMonths}
      />
      {listed.length > ROWS_SHOWN && (
        <p className="border-t border-line px-4 py-3 text-sm text-ink-2">
          {t('preview.shownFirst', { max: ROWS_SHOWN })}
        </p>
      )}
    </>
  )
})

interface RowsTableProps extends Pick<ImportRowsProps, 'catalogue'> {
  rows: readonly ImportRow[]
  calendarMonths: CalendarMonths | null
}

/**
 * `known` carries the catalogue and the calendar months unchanged to each row. The line number is
 * the row's key, so it must be unique within the preview.
 */
function RowsTable({ rows, ...known }: RowsTableProps) {
  const { t } = useTranslation('import')
  return (
    <Table
      aria-label={t('preview.table')}
      className="**:data-[slot=table-head]:whitespace-normal max-lg:text-sm max-lg:[&_:is(td,th)]:px-1"
    >
      <TableHeader>
        <TableRow>
          <TableHead className="text-end">{t('preview.line')}</TableHead>
          <TableHead>{t('preview.studentPayer')}</TableHead>
          <TableHead>{t('preview.offer')}</TableHead>
          <TableHead>{t('preview.start')}</TableHead>
          <TableHead>{t('preview.paidUntil')}</TableHead>
          <TableHead>{t('preview.firstDue')}</TableHead>
          <TableHead className="text-end">{t('preview.amount')}</TableHead>
          <TableHead>{t('preview.remarks')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {rows.map((row) => (
          <Row key={row.line} row={row} {...known} />
        ))}
      </TableBody>
    </Table>
  )
}

/**
 * Used for the row and for its status pill, so the two agree. The Record type makes a new RowState
 * fail to compile until it is given a tone here.
 */
const STATE_TONES: Record<RowState, Tone> = {
  review: 'bad',
  keptOut: 'warn',
  skipped: 'mute',
  ready: 'ok',
}

interface RowProps extends Omit<RowsTableProps, 'rows'> {
  row: ImportRow
}

function Row({ row, catalogue, calendarMonths }: RowProps) {
  const nameOf = useLocalName()
  // Two notices also mark a cell, besides being listed in the remarks: `start_guessed` underlines
  // the start date with dots, and `below_list` puts the amount in the warning colour.
  const { line, notices, startDate, paidUntil, amountC } = row
  // May find nothing; the offer is then drawn as a dash and the row is treated as not being a
  // course.
  const offer = catalogue.offers.find(({ id }) => id === row.offerId)
  // An id that the catalogue does not hold is dropped, because flatMap flattens the empty array
  // away: ids 4 and 9 with only 4 known give one group. The order of the row's ids is kept.
  const groups = row.groupIds.flatMap(
    (id) => catalogue.groups.find((group) => group.id === id) ?? [],
  )
  // A course gets no calendar months further down, and its first due shows the start date alone
  // instead of a period.
  const isCourse = offer?.kind === 'course'
  return (
    <TableRow
      data-tone={STATE_TONES[stateOf(row)]}
      className={`align-top ${isKeptOut(row) ? 'bg-(--tone-fill)/50' : ''}`}
    >
      <TableCell
        className={`border-s-3 text-end text-ink-2 ${isKeptOut(row) ? 'border-(--tone-dot)' : 'border-transparent'}`}
      >
        <Ltr>{line}</Ltr>
      </TableCell>
      <TwoLines first={<Text>{row.studentName}</Text>} second={<Text>{row.payerName}</Text>} />
      <TwoLines
        first={<Text>{offer && nameOf(offer)}</Text>}
        second={groups.map(({ id, name }, at) => (
          <span key={id}>
            {at > 0 && ' · '}
            <Bidi>{name}</Bidi>
          </span>
        ))}
      />
      <TableCell>
        {startDate === null ? (
          <Nothing />
        ) : (
          <span
            className={
              notices.includes('start_guessed')
                ? 'text-link underline decoration-dotted underline-offset-4'
                : ''
            }
          >
            <Day date={startDate} />
          </span>
        )}
      </TableCell>
      <TableCell>{paidUntil === null ? <Nothing /> : <Day date={paidUntil} />}</TableCell>
      <TableCell>
        <div className="w-25 whitespace-normal lg:w-28">
          <FirstDue
            row={row}
            isCourse={isCourse}
            calendarMonths={isCourse ? null : calendarMonths}
          />
        </div>
      </TableCell>
      <TableCell className="text-end font-semibold">
        {amountC === null ? (
          <Nothing />
        ) : (
          <Money
            centimes={amountC}
            className={notices.includes('below_list') ? 'text-warn' : undefined}
          />
        )}
      </TableCell>
      <TableCell className="min-w-28 whitespace-normal lg:min-w-40">
        <Remarks row={row} />
      </TableCell>
    </TableRow>
  )
}

/** The first month that the centre would bill. */
function FirstDue({
  row: { startDate, firstPeriod, amountC },
  isCourse,
  calendarMonths,
}: Pick<RowProps, 'row' | 'calendarMonths'> & { isCourse: boolean }) {
  const { t } = useTranslation('import')
  // Both are needed to place a period. Only null counts as absent: a firstPeriod of 0 is a real
  // value and must not be tested for truthiness.
  if (startDate === null || firstPeriod === null) return <Nothing />
  // A course is not billed by period, so its start stands without an end and firstPeriod goes
  // unused.
  if (isCourse) return <DuePeriod start={startDate} end={null} />
  const { start, end } = periodOf(startDate, firstPeriod, monthsOf(calendarMonths))
  // True when the first period billed is the one the student starts in, and the start falls after
  // the first of the month. With `prorata`, a start on the 15th and period 0 shows the reduced
  // amount below the period; a start on the 1st, or period 1, does not. A null amount also leaves
  // that line out.
  const isPart =
    calendarMonths?.firstMonth === 'prorata' && firstPeriod === 0 && !startDate.endsWith('-01')
  return (
    <>
      <DuePeriod start={start} end={end} />
      {isPart && amountC !== null && (
        <div className="text-sm text-ink-2">
          <Money centimes={proRataC(amountC, startDate)} /> {t('preview.prorata')}
        </div>
      )}
    </>
  )
}

/**
 * Lists problems before notices, under the state. Problems are keyed by position because one
 * problem can occur for several fields of a row; notices are keyed by their own name, so each may
 * appear once per row. A problem without a field passes an empty name to its text.
 */
function Remarks({ row }: { row: ImportRow }) {
  const { t } = useTranslation('import')
  const state = stateOf(row)
  return (
    <>
      <StatusPill tone={STATE_TONES[state]}>{t(`preview.state.${state}`)}</StatusPill>
      <ul className="mt-1 list-disc ps-3.5 text-sm empty:hidden">
        {row.problems.map(({ problem, field }, at) => (
          <li key={at} className="paragraph text-bad">
            {t(`problems.${problem}`, { field: field ? t(`fields.${field}`) : '', max: NAME_MAX })}
          </li>
        ))}
        {row.notices.map((notice) => (
          <li key={notice} className="paragraph text-ink-2">
            {t(`notices.${notice}`)}
          </li>
        ))}
      </ul>
    </>
  )
}

/**
 * The second line is hidden when it has no content at all, as for a row without groups. A missing
 * payer still shows, since Text draws a dash for it.
 */
const TwoLines = ({ first, second }: { first: React.ReactNode; second: React.ReactNode }) => (
  <TableCell className="min-w-28 wrap-anywhere whitespace-normal lg:min-w-32">
    <div className="font-semibold">{first}</div>
    <div className="text-sm text-ink-2 empty:hidden">{second}</div>
  </TableCell>
)

/**
 * Tests for truthiness, so an empty string gets the dash just like null or undefined, and no cell
 * is left blank.
 */
const Text = ({ children }: { children: string | null | undefined }) =>
  children ? <Bidi>{children}</Bidi> : <Nothing />

const Nothing = () => <span className="text-ink-3">–</span>
