/*
 * Sums up the backups on the home page: the level as a pill, the times of the newest copies, and a
 * warning unless the level is none. The status is read again at a set interval, and its level goes
 * through levelShown before anything is drawn, so the pill and the warning start from the same
 * value.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { BackupStatus, DriveStatus } from '../../../../shared/answers/backup.ts'
import { headlineOf, LEVEL_TONE, levelShown } from '../../components/backup-level.ts'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { formatInstant, instantParts } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { BACKUP_STATUS_EVERY_MS, useRead } from '../../lib/readings.ts'
import { HomeCard } from './home-card.tsx'

/** Whether the data are safe, and where the newest copies are. */
export function BackupsCard() {
  const { t } = useTranslation(['shell', 'backups'])
  const { data, error } = useRead('backup.status', { every: () => BACKUP_STATUS_EVERY_MS })
  // A repeat can fail while earlier data is still held. Testing the error as well hides the old
  // pill and times, so that the card shows the error without an outdated level. The spread makes a
  // new object and leaves the cached one as it was.
  const status = data && !error ? { ...data, level: levelShown(data) } : undefined
  return (
    <HomeCard
      title={t('nav.backups')}
      to="/backups"
      link={t('home.open')}
      linkLabel={`${t('home.open')} ${t('nav.backups')}`}
      state={
        status && (
          <StatusPill tone={LEVEL_TONE[status.level]}>
            {t(`nav.backupLevel.${status.level}`)}
          </StatusPill>
        )
      }
      error={error}
    >
      {status && (
        <>
          <Copies status={status} />
          {status.level !== 'none' && <Warning status={status} />}
        </>
      )}
    </HomeCard>
  )
}

function Copies({ status }: { status: BackupStatus }) {
  const { t } = useTranslation(['shell', 'backups'])
  const { running, lastVerified, lastProtected, usbDrives } = status
  // Undefined when no drive has received a copy. Drives without a copy time are dropped before
  // sorting: times of 5, null and 9 leave 5 and 9, and 9 is taken. That filter is what allows the
  // non-null mark on lastCopyAtMs below.
  const drive = newest(usbDrives)
  const noBackup = t('backups:status.noBackup')
  return (
    <dl className="grid divide-line max-sm:divide-y sm:grid-cols-3 sm:divide-x">
      <Copy
        label={t('backups:status.lastVerified')}
        hint={running ? t('backups:status.running') : lastVerified && t('home.backups.verified')}
      >
        {lastVerified ? <When ms={lastVerified.createdAtMs} /> : noBackup}
      </Copy>
      <Copy label={t('backups:status.lastProtected')} hint={t('home.backups.protected')}>
        {lastProtected ? <When ms={lastProtected.createdAtMs} /> : noBackup}
      </Copy>
      <Copy
        label={t('home.backups.usb')}
        hint={drive ? <Bidi>{drive.label}</Bidi> : t('home.backups.noUsb')}
      >
        {drive ? <When ms={drive.lastCopyAtMs!} /> : t('backups:status.neverCopied')}
      </Copy>
    </dl>
  )
}

/** The drive that received a copy last. */
const newest = (drives: readonly DriveStatus[]) =>
  drives
    .filter(({ lastCopyAtMs }) => lastCopyAtMs !== null)
    .toSorted((a, b) => b.lastCopyAtMs! - a.lastCopyAtMs!)[0]

interface CopyProps {
  label: string
  hint: ReactNode
  children: ReactNode
}

/**
 * The hint's row has a minimum height, so it keeps its room when the hint is null, as it is before
 * any verified copy exists.
 */
const Copy = ({ label, hint, children }: CopyProps) => (
  <div className="min-w-0 px-4 py-3">
    <dt className="text-sm text-ink-2">{label}</dt>
    <dd className="cut font-semibold">{children}</dd>
    <dd className="min-h-4 cut text-xs text-ink-2">{hint}</dd>
  </div>
)

/** "aujourd’hui à 09:02", or another day's date and time. */
function When({ ms }: { ms: number }) {
  const { t } = useTranslation('shell')
  const { bizDate: today } = useStatus()
  const { date, time } = instantParts(ms)
  // Today means the business date of the app status. A copy from another date gets its full date
  // and time, so a bare hour cannot be taken for today's.
  if (date !== today) return <Ltr>{formatInstant(ms)}</Ltr>
  return <Sentence text={t('home.todayAt')} parts={{ time: <Ltr>{time}</Ltr> }} />
}

/**
 * BackupsCard decides whether this is drawn and skips it for the level none. Without reasons the
 * headline stands alone. Each reason is also its React key, so it must occur only once.
 */
function Warning({ status }: { status: BackupStatus }) {
  const { level, reasons } = status
  const { t } = useTranslation('backups')
  return (
    <div
      data-tone={LEVEL_TONE[level]}
      className="border-t border-(--tone-line) bg-(--tone-fill) px-4 py-3"
    >
      <p className="font-semibold text-(--tone)">{t(headlineOf(status))}</p>
      {reasons.length > 0 && (
        <ul className="list-disc ps-4 text-sm">
          {reasons.map((reason) => (
            <li key={reason}>{t(`status.reasons.${reason}`)}</li>
          ))}
        </ul>
      )}
    </div>
  )
}
