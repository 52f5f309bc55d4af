import { useTranslation } from 'react-i18next'

import type { FeeYear } from '../../../shared/answers/billing.ts'
import type { DueView } from '../../../shared/answers/dues.ts'
import { monthOf } from '../../../shared/dates.ts'
import { formatDate } from '../../../shared/formats.ts'
import { formatMonth } from '../i18n/formats.ts'
import { ltrText } from '../i18n/isolate.ts'
import { Ltr } from '../i18n/isolated.tsx'
import { useLanguage } from '../i18n/use-language.ts'
import { StatusPill } from './status.tsx'
import { Day } from './values.tsx'

/** A due, a month ahead or a line of a receipt: a fee, a course paid at once, or else a month. */
interface Due {
  fee: FeeYear | null
  startDate: string
  endDate: string | null
}

const isMonth = ({ fee, endDate }: Due) => !fee && endDate !== null

/** The due as a line to pay shows it: a month by its name, then its days. */
export function DueTitle({ due }: { due: Due }) {
  return (
    <span className="flex flex-wrap items-baseline gap-x-2">
      <span className="inline-block font-medium first-letter:uppercase">
        <DueShortName due={due} />
      </span>{' '}
      {isMonth(due) && (
        <span className="text-sm whitespace-nowrap text-ink-2">
          <DuePeriod start={due.startDate} end={due.endDate} />
        </span>
      )}
    </span>
  )
}

/** The same over two lines, for a narrow column. */
export const DueLines = ({ due }: { due: Due }) => (
  <>
    <DueShortName due={due} />
    {isMonth(due) && (
      <div className="text-sm text-ink-2">
        <DuePeriod start={due.startDate} end={due.endDate} />
      </div>
    )}
  </>
)

/** A month by its name alone: one from 15 October to 14 November is October. */
export function DueShortName({ due }: { due: Due }) {
  const { language } = useLanguage()
  return isMonth(due) ? formatMonth(monthOf(due.startDate), language) : <DueName due={due} />
}

/** A month by its days. */
export const DueName = ({ due: { fee, startDate, endDate } }: { due: Due }) =>
  fee ? <FeeName fee={fee} /> : <DuePeriod start={startDate} end={endDate} />

function FeeName({ fee }: { fee: FeeYear }) {
  const { t } = useTranslation('payments')
  return (
    <>
      {t('due.fee')} <Ltr>{fee.label}</Ltr>
    </>
  )
}

/** Without an end, a course. */
export function DuePeriod({ start, end }: { start: string; end: string | null }) {
  const { t } = useTranslation('payments')
  if (end === null) return t('due.course')
  return (
    <>
      {t('due.from')} <Day date={start} /> {t('due.to')} <Day date={end} />
    </>
  )
}

/** Gives a month's days as plain text, for the options of a list. */
export function useDuePeriodText() {
  const { t } = useTranslation('payments')
  const day = (date: string) => ltrText(formatDate(date))
  return (start: string, end: string) => `${t('due.from')} ${day(start)} ${t('due.to')} ${day(end)}`
}

/** Where an open due stands on the centre's day `today`. */
export function DueMark({ due, today }: { due: DueView; today: string }) {
  const { t } = useTranslation('payments')
  if (due.status !== 'open') return null
  const { tone, word, date } = standing(due, today)
  return (
    <StatusPill tone={tone}>
      <span>
        {t(`due.${word}`)} <Day date={date} />
      </span>
    </StatusPill>
  )
}

/** The same in words that the due's own date follows. */
export function standing({ late, lateFrom, startDate }: DueView, today: string) {
  if (late) return { tone: 'bad', word: 'lateSince', date: lateFrom } as const
  if (startDate > today) return { tone: 'mute', word: 'startsOn', date: startDate } as const
  return { tone: 'warn', word: 'lateFrom', date: lateFrom } as const
}
