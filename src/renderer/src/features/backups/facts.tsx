/*
 * Draws three cells from one backup status: the last verified backup, the last protected one and
 * the drive that has waited longest. Each cell is a Fact, with a label, a main line, a pill that
 * sums up the state and perhaps a background wash. protectedState and oldest make the choices for
 * the second and third cell, and the reasons in the status decide which of their warnings appear.
 * Nothing is kept between renders, so the cells follow the status they are given.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { BackupStatus, Manifest } from '../../../../shared/answers/backup.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Size } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { oldest, protectedState, type Wash } from './fact-states.ts'
import { FileName } from './file-name.tsx'
import { BigWhen, When } from './when.tsx'

/** Where the copies are: on the PC, out of everybody's reach, and away from the centre. */
export const BackupFacts = ({ status }: { status: BackupStatus }) => (
  <div className="grid divide-y divide-line border-t border-line sm:grid-cols-3 sm:divide-x sm:divide-y-0">
    <LastVerifiedFact lastVerified={status.lastVerified} />
    <ProtectedFact status={status} />
    <DrivesFact status={status} />
  </div>
)

function LastVerifiedFact({ lastVerified }: Pick<BackupStatus, 'lastVerified'>) {
  const { t } = useTranslation('backups')
  return (
    <Fact label={t('status.lastVerified')}>
      {lastVerified ? (
        <>
          <BigWhen ms={lastVerified.createdAtMs} />
          <StatusPill tone="ok">{t('status.verified')}</StatusPill>
          <ManifestLine manifest={lastVerified} />
        </>
      ) : (
        <>
          <Missing>{t('status.noBackup')}</Missing>
          <StatusPill tone="bad">{t('status.none')}</StatusPill>
        </>
      )}
    </Fact>
  )
}

function ProtectedFact({ status }: { status: BackupStatus }) {
  const { t } = useTranslation('backups')
  const { lastProtected, taskHeartbeatAtMs } = status
  // The reasons are looked at first, so the pill can say that copying has stopped even when
  // lastProtected is null and the line above it says there is no backup.
  const { tone, key, wash } = protectedState(status)
  return (
    <Fact label={t('status.lastProtected')} wash={wash}>
      {lastProtected ? (
        <BigWhen ms={lastProtected.createdAtMs} before={t('status.copyOf')} />
      ) : (
        <Missing>{t('status.noBackup')}</Missing>
      )}
      <StatusPill tone={tone}>{t(`status.${key}`)}</StatusPill>
      {lastProtected && <ManifestLine manifest={lastProtected} />}
      <p className="text-xs text-ink-3">
        <Sentence
          text={t('status.heartbeatLine')}
          parts={{
            when: taskHeartbeatAtMs === null ? t('status.never') : <When ms={taskHeartbeatAtMs} />,
          }}
        />
      </p>
    </Fact>
  )
}

function DrivesFact({ status: { usbDrives, reasons } }: { status: BackupStatus }) {
  const { t } = useTranslation('backups')
  const drive = oldest(usbDrives)
  // The drive shown is not counted: with three drives this is 2. For an empty list it is -1, but
  // the return below comes before it is used.
  const others = usbDrives.length - 1
  if (!drive) {
    return (
      <Fact label={t('usb.title')} wash="warn">
        <Missing>{t('usb.none')}</Missing>
        <StatusPill tone="warn">{t('status.toAdd')}</StatusPill>
      </Fact>
    )
  }
  // Staleness goes before presence: a plugged-in drive still gets the bring-back pill while this
  // reason stands. The main line is chosen apart from it, by whether lastCopyAtMs is null.
  const isStale = reasons.includes('away_drive_stale')
  return (
    <Fact
      label={<Sentence text={t('status.drive')} parts={{ label: <Bidi>{drive.label}</Bidi> }} />}
      wash={isStale ? 'warn' : undefined}
    >
      {drive.lastCopyAtMs === null ? (
        <Missing>{t('status.neverCopied')}</Missing>
      ) : (
        <BigWhen ms={drive.lastCopyAtMs} before={t('status.copyOf')} />
      )}
      {isStale ? (
        <StatusPill tone="warn">{t('status.bringBack')}</StatusPill>
      ) : (
        <StatusPill tone={drive.present ? 'ok' : 'mute'}>
          {t(drive.present ? 'usb.present' : 'usb.absent')}
        </StatusPill>
      )}
      {others > 0 && (
        <p className="text-xs text-ink-3">{t('status.otherDrives', { count: others })}</p>
      )}
    </Fact>
  )
}

interface FactProps {
  label: ReactNode
  /**
   * Undefined is allowed outright because callers pass the prop even when nothing calls for a
   * wash.
   */
  wash?: Wash | undefined
  children: ReactNode
}

const Fact = ({ label, wash, children }: FactProps) => (
  <div className={`flex flex-col items-start gap-1.5 px-4 py-3 ${wash ? WASHES[wash] : ''}`}>
    <h3 className="text-sm font-normal text-ink-2">{label}</h3>
    {children}
  </div>
)

/**
 * Whole class names, as Tailwind finds them by scanning the source; one pieced together from the
 * wash would get no style. Fact reads this at render, after the module has loaded, so it can stand
 * below Fact.
 */
const WASHES: Record<Wash, string> = { warn: 'bg-warn-fill/40', bad: 'bg-bad-fill/40' }

const Missing = ({ children }: { children: ReactNode }) => <p className="text-xl">{children}</p>

/** How a backup was made, and its file. */
function ManifestLine({ manifest }: { manifest: Manifest }) {
  const { t } = useTranslation('backups')
  const { trigger, sizeBytes, headSeq, file } = manifest
  return (
    <div className="text-xs text-ink-3">
      <Pieces>
        {t(`manifest.triggers.${trigger}`)}
        <Size bytes={sizeBytes} />
        <Sentence text={t('manifest.headSeqShort')} parts={{ seq: <Ltr>{headSeq}</Ltr> }} />
      </Pieces>
      <FileName>{file}</FileName>
    </div>
  )
}
