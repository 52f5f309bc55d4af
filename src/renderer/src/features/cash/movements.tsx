/*
 * Shows the movements of the open day in a table that can be narrowed to receipts or expenses. The
 * filter is read from the address, and the same table of filters gives the links, their counts and
 * the rows shown. Each row takes its icon and tone from its kind, and an expense that still stands
 * offers a menu whose action goes back to the page through onCancel. Nothing is written here.
 */
import { Banknote, Hand, ReceiptText, Undo2, X } from 'lucide-react'
import type { ReactNode, Ref } from 'react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'

import type { MovementView } from '../../../../shared/answers/cash.ts'
import { KindMark } from '../../components/kind-mark.tsx'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { RowMenu } from '../../components/row-menu.tsx'
import { Section } from '../../components/section.tsx'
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
import { SegmentedNav } from '../../components/view-links.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { MethodText } from '../payments/method-text.tsx'
import { useKindName } from './expense-text.tsx'
import { TimeOf } from './when.tsx'

type Kind = MovementView['kind']

/**
 * Each filter pairs its address with the kinds it lets through. Collections come under all alone,
 * so the counts needn't add up: 3 receipts, 1 expense and 1 collection give 5, 3 and 1. The type
 * check catches a misspelt kind but not one left out, so a new kind must be added here by hand.
 */
const FILTERS = {
  all: { to: '/cash', kinds: ['receipt', 'reversal', 'expense', 'expense_cancel', 'collection'] },
  receipts: { to: '/cash?show=receipts', kinds: ['receipt', 'reversal'] },
  expenses: { to: '/cash?show=expenses', kinds: ['expense', 'expense_cancel'] },
} satisfies Record<string, { to: string; kinds: Kind[] }>
type Filter = keyof typeof FILTERS

/**
 * Follows the order in which the filters are written, which is also the order of the links.
 * Object.keys is typed as plain strings, hence the cast.
 */
const NAMES = Object.keys(FILTERS) as Filter[]

interface MovementsProps {
  /** Missing until the day is read, or when it can't be. */
  movements: readonly MovementView[] | undefined
  /**
   * Looked at only while movements is missing, to choose between the error and the loading sign.
   */
  error: unknown
  /** The date of the open day. */
  bizDate: string
  /** Missing while nothing may be cancelled. */
  onCancel: ((expense: MovementView) => void) | undefined
  /**
   * Lets the page put the focus on this heading after a cancel.
   */
  titleRef: Ref<HTMLHeadingElement>
}

/** Every movement of cash of the open day, the newest first. */
export function Movements({ movements, error, titleRef, ...row }: MovementsProps) {
  const { t } = useTranslation('cash')
  // The address holds the filter, so no state has to be kept in step with it. The links replace
  // the history entry, and going back leaves the page instead of stepping through former filters.
  const asked = useSearchParams()[0].get('show')
  // A missing or unknown value, such as ?show=other, falls back to all. Searching the names also
  // turns down inherited ones such as toString, which indexing FILTERS with the raw text would let
  // through.
  const filter = NAMES.find((name) => name === asked) ?? 'all'
  // Gives an empty list while nothing is read, so the counts need no check of their own. The cast
  // widens the list of kinds, because includes would otherwise refuse a kind that the filter
  // doesn't name.
  const of = (name: Filter) =>
    movements?.filter(({ kind }) => (FILTERS[name].kinds as Kind[]).includes(kind)) ?? []

  return (
    <Section
      flush
      title={t('movements.title')}
      titleRef={titleRef}
      actions={
        of('all').length > 0 && (
          <SegmentedNav
            label={t('movements.filter')}
            links={NAMES.map((name) => ({
              to: FILTERS[name].to,
              replace: true,
              current: name === filter,
              label: (
                <>
                  {t(`movements.${name}`)}{' '}
                  <Ltr className="font-normal text-ink-2 tabular-nums">{of(name).length}</Ltr>
                </>
              ),
            }))}
          />
        )
      }
    >
      {movements ? (
        <MovementTable
          shown={of(filter).toReversed()}
          isDayEmpty={movements.length === 0}
          {...row}
        />
      ) : (
        <div className="p-4">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      )}
    </Section>
  )
}

/**
 * What the rows need besides their movement. Movements and the table pass it down unchanged.
 */
interface RowProps extends Pick<MovementsProps, 'bizDate' | 'onCancel'> {}

function MovementTable({
  shown,
  isDayEmpty,
  ...row
}: RowProps & { shown: readonly MovementView[]; isDayEmpty: boolean }) {
  const { t } = useTranslation('cash')
  // Tells two cases apart: a day without movements gets the full note, while a filter that matches
  // nothing gets a compact one. A day with two receipts, seen under expenses, is the second case.
  // The rows arrive already filtered and reversed; the reversal is a copy, so the list that was
  // read keeps its order.
  if (shown.length === 0) {
    return (
      <EmptyState
        compact={!isDayEmpty}
        icon={<ReceiptText />}
        title={t(isDayEmpty ? 'movements.none' : 'movements.noneShown')}
      />
    )
  }
  return (
    <Table className="[--amount-width:9ch]">
      <TableHeader>
        <TableRow>
          <TableHead>{t('movements.time')}</TableHead>
          <TableHead>{t('movements.what')}</TableHead>
          <TableHead>{t('movements.by')}</TableHead>
          <TableHead className="text-end">{t('movements.amount')}</TableHead>
          <TableHead className="w-0">
            <span className="sr-only">{t('movements.actions')}</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {shown.map((movement) => (
          <MovementRow key={movement.id} movement={movement} {...row} />
        ))}
      </TableBody>
    </Table>
  )
}

/**
 * Being a record over all kinds, this fails the type check when a new kind has no look.
 */
const LOOKS: Record<Kind, { icon: ReactNode; tone: Tone }> = {
  receipt: { icon: <ReceiptText />, tone: 'ok' },
  reversal: { icon: <ReceiptText />, tone: 'mute' },
  expense: { icon: <Banknote />, tone: 'warn' },
  expense_cancel: { icon: <Undo2 />, tone: 'mute' },
  collection: { icon: <Hand />, tone: 'mute' },
}

function MovementRow({ movement, bizDate, onCancel }: RowProps & { movement: MovementView }) {
  const { t } = useTranslation('cash')
  const { kind, amountC, atMs, byName, cancelledById, aboveLimit } = movement
  const { icon, tone } = LOOKS[kind]
  // A cancelled movement keeps its row, greyed and marked, but loses its menu, so it can't be
  // cancelled twice from here. The menu also needs onCancel and the kind expense: receipts,
  // reversals, collections and the cancels themselves never have one.
  const cancelled = cancelledById !== null
  return (
    <TableRow className={`h-11 *:py-1 ${cancelled ? 'text-ink-3' : ''}`}>
      <TableCell className="w-0 pe-4 text-ink-2">
        <TimeOf {...{ atMs, bizDate }} />
      </TableCell>
      <TableCell className="whitespace-normal">
        <div className="flex items-center gap-3">
          <KindMark tone={cancelled ? 'mute' : tone}>{icon}</KindMark>
          <div className="flex min-w-0 flex-col">
            <span className="flex flex-wrap items-center gap-x-2">
              <span className="font-medium">
                <MovementName movement={movement} />
              </span>
              {cancelled && (
                <StatusPill plain tone="mute">
                  {t('movements.cancelled')}
                </StatusPill>
              )}
              {aboveLimit && (
                <StatusPill plain tone="warn">
                  {t('movements.aboveLimit')}
                </StatusPill>
              )}
            </span>
            <span className="text-xs text-ink-2">
              <MethodText method={{ kind: 'cash' }} />
            </span>
          </div>
        </div>
      </TableCell>
      <TableCell className="text-ink-2">
        <Bidi>{byName}</Bidi>
      </TableCell>
      <TableCell className="text-end">
        <Money centimes={amountC} className="font-semibold" />
      </TableCell>
      <TableCell>
        {onCancel && kind === 'expense' && !cancelled && (
          <RowMenu
            label={t('movements.expenseActions')}
            groups={[
              {
                title: t('movements.untilClose'),
                items: [
                  {
                    label: t('cancel.menu'),
                    icon: <X />,
                    destructive: true,
                    // Cancels nothing yet: DayView answers by opening the cancel dialog, and takes
                    // the whole movement for it.
                    run: () => onCancel(movement),
                  },
                ],
              },
            ]}
          />
        )}
      </TableCell>
    </TableRow>
  )
}

/** "Reçu 2026-001451", "Dépense : Fournitures" */
function MovementName({ movement }: { movement: MovementView }) {
  // The first namespace is the default, so plain keys are looked up in cash, and the others need
  // the catalogue prefix.
  const { t } = useTranslation(['cash', 'catalogue'])
  const { kind, receiptNumber } = movement
  // Asked for each kind of movement, even where the name goes unused, because a hook must run
  // before the early returns below.
  const expenseKind = useKindName()(movement)
  const label = t(`movements.${kind}`)
  if (receiptNumber) {
    return (
      <>
        {label} <Ltr className="tabular-nums">{receiptNumber}</Ltr>
      </>
    )
  }
  // Without a name, as while the catalogue is still loading, the label stands alone and no colon
  // is left hanging after it.
  if (!expenseKind) return label
  return (
    <>
      {t('catalogue:withColon', { label })} <Bidi>{expenseKind}</Bidi>
    </>
  )
}
