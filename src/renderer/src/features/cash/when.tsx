import { useTranslation } from 'react-i18next'

import { weekdayOf } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { Sentence } from '../../components/sentence.tsx'
import { instantParts } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'

/** "Jeudi 12/11/2026" */
export function DayName({ date, year = true }: { date: string; year?: boolean }) {
  const { t } = useTranslation('catalogue')
  return (
    <>
      {t(`weekdays.${weekdayOf(date) as 1}`)} <Ltr>{year ? formatDate(date) : shortDate(date)}</Ltr>
    </>
  )
}

export interface TimeOfProps {
  atMs: number
  /** The cash day to which what happened belongs. */
  bizDate: string
  /** Writes the whole date. */
  year?: boolean
}

/** The time of day, after its date when that is not the cash day's: a day may stay open overnight. */
export const TimeOf = (props: TimeOfProps) => <Ltr className="tabular-nums">{timeIn(props)}</Ltr>

export function timeIn({ atMs, bizDate, year = false }: TimeOfProps): string {
  const { date, time } = instantParts(atMs)
  if (date === bizDate) return time
  return `${year ? formatDate(date) : shortDate(date)} ${time}`
}

/** "12/11" */
export const shortDate = (date: string) => formatDate(date).slice(0, 5)

/** "par Samira Alami, 18:05" */
export function WrittenBy({ byName, ...time }: TimeOfProps & { byName: string }) {
  const { t } = useTranslation('cash')
  return (
    <Sentence
      text={t('close.closedAt')}
      parts={{ name: <Bidi>{byName}</Bidi>, time: <TimeOf {...time} /> }}
    />
  )
}
