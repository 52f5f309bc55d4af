/*
 * Draws the head of the backups page: a headline with its mark, the last verified backup, the
 * reasons behind the level, and a button that starts a backup. Hero is handed the status by its
 * caller and reads none itself; its run comes with a refresh of 'backup.status', so new facts
 * return through the same prop. The answer to that run is held apart from the status and feeds the
 * note on where the backup went. Before a first status there is a neutral mark and a general
 * title, with the button already in place.
 */
import { ShieldCheck, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type {
  BackupLevel,
  BackupRun,
  BackupStatus,
  SkippedBackup,
} from '../../../../shared/answers/backup.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { headlineOf, LEVEL_TONE, levelShown } from '../../components/backup-level.ts'
import { DrawnTick } from '../../components/drawn-tick.tsx'
import { NameList } from '../../components/name-list.tsx'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { call } from '../../lib/call.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { BackupFacts } from './facts.tsx'
import { FileName } from './file-name.tsx'
import { When } from './when.tsx'

export interface HeroProps {
  /** The last one read. */
  status: BackupStatus | undefined
  /** It is being read for the first time. */
  isPending: boolean
  /** Why the last reading was refused. */
  error: unknown
}

/** Whether the data are safe, in one sentence, and the button that makes them so. */
export function Hero({ status, isPending, error }: HeroProps) {
  const { t } = useTranslation('backups')
  const refresh = useRefresh()
  // The outcome of this run has its own error and result, so a refused backup and a refused
  // reading can each show an ErrorNote at the same time.
  const run = useAction(
    () => call('backup.runNow', {}),
    () => refresh('backup.status'),
  )
  // Stays undefined until there is a status, which is a different case from the level 'none'.
  const level = status && levelShown(status)
  // An unread status must not count as an alarm: the alert role is set only for a known level
  // other than 'none', so loading the page interrupts nobody who uses a screen reader.
  const isAlarming = level !== undefined && level !== 'none'
  // The bar also moves for a backup that the status reports and this button did not start. The
  // button itself follows run.pending alone.
  const isRunning = run.pending || status?.running
  return (
    <section className="overflow-clip rounded-xl bg-surface shadow-card">
      <div role={isAlarming ? 'alert' : undefined} className="flex items-center gap-4 p-4">
        <LevelMark level={level} />
        <div className="min-w-0 flex-1">
          <h2 className="text-2xl">{t(status ? headlineOf(status) : 'status.title')}</h2>
          {status && (
            <>
              <p className="paragraph text-ink-2">
                <LastBackup {...status} />
              </p>
              <Reasons {...status} />
            </>
          )}
        </div>
        <ActionButton size="lg" pending={run.pending} onClick={() => void run.run()}>
          {!run.pending && <ShieldCheck />}
          {t(run.pending ? 'status.runningNow' : 'status.runNow')}
        </ActionButton>
      </div>
      {isRunning && <ProgressBar />}
      <div className={`flex flex-col gap-3 px-4 pb-4 empty:hidden ${isRunning ? 'pt-4' : ''}`}>
        {isPending && <Loading />}
        <ErrorNote error={error} />
        {status && status.taskSkipped.length > 0 && <TaskSkipped skipped={status.taskSkipped} />}
        <ErrorNote error={run.error} />
        {run.result && <RunNote run={run.result} />}
      </div>
      {status && <BackupFacts status={status} />}
    </section>
  )
}

/**
 * A run in progress comes first, so the time of the last backup is not shown while another is
 * being made, even if there is one.
 */
function LastBackup({ running, lastVerified }: BackupStatus): ReactNode {
  const { t } = useTranslation('backups')
  if (running) return t('status.running')
  if (!lastVerified) return t('hero.noneYet')
  return <Sentence text={t('hero.last')} parts={{ when: <When ms={lastVerified.createdAtMs} /> }} />
}

/**
 * Each reason serves as the React key and as the end of a translation key, so a reason may stand
 * only once in the list and needs its own text under status.reasons.
 */
function Reasons({ level, reasons }: BackupStatus) {
  const { t } = useTranslation('backups')
  if (reasons.length === 0) return null
  return (
    <ul data-tone={LEVEL_TONE[level]} className="mt-1 font-medium text-(--tone)">
      {reasons.map((reason) => (
        <li key={reason} className="flex items-start gap-2">
          <TriangleAlert aria-hidden className="mt-0.5 shrink-0" />
          <span className="paragraph">{t(`status.reasons.${reason}`)}</span>
        </li>
      ))}
    </ul>
  )
}

/**
 * Three cases: no level yet gives a shield in the mute tone, 'none' gives the tick, and any other
 * level gives the triangle in its own tone. It is hidden from screen readers because the headline
 * beside it says the same in words.
 */
const LevelMark = ({ level }: { level: BackupLevel | undefined }) => (
  <span
    aria-hidden
    data-tone={level ? LEVEL_TONE[level] : 'mute'}
    className="grid size-14 shrink-0 place-items-center rounded-full bg-(--tone-fill) text-(--tone) [&>svg]:size-7"
  >
    {level === undefined ? <ShieldCheck /> : level === 'none' ? <DrawnTick /> : <TriangleAlert />}
  </span>
)

/**
 * Loops for as long as it is drawn and measures nothing, since the status only tells that a backup
 * runs and not how far it is.
 */
const ProgressBar = () => (
  <div aria-hidden className="h-1 bg-press">
    <div className="size-full animate-[grow_1600ms_ease-in-out_infinite] bg-primary" />
  </div>
)

/** What the protected folder has not taken, and why. */
function TaskSkipped({ skipped }: { skipped: readonly SkippedBackup[] }) {
  const { t } = useTranslation('backups')
  return (
    <Alert variant="warn" role="note">
      <AlertTitle>{t('skipped.title')}</AlertTitle>
      <AlertDescription>
        <ul className="list-disc ps-4">
          {skipped.map(({ file, reason }) => (
            <li key={file}>
              <FileName>{file}</FileName>
              {t('skipped.separator')}
              {t(`skipped.reasons.${reason}`)}
            </li>
          ))}
        </ul>
      </AlertDescription>
    </Alert>
  )
}

/** Where the backup just made has gone. */
function RunNote({ run: { manifest, copiedToUsb, encryptedCopyWritten } }: { run: BackupRun }) {
  // A backup without a USB copy is said outright, while a missing encrypted copy is passed over in
  // silence: its line appears only when one was written.
  const { t } = useTranslation('backups')
  return (
    <DoneNote>
      {t('status.done')} <FileName>{manifest.file}</FileName>
      <br />
      {copiedToUsb.length > 0 ? (
        <>
          {t('status.copiedToUsb')} <NameList names={copiedToUsb} />
        </>
      ) : (
        t('status.notCopiedToUsb')
      )}
      {encryptedCopyWritten && (
        <>
          <br />
          {t('status.encryptedWritten')}
        </>
      )}
    </DoneNote>
  )
}
