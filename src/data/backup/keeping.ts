import type { BackupTrigger } from '../../shared/answers/backup.ts'

export interface ProtectedBackup {
  name: string
  trigger: BackupTrigger
  /** When it came into the protected folder: a backup's own date may come from a wrong clock. */
  collectedAtMs: number
}

const DAY_MS = 86_400_000
const KEPT_NEWEST = 30
const KEPT_YOUNGER_THAN_MS = 30 * DAY_MS
const KEPT_MONTHS = 12

/**
 * Which databases the protected folder keeps: the newest ones, those of the last thirty days, the
 * last one of each month of a year, and every copy that was made before an update.
 */
export function databasesToKeep(backups: readonly ProtectedBackup[], clockMs: number): Set<string> {
  const newestFirst = backups.toSorted(
    (a, b) => b.collectedAtMs - a.collectedAtMs || (a.name < b.name ? 1 : -1),
  )
  // A clock set years ahead must not age the whole folder at once.
  const latest = newestFirst[0]
  const nowMs = latest ? Math.min(clockMs, latest.collectedAtMs + DAY_MS) : clockMs
  const months = new Set<number>()
  const kept = newestFirst.filter(({ trigger, collectedAtMs }, index) => {
    const month = monthOf(collectedAtMs)
    const firstOfMonth = !months.has(month)
    months.add(month)
    return (
      index < KEPT_NEWEST ||
      trigger === 'before_migration' ||
      nowMs - collectedAtMs < KEPT_YOUNGER_THAN_MS ||
      (firstOfMonth && monthOf(nowMs) - month < KEPT_MONTHS)
    )
  })
  return new Set(kept.map(({ name }) => name))
}

function monthOf(ms: number): number {
  const date = new Date(ms)
  return date.getUTCFullYear() * 12 + date.getUTCMonth()
}
