import { CalendarCheck, ChartColumn, Clock, Eye, Handshake, Wallet } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { civilOf } from '../../../../shared/dates.ts'
import { useIsAdmin, useStatus } from '../../app/status.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusDot } from '../../components/status.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { timeForInput } from '../../lib/typed-values.ts'
import { homePeriod, newCountOf, useAttentionList } from '../attention/attention-list.ts'
import { countsOf } from '../cash/open-day.ts'
import { Day } from '../payments/due-text.tsx'
import { useUnpaid } from '../payments/money-readings.ts'
import { useMonthReport } from '../reports/month-report.ts'
import { monthOf } from '../reports/months.ts'
import { promisedToday } from './desk-day.ts'
import { useCashDay, useSlotName, useTodaysSlots } from './readings.ts'
import { FigureWithUnit, Tile } from './tile.tsx'

/** What the box should hold, for the admin; the secretary counts it blind, and sees the receipts. */
export function CashTile() {
  const { t } = useTranslation('shell')
  const isAdmin = useIsAdmin()
  const { status, day } = useCashDay()
  const counts = day && countsOf(day)
  const receipts = counts?.receipts ?? 0

  const foot = (): ReactNode => {
    if (!status) return null
    const { started, open, mustCloseFirst } = status
    if (!started) return t('home.cash.notStarted')
    if (!open) return t('home.cash.closed')
    const dot = <StatusDot tone={mustCloseFirst ? 'warn' : 'ok'} />
    if (mustCloseFirst && !isAdmin) {
      return (
        <>
          {dot}
          <span>
            <Sentence
              text={t('home.cash.mustClose')}
              parts={{ date: <Day date={open.bizDate} /> }}
            />
          </span>
        </>
      )
    }
    if (!counts) return null
    return (
      <>
        {dot}
        <Pieces>
          {t(isAdmin ? 'home.cash.expected' : 'home.cash.open')}
          {isAdmin
            ? t('home.cash.receipts', { count: receipts })
            : t('home.cash.expenses', { count: counts.expenses - counts.expensesCancelled })}
        </Pieces>
      </>
    )
  }
  return (
    <Tile
      to="/cash"
      icon={<Wallet />}
      tone="ok"
      label={t('nav.cash')}
      value={
        isAdmin ? (
          day && 'expectedC' in day && <Money centimes={day.expectedC} />
        ) : (
          <FigureWithUnit value={receipts} unit={t('home.cash.unit', { count: receipts })} />
        )
      }
      foot={<span className="flex items-center gap-2">{foot()}</span>}
    />
  )
}

export function LateTile() {
  const { t } = useTranslation('shell')
  const late = useUnpaid().data?.late
  const lateC = late?.reduce((sumC, { totalC }) => sumC + totalC, 0)
  return (
    <Tile
      to="/unpaid"
      icon={<Clock />}
      tone="bad"
      label={t('home.late.label')}
      value={late && <Ltr>{late.length}</Ltr>}
      foot={
        lateC !== undefined && (
          <Sentence text={t('home.late.foot')} parts={{ amount: <Money centimes={lateC} /> }} />
        )
      }
    />
  )
}

export function SessionsTile() {
  const { t } = useTranslation(['shell', 'payments'])
  const { slots, catalogue } = useTodaysSlots()
  const nameOf = useSlotName(catalogue)
  const open = slots?.filter(({ noted }) => !noted) ?? []
  return (
    <Tile
      to="/sessions"
      icon={<CalendarCheck />}
      tone="warn"
      label={t('home.sessions.label')}
      value={
        slots && (
          <FigureWithUnit
            value={open.length}
            unit={t('home.sessions.of', { count: slots.length })}
          />
        )
      }
      foot={
        slots && (
          <span className="line-clamp-2">
            {slots.length === 0 && t('home.sessions.none')}
            {slots.length > 0 && open.length === 0 && t('home.sessions.allNoted')}
            {open.map((planned, at) => (
              <Fragment key={at}>
                {at > 0 && t('payments:listSeparator')}
                <Sentence
                  text={t('home.sessions.at')}
                  parts={{
                    name: <Bidi>{nameOf(planned)}</Bidi>,
                    time: <Ltr>{timeForInput(planned.slot.startMin)}</Ltr>,
                  }}
                />
              </Fragment>
            ))}
          </span>
        )
      }
    />
  )
}

export function PromisesTile() {
  const { t } = useTranslation('shell')
  const { data } = useUnpaid()
  return (
    <Tile
      to="/unpaid"
      icon={<Handshake />}
      tone="attn"
      label={t('home.promises.label')}
      value={data && <Ltr>{promisedToday(data)}</Ltr>}
      foot={t('home.promises.foot')}
    />
  )
}

export function NewsTile() {
  const { t } = useTranslation(['shell', 'attention'])
  const { data } = useAttentionList(homePeriod(useStatus().bizDate))
  const count = data && newCountOf(data)
  return (
    <Tile
      to="/attention"
      icon={<Eye />}
      tone="attn"
      label={t('attention:title')}
      value={
        count !== undefined && (
          <FigureWithUnit value={count} unit={t('home.news.unit', { count })} />
        )
      }
      foot={t('home.news.foot')}
    />
  )
}

export function MonthTile() {
  const { t } = useTranslation(['shell', 'common'])
  const { bizDate: today } = useStatus()
  const { data } = useMonthReport(monthOf(today))
  return (
    <Tile
      to="/reports"
      icon={<ChartColumn />}
      tone="info"
      label={
        <span>
          <Sentence
            text={t('home.month.label')}
            parts={{ month: t(`common:months.${civilOf(today).month as 1}`) }}
          />
        </span>
      }
      value={data && <Money centimes={data.netC} />}
      foot={
        data?.upTo && (
          <Sentence text={t('home.month.foot')} parts={{ date: <Day date={data.upTo} /> }} />
        )
      }
    />
  )
}
