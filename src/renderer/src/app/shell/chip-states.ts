/*
 * Turns the answers about the cash box and the backups into what a chip shows: a tone, the key of
 * a text, and a day or time. Today's date is handed in, not read from a clock. The first case that
 * fits wins, so the order of the tests is their priority.
 */
import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { LEVEL_TONE } from '../../components/backup-level.ts'
import type { Tone } from '../../components/tone.ts'
import { instantParts } from '../../i18n/formats.ts'

interface CashState {
  tone: Tone
  key: 'notStarted' | 'closeFirst' | 'open' | 'closed' | 'ready'
  date?: string
}

export function cashState({
  started,
  open,
  mustCloseFirst,
  lastClose,
  today,
}: CashStatus): CashState {
  if (!started) return { tone: 'mute', key: 'notStarted' }
  if (open && mustCloseFirst) return { tone: 'bad', key: 'closeFirst', date: open.bizDate }
  if (open) return { tone: 'ok', key: 'open', date: open.bizDate }
  // Nothing is open here. With today 2026-11-12, a last close on that day gives "closed"; one on
  // 2026-11-11, or none, gives "ready".
  return { tone: 'mute', key: lastClose?.bizDate === today ? 'closed' : 'ready', date: today }
}

interface BackupState {
  tone: Tone
  key: 'running' | 'never' | BackupStatus['level']
  time?: string | undefined
}

export function backupState(
  { running, lastVerified, level }: BackupStatus,
  today: string,
): BackupState {
  const time = lastVerified ? shortTime(lastVerified.createdAtMs, today) : undefined
  // Stands before the test for a missing backup, so a first one under way reads as running,
  // without a time, and not as "never".
  if (running) return { tone: 'info', key: 'running', time }
  if (!lastVerified) return { tone: 'bad', key: 'never' }
  return { tone: LEVEL_TONE[level], key: level, time }
}

/** "18:05" today, "11/11 18:05" on another day. */
function shortTime(ms: number, today: string): string {
  const { date, time } = instantParts(ms)
  // The first five characters are the day and month; the year is dropped.
  return date === today ? time : `${formatDate(date).slice(0, 5)} ${time}`
}
