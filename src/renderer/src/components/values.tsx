/*
 * Turns raw values into text for the page, in the reader's language. Dates, phones and numbers are
 * wrapped in `Ltr` to keep their own order inside right-to-left text. Sizes and durations share
 * `Quantity`, which joins number and unit.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { UserSummary } from '../../../shared/answers/core.ts'
import { formatDate, formatPhone } from '../../../shared/formats.ts'
import { formatInstant, isInstant } from '../i18n/formats.ts'
import { Bidi, Ltr } from '../i18n/isolated.tsx'
import { useLanguage } from '../i18n/use-language.ts'

/**
 * No value reads as "never", whereas a number that is no valid instant, such as 1.5, gives a dash.
 * Zero is not taken for a missing value.
 */
export function Instant({ ms }: { ms: number | null | undefined }) {
  const { t } = useTranslation()
  if (ms === null || ms === undefined) return t('states.never')
  return isInstant(ms) ? <Ltr>{formatInstant(ms)}</Ltr> : '—'
}

export const Day = ({ date }: { date: string }) => <Ltr>{formatDate(date)}</Ltr>

export const Phone = ({ phone }: { phone: string }) => <Ltr>{formatPhone(phone)}</Ltr>

/** A number whose unit follows it in the reading order of the language. */
function Quantity({ value, unit }: { value: ReactNode; unit: ReactNode }) {
  // The outer direction places the unit after the number as the language reads, to its left in
  // Arabic, while `Ltr` keeps the number itself in order.
  const { dir } = useLanguage()
  return (
    <bdi dir={dir} className="whitespace-nowrap tabular-nums">
      <Ltr>{value}</Ltr>
      {'\u00a0'}
      {unit}
    </bdi>
  )
}

export function Size({ bytes }: { bytes: number }) {
  const { t } = useTranslation()
  if (bytes < KB) return <Quantity value={bytes} unit={t('units.bytes')} />
  // Rounding comes before the choice of unit, so "1024" kilobytes never appears: 1,048,064 bytes
  // round to 1024 and move on to megabytes.
  const kilobytes = Math.round(bytes / KB)
  if (kilobytes < KB) return <Quantity value={kilobytes} unit={t('units.kb')} />
  // Megabytes are the largest unit, with a decimal comma in each language: 2 GiB reads "2048,0".
  const megabytes = (bytes / KB / KB).toFixed(1).replace('.', ',')
  return <Quantity value={megabytes} unit={t('units.mb')} />
}

const KB = 1024

export function Milliseconds({ value }: { value: number }) {
  const { t } = useTranslation()
  return <Quantity value={value} unit={t('units.ms')} />
}

export function YesNo({ value }: { value: boolean }) {
  const { t } = useTranslation()
  return t(value ? 'yes' : 'no')
}

/**
 * Needs just a name and a role, so callers without a full user can pass an object made of the two.
 */
export function Person({ user }: { user: Pick<UserSummary, 'name' | 'role'> }) {
  const { t } = useTranslation()
  return (
    <>
      <Bidi className="font-medium">{user.name}</Bidi>{' '}
      <span className="font-normal text-ink-2">{t(`roles.${user.role}`)}</span>
    </>
  )
}
