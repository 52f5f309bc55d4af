/*
 * Draws the bar above the page: a button for the search, a chip each for the cash box and the
 * backups, and the language switch. A chip reads its answer, has chip-states turn it into a tone,
 * a key and a day or time, and links to the page concerned. The search belongs to the caller,
 * which is told of a press through onSearch.
 */
import { Search } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { weekdayOf } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { LanguageSwitch } from '../../components/language-switch.tsx'
import { StatusDot } from '../../components/status.tsx'
import type { Tone } from '../../components/tone.ts'
import { Kbd } from '../../components/ui/kbd.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import { backupState, cashState } from './chip-states.ts'

/**
 * Ctrl K is only shown and announced by the button; no key is listened for in this component.
 */
export function TopBar({ onSearch }: { onSearch: () => void }) {
  const { t } = useTranslation('shell')
  return (
    <header className="flex min-h-15 shrink-0 items-center gap-1 px-6 py-3 max-md:flex-wrap">
      <button
        type="button"
        aria-haspopup="dialog"
        aria-keyshortcuts="Control+K"
        className="flex h-9 w-78 min-w-0 cursor-pointer items-center gap-2 rounded-md border border-line-strong bg-surface ps-3 pe-2 text-ink-3 transition-colors hover:border-field"
        onClick={onSearch}
      >
        <Search aria-hidden className="shrink-0 text-ink-2" />
        <span className="cut min-w-0 flex-1 text-start">{t('top.search')}</span>
        <Kbd>Ctrl K</Kbd>
      </button>
      <span className="flex-1" />
      <CashChip />
      <BackupChip />
      <LanguageSwitch />
    </header>
  )
}

function CashChip() {
  const { t } = useTranslation('shell')
  const { data } = useRead('cash.status')
  // Without an answer there is no chip, rather than one that guesses at a state.
  if (!data) return null
  // date is missing for a box that isn't started, and the chip then shows its words alone.
  const { tone, key, date } = cashState(data)
  return (
    <Chip to="/cash" tone={tone} aside={date && <DayOf date={date} />}>
      {t(`top.cash.${key}`)}
    </Chip>
  )
}

function BackupChip() {
  const { t } = useTranslation('shell')
  const { bizDate } = useStatus()
  const { data } = useRead('backup.status')
  if (!data) return null
  // The business date decides how the time reads: on 2026-11-12, a backup of that day shows
  // "09:02" and one of the day before "11/11 18:05".
  const { tone, key, time } = backupState(data, bizDate)
  return (
    <Chip to="/backups" tone={tone} aside={time && <Ltr>{time}</Ltr>}>
      {t(`top.backup.${key}`)}
    </Chip>
  )
}

interface ChipProps {
  to: string
  tone: Tone
  /** A day or a time, after the words. */
  aside?: ReactNode
  children: ReactNode
}

/**
 * The dot between the words and the aside is drawn only with an aside, so none is left hanging,
 * and screen readers skip it.
 */
const Chip = ({ to, tone, aside, children }: ChipProps) => (
  <Link
    to={to}
    className="flex h-8 items-center gap-2.5 rounded-full px-3 text-sm font-medium whitespace-nowrap text-ink-2 transition-colors hover:bg-press hover:text-ink"
  >
    <StatusDot tone={tone} />
    <span>
      {children}
      {aside && (
        <span className="font-normal text-ink-3">
          <span aria-hidden> · </span>
          {aside}
        </span>
      )}
    </span>
  </Link>
)

/** "jeu. 12/11" */
function DayOf({ date }: { date: string }) {
  // The weekday names come from the catalogue's texts. The cast to 1 below serves the type check
  // alone: the real weekday still picks the name.
  const { t } = useTranslation('catalogue')
  return (
    <>
      {t(`weekdaysShort.${weekdayOf(date) as 1}`)} <Ltr>{formatDate(date).slice(0, 5)}</Ltr>
    </>
  )
}
