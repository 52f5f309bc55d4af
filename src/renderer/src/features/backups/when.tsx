/*
 * Turns an instant into a day and a time in words, either as one sentence or with the time set
 * large. Both forms take their parts from useDayOf and differ in their texts and layout.
 */
import { useTranslation } from 'react-i18next'

import { addDays } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { Sentence } from '../../components/sentence.tsx'
import { instantParts } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'

/** Gives the function from an instant to its day as people say it, by the centre's own calendar. */
function useDayOf() {
  // Compares calendar days, not hours passed. With bizDate on 12 November, 23:59 on the 11th is
  // 'yesterday' even at one minute past midnight, the 10th is 'other', and so is the 13th, since a
  // later day has no word of its own.
  const { bizDate } = useStatus()
  return (ms: number) => {
    const { date, time } = instantParts(ms)
    const day = date === bizDate ? 'today' : date === addDays(bizDate, -1) ? 'yesterday' : 'other'
    return { day, date: formatDate(date), time } as const
  }
}

/** "aujourd’hui 12/11/2026 à 09:02" */
export function When({ ms }: { ms: number }) {
  const { t } = useTranslation('backups')
  const { day, date, time } = useDayOf()(ms)
  return (
    <Sentence
      text={t(`when.${day}`)}
      parts={{ date: <Ltr>{date}</Ltr>, time: <Ltr>{time}</Ltr> }}
    />
  )
}

/** The time large, and its day after it. */
export function BigWhen({ ms, before }: { ms: number; before?: string }) {
  const { t } = useTranslation('backups')
  const { day, date, time } = useDayOf()(ms)
  return (
    <p className="flex flex-wrap items-baseline gap-x-2 text-sm text-ink-2">
      {before && <span>{before}</span>}
      <Ltr className="text-2xl font-bold text-ink tabular-nums">{time}</Ltr>
      <span>
        <Sentence text={t(`day.${day}`)} parts={{ date: <Ltr>{date}</Ltr> }} />
      </span>
    </p>
  )
}
