/*
 * Draws the figures of the home page, with a link to the page behind each. The tiles fetch their
 * own data through hooks and hand Tile a value and a foot. Until the data is there they pass
 * undefined, for which Tile shows a dash. A known 0 must not be passed bare, since Tile would take
 * it for missing; it goes in wrapped in an element.
 */
import { CalendarCheck, ChartColumn, Clock, Eye, Handshake } from 'lucide-react'
import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'

import { civilOf, monthOf } from '../../../../shared/dates.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { timeForInput } from '../../lib/typed-values.ts'
import { homePeriod, newCountOf, useAttentionList } from '../attention/attention-list.ts'
import { useUnpaid } from '../payments/money-readings.ts'
import { useMonthReport } from '../reports/month-report.ts'
import { useSlotName, useTodaysSlots } from './readings.ts'
import { promisedToday } from './secretary-day.ts'
import { FigureWithUnit, Tile } from './tile.tsx'

export function LateTile() {
  const { t } = useTranslation('shell')
  const late = useUnpaid().data?.late
  // Stays undefined until the list is there, and is 0 for an empty list. The foot therefore
  // compares with undefined: a plain truth test would drop the sum of 0.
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

/**
 * The figure is what is still to be noted, and the unit carries the total: with 3 slots of which 1
 * is noted, it shows 2 and passes 3 as the count. The foot names the open slots, or says that
 * there are none today or that all are noted.
 */
export function SessionsTile() {
  const { t } = useTranslation(['shell', 'common'])
  const { slots, catalogue } = useTodaysSlots()
  const nameOf = useSlotName(catalogue)
  // The empty list stands in while slots is undefined; value and foot test slots itself, so it is
  // never shown as a 0.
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
                {at > 0 && t('common:listSeparator')}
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

/**
 * Takes its figure from the same hook as LateTile.
 */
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
  // Can be 0, hence the comparison with undefined below: with a truth test, a day without news
  // would look unread.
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
  // The cast of the month only satisfies the type of the translation key; the real month still
  // goes into it at run time. The foot is left out when the report has no upTo.
  return (
    <Tile
      to="/reports"
      icon={<ChartColumn />}
      tone="info"
      label={t('home.month.label', { month: t(`common:months.${civilOf(today).month as 1}`) })}
      value={data && <Money centimes={data.netC} />}
      foot={
        data?.upTo && (
          <Sentence text={t('home.month.foot')} parts={{ date: <Day date={data.upTo} /> }} />
        )
      }
    />
  )
}
