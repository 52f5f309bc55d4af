/*
 * Sums up the open day in four tiles: its state, receipts, expenses and payments other than cash.
 * The open day itself comes from the status, while the counts are read apart and may be missing.
 * The state tile can therefore always say something, and the others show a dash until the counts
 * are there. When the day must be closed first, that outranks whatever the counts tell about its
 * state.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { Pieces } from '../../components/pieces.tsx'
import { StatusDot } from '../../components/status.tsx'
import { bidiText, ltrText } from '../../i18n/isolate.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import type { DayCounts } from './open-day.ts'
import { timeIn } from './when.tsx'

interface DayStatsProps {
  /**
   * The caller must have an open day; a status without one is ruled out by the type.
   */
  open: NonNullable<CashStatus['open']>
  mustCloseFirst: boolean
  /** Missing until the day is read, or when it can't be. */
  counts: DayCounts | undefined
}

/** The open day in four figures. */
export function DayStats({ open, mustCloseFirst, counts }: DayStatsProps) {
  const { t } = useTranslation('cash')
  return (
    <section
      aria-label={t('day.title')}
      className="grid grid-cols-2 gap-px overflow-clip rounded-xl bg-line shadow-card lg:grid-cols-4"
    >
      <DayStat
        title={t('day.state')}
        value={
          <span className="flex items-center gap-2 ps-0.5">
            <StatusDot tone={mustCloseFirst ? 'bad' : 'ok'} />
            <State {...{ open, mustCloseFirst, counts }} />
          </span>
        }
      >
        <StateHint {...{ open, mustCloseFirst, counts }} />
      </DayStat>
      <DayStat title={t('day.receipts')} value={counts?.receipts}>
        {counts &&
          (counts.reversals > 0
            ? t('day.reversals', { count: counts.reversals })
            : t('day.noReversal'))}
      </DayStat>
      <DayStat title={t('day.expenses')} value={counts?.expenses}>
        {counts && <ExpensesHint counts={counts} />}
      </DayStat>
      <DayStat title={t('day.nonCash')} value={counts?.nonCashReceipts}>
        {t('day.apart')}
      </DayStat>
    </section>
  )
}

interface DayStatProps {
  title: string
  /**
   * A number is set left to right by DayStat, anything else is shown as given. Undefined becomes
   * the dash, but 0 stays 0.
   */
  value: ReactNode
  children: ReactNode
}

/** A figure that isn't known is no zero. */
const DayStat = ({ title, value = '—', children }: DayStatProps) => (
  <div className="flex flex-col bg-surface px-4 py-3">
    <h2 className="text-sm font-normal text-ink-2">{title}</h2>
    <div className="text-xl">{typeof value === 'number' ? <Ltr>{value}</Ltr> : value}</div>
    <div className="min-h-4.5 text-sm text-ink-2">{children}</div>
  </div>
)

function State({ open, mustCloseFirst, counts }: DayStatsProps) {
  const { t } = useTranslation('cash')
  // Comes before the look at the counts, so the warning shows even when they can't be read.
  if (mustCloseFirst) return t('day.toClose')
  // Covers both counts that are missing and a day without a first operation; StateHint tells the
  // two apart.
  if (!counts?.first) return t('day.open')
  const time = timeIn({ atMs: counts.first.atMs, bizDate: open.bizDate })
  return t('day.openSince', { time: ltrText(time) })
}

function StateHint({ open, mustCloseFirst, counts }: DayStatsProps) {
  const { t } = useTranslation('cash')
  if (mustCloseFirst) return t('day.ofDate', { date: ltrText(formatDate(open.bizDate)) })
  // Without counts it isn't known whether anything happened, so no hint is given. Only counts that
  // were read and have no first operation may say that there was none.
  if (!counts) return null
  return counts.first
    ? t('day.openedBy', { name: bidiText(counts.first.byName) })
    : t('day.noOperation')
}

function ExpensesHint({ counts }: { counts: DayCounts }) {
  const { t } = useTranslation('cash')
  const { expensesCancelled, expensesAboveLimit } = counts
  // The plain text is for a day with neither cancelled expenses nor any above the limit. Otherwise
  // only the parts above zero are told: 2 cancelled and 0 above the limit gives the first text
  // alone.
  if (expensesCancelled + expensesAboveLimit === 0) return t('day.expensesPlain')
  return (
    <Pieces>
      {expensesCancelled > 0 && t('day.expensesCancelled', { count: expensesCancelled })}
      {expensesAboveLimit > 0 && t('day.aboveLimit', { count: expensesAboveLimit })}
    </Pieces>
  )
}
