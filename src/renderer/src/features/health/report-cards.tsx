/*
 * Turns one health report into cards, in two groups so that the page can place its write test
 * between them. The cards draw straight from the report passed down, and none keeps a copy. The
 * chain card is the one that acts: it asks for a new check and writes the answer into the cached
 * report, from which the page draws again. Folder problems are found by shared code, and the card
 * here only words them.
 */
import { useQueryClient } from '@tanstack/react-query'
import {
  AppWindow,
  Check,
  Clock,
  Folder,
  Layers,
  ShieldCheck,
  TriangleAlert,
  Zap,
} from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { FolderCheck, HealthReport } from '../../../../shared/answers/core.ts'
import { grouped } from '../../../../shared/formats.ts'
import { folderProblems } from '../../../../shared/support.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Day, Instant, Milliseconds, Size, YesNo } from '../../components/values.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { call } from '../../lib/call.ts'
import { keyOf, useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { HealthCard, HealthFact, HealthFacts, Tech } from './health-card.tsx'

interface ReportProps {
  report: HealthReport
}

/**
 * A fragment, not a wrapper element, keeps each card a direct child of the page's grid.
 */
export const ReportCards = ({ report }: ReportProps) => (
  <>
    <ProgramCard report={report} />
    <DatabaseCard {...report} />
    <ChainCard {...report} />
    <ClockCard {...report} />
    <FoldersCard report={report} />
  </>
)

/** What is settled before a person sees the program. */
export const StartCards = ({ report }: ReportProps) => (
  <>
    <WarningsCard warnings={report.startupWarnings} />
    <FusesCard {...report} />
  </>
)

/**
 * The schema line joins translated words with a build identifier, so its direction follows its
 * text while the build alone is held left to right.
 */
function ProgramCard({ report }: ReportProps) {
  // Bare keys are looked up in health, the first namespace; the program's name needs the common:
  // prefix.
  const { t } = useTranslation(['health', 'common'])
  const { appVersion, build, packaged, platform, arch, versions, database } = report
  return (
    <HealthCard title={t('app.title')} icon={<AppWindow />}>
      <HealthFacts>
        <HealthFact label={t('app.version')}>
          <Ltr>
            {t('common:appName')} {appVersion}
          </Ltr>
          <Tech mixed>
            {t('app.schema', { version: database.schemaVersion })} · {t('app.build')}{' '}
            <Ltr>{build}</Ltr>
          </Tech>
        </HealthFact>
        <HealthFact label={t('app.engine')}>
          <Ltr>Chromium {versions.shell}</Ltr>
          <Tech>
            node {versions.node} · blink {versions.renderer} · sqlite {versions.sqlite}
          </Tech>
        </HealthFact>
        <HealthFact label={t('app.platform')}>
          <Ltr>
            {platform} {arch}
          </Ltr>
        </HealthFact>
        <HealthFact label={t('app.packaged')}>
          {t(packaged ? 'app.installed' : 'app.development')}
        </HealthFact>
      </HealthFacts>
    </HealthCard>
  )
}

function DatabaseCard({ database }: Pick<HealthReport, 'database'>) {
  const { t } = useTranslation('health')
  return (
    <HealthCard title={t('database.title')} icon={<Layers />}>
      <HealthFacts>
        <HealthFact label={t('database.size')}>
          <Size bytes={database.sizeBytes} />
          <Tech>{database.path}</Tech>
        </HealthFact>
        <HealthFact label={t('database.journal')}>
          <Ltr>
            {database.journalMode} · {database.synchronous}
          </Ltr>
          <Tech>journal_mode · synchronous</Tech>
        </HealthFact>
        <HealthFact label={t('database.foreignKeys')}>
          <YesNo value={database.foreignKeys} />
        </HealthFact>
        <HealthFact label={t('database.recursiveTriggers')}>
          <YesNo value={database.recursiveTriggers} />
        </HealthFact>
        <HealthFact label={t('database.installId')}>
          <Tech>{database.installId}</Tech>
        </HealthFact>
      </HealthFacts>
    </HealthCard>
  )
}

/** How many bars stand under the count of the writes. */
const CHAIN_BARS = 18

/**
 * A broken chain gets two more facts, the place and the reason; a missing place is shown as 0. The
 * bars are decoration, hidden from screen readers: 18 of them stand there whether the count is 5
 * or 50,000, and only their colour follows the state.
 */
function ChainCard({ chain }: Pick<HealthReport, 'chain'>) {
  const { t } = useTranslation('health')
  const client = useQueryClient()
  const refresh = useRefresh()
  const verify = useAction(
    () => call('chain.verify', {}),
    (answer) => {
      // Replaces only the chain part, so the other cards keep their values and the whole report
      // need not be read again. With no report in the cache the updater returns undefined, and the
      // query client then leaves the cache alone.
      client.setQueryData<HealthReport>(
        keyOf('health.report'),
        (report) => report && { ...report, chain: answer },
      )
      // The app status is a separate reading that the edit above does not reach, so it has to be
      // refreshed on its own.
      refresh('app.status')
    },
  )
  // One tone serves the icon, the pill and the bars, so the three cannot disagree.
  const tone = chain.ok ? 'ok' : 'bad'
  return (
    <HealthCard
      title={t('chain.title')}
      icon={<ShieldCheck />}
      tone={tone}
      pill={{ tone, text: t(chain.ok ? 'chain.ok' : 'chain.broken') }}
      foot={
        <>
          <span className="paragraph">{t('chain.hint')}</span>
          <ActionButton
            variant="outline"
            size="sm"
            pending={verify.pending}
            onClick={() => void verify.run()}
          >
            {!verify.pending && <Check />}
            {t('chain.verify')}
          </ActionButton>
        </>
      }
    >
      <div>
        <p>
          <Ltr className="text-4xl font-bold tabular-nums">{grouped(chain.count)}</Ltr>
        </p>
        <p className="text-sm text-ink-2">{t('chain.count', { count: chain.count })}</p>
        <div aria-hidden data-tone={tone} className="mt-2 flex gap-1">
          {Array.from({ length: CHAIN_BARS }, (_, at) => (
            <span key={at} className="h-1.5 flex-1 rounded-full bg-(--tone-dot)" />
          ))}
        </div>
      </div>
      <ErrorNote error={verify.error} />
      <HealthFacts>
        {!chain.ok && (
          <>
            <HealthFact label={t('chain.brokenAt')}>
              <Ltr>{chain.brokenAt ?? 0}</Ltr>
            </HealthFact>
            <HealthFact label={t('chain.reason')}>
              <Tech>{chain.reason}</Tech>
            </HealthFact>
          </>
        )}
        <HealthFact label={t('chain.head')}>
          <Ltr>{chain.headSeq}</Ltr>
          <Tech>{chain.headHash}</Tech>
        </HealthFact>
        <HealthFact label={t('chain.took')}>
          <Milliseconds value={chain.tookMs} />
        </HealthFact>
      </HealthFacts>
    </HealthCard>
  )
}

/**
 * Nothing is compared here: osOffsetMatches arrives in the report and decides the pill, the offset
 * fact and the warning together. The time shown is nowMs from the report, not a clock kept by this
 * card.
 */
function ClockCard({ clock }: Pick<HealthReport, 'clock'>) {
  const { t } = useTranslation('health')
  const matches = clock.osOffsetMatches
  return (
    <HealthCard
      title={t('clock.title')}
      icon={<Clock />}
      pill={{ tone: matches ? 'ok' : 'bad', text: t(matches ? 'clock.ok' : 'clock.wrong') }}
    >
      <HealthFacts>
        <HealthFact label={t('clock.now')}>
          <Instant ms={clock.nowMs} />
        </HealthFact>
        <HealthFact label={t('clock.bizDate')}>
          <Day date={clock.bizDate} />
        </HealthFact>
        <HealthFact label={t('clock.timeZone')}>
          <Ltr>{clock.timeZone}</Ltr>
        </HealthFact>
        <HealthFact label={t('clock.osOffset')}>
          {matches ? t('clock.matches') : <span className="text-bad">{t('clock.differs')}</span>}
        </HealthFact>
      </HealthFacts>
      {!matches && <Problem>{t('clock.osOffsetWarning')}</Problem>}
    </HealthCard>
  )
}

/**
 * Each name does two jobs: it is a key of report.folders and the end of a translation key, so data
 * is read from report.folders.data and labelled by folders.data. A name added here needs both.
 */
const FOLDERS = ['data', 'drop', 'vault'] as const

function FoldersCard({ report }: ReportProps) {
  const { t } = useTranslation('health')
  // An empty list means the folders are sound. Each problem is the end of a translation key and
  // also a React key, so the same one must not occur twice.
  const problems = folderProblems(report)
  const isSound = problems.length === 0
  return (
    <HealthCard
      title={t('folders.title')}
      icon={<Folder />}
      pill={{ tone: isSound ? 'ok' : 'bad', text: t(isSound ? 'folders.ok' : 'folders.check') }}
    >
      <HealthFacts>
        {FOLDERS.map((name) => (
          <HealthFact key={name} label={t(`folders.${name}`)}>
            <FolderFact folder={report.folders[name]} asking={report.askingWindows} />
          </HealthFact>
        ))}
      </HealthFacts>
      {problems.map((problem) => (
        <Problem key={problem}>{t(`folders.${problem}`)}</Problem>
      ))}
    </HealthCard>
  )
}

/**
 * Only a missing folder turns the first line to the bad colour; one that exists but is read-only
 * keeps the normal colour and is told apart by its words. A known owner is shown even while asking
 * is true.
 */
function FolderFact({
  folder: { exists, writable, path, owner },
  asking,
}: {
  folder: FolderCheck
  /**
   * One flag for the whole report: while it is true, each folder without an owner shows the
   * waiting text, and afterwards the unknown text.
   */
  asking: boolean
}) {
  const { t } = useTranslation('health')
  return (
    <>
      <span className={exists ? undefined : 'text-bad'}>
        {t(exists ? 'folders.exists' : 'folders.absent')} ·{' '}
        {t(writable ? 'folders.writable' : 'folders.readOnly')}
      </span>
      <Tech>{path}</Tech>
      <Tech mixed>
        {owner ? (
          <>
            {t('folders.owner')} <bdi dir="ltr">{owner}</bdi>
          </>
        ) : (
          t(asking ? 'folders.ownerAsking' : 'folders.ownerUnknown')
        )}
      </Tech>
    </>
  )
}

/**
 * The alert role lets a screen reader announce a problem that turns up in a later report, without
 * the focus moving there.
 */
const Problem = ({ children }: { children: string }) => (
  <p role="alert" className="text-sm paragraph text-bad">
    {children}
  </p>
)

/**
 * With no warnings the icon stays muted and the pill is ok; with 3 warnings both turn bad and the
 * pill shows 3. The index serves as the key because two warnings may have the same text.
 */
function WarningsCard({ warnings }: { warnings: readonly string[] }) {
  const { t } = useTranslation('health')
  const { length } = warnings
  return (
    <HealthCard
      title={t('warnings.title')}
      icon={<TriangleAlert />}
      tone={length === 0 ? 'mute' : 'bad'}
      pill={
        length === 0
          ? { tone: 'ok', text: t('warnings.none') }
          : { tone: 'bad', text: <Ltr>{length}</Ltr> }
      }
    >
      {length === 0 ? (
        <p className="paragraph">{t('warnings.clean')}</p>
      ) : (
        <ul className="flex flex-col gap-2">
          {warnings.map((warning, at) => (
            <li key={at}>
              <Tech className="text-bad">{warning}</Tech>
            </li>
          ))}
        </ul>
      )}
    </HealthCard>
  )
}

/**
 * Two fields give three outcomes. Fuses that are present are listed, whatever readingFuses says;
 * absent ones show the waiting text while readingFuses is true, and otherwise the text that they
 * cannot be read. An empty object counts as present and gives an empty list.
 */
function FusesCard({ fuses, readingFuses }: Pick<HealthReport, 'fuses' | 'readingFuses'>) {
  const { t } = useTranslation('health')
  return (
    <HealthCard title={t('fuses.title')} icon={<Zap />}>
      <p className="paragraph text-ink-2">{t('fuses.intro')}</p>
      {fuses ? (
        <HealthFacts>
          {Object.entries(fuses).map(([name, on]) => (
            <HealthFact key={name} label={<Tech>{name}</Tech>}>
              {t(on ? 'fuses.on' : 'fuses.off')}
            </HealthFact>
          ))}
        </HealthFacts>
      ) : (
        <p className="paragraph">{t(readingFuses ? 'fuses.reading' : 'fuses.unreadable')}</p>
      )}
    </HealthCard>
  )
}
