/*
 * Puts a number of minutes into translated words, as hours, minutes or both.
 */
import type { TFunction } from 'i18next'
import { useTranslation } from 'react-i18next'

/** "1 h 30", "45 min" */
export function durationText(t: TFunction<'teachers'>, total: number): string {
  const hours = Math.floor(total / 60)
  const minutes = total % 60
  // Tested first, so 0 reads as 0 hours and 120 as 2 hours.
  if (minutes === 0) return t('sessions.duration.hours', { hours })
  if (hours === 0) return t('sessions.duration.minutes', { minutes })
  // 65 gives 1 and '05', 90 gives 1 and '30'.
  return t('sessions.duration.both', { hours, minutes: String(minutes).padStart(2, '0') })
}

export function useDuration() {
  const { t } = useTranslation('teachers')
  return (minutes: number) => durationText(t, minutes)
}
