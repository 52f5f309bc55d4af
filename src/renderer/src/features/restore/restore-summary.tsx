/*
 * Lays out the preview of a chosen copy: when it was made, its last write, its users, and how many
 * live writes a restore would drop. It only displays what it is given and asks for nothing itself.
 * RestoreFlow keeps these props as its state and spreads them in, so the source shown stays the
 * one noted when the preview was answered.
 */
import { Check, ShieldCheck } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { RestorePreview, RestoreSource } from '../../../../shared/answers/backup.ts'
import { Fact, Facts } from '../../components/facts.tsx'
import { StatusPill } from '../../components/status.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Alert, AlertDescription } from '../../components/ui/alert.tsx'
import { Instant, Person } from '../../components/values.tsx'
import { Ltr } from '../../i18n/isolated.tsx'

export interface RestoreSummaryProps {
  /**
   * The same object carries the token and the count of lost writes that the confirm step uses, so
   * both steps speak of one preview.
   */
  preview: RestorePreview
  /**
   * Picks the text under the heading, through the key restore.sources followed by this value.
   */
  source: RestoreSource
}

/** What the chosen copy holds, and what would be lost with it. */
export function RestoreSummary({ preview, source }: RestoreSummaryProps) {
  const { t } = useTranslation('backups')
  // Null for lastEventAtMs means that the copy holds no write, and gets a text instead of a time.
  // The lost count decides twice: 0 is shown without the warning colour and with no alert, while 3
  // is shown in it and adds a warning worded for 3.
  const { manifest, lastEventAtMs, liveWritesAfterBackup: lost, users } = preview
  // The pill and the line on the checks have no condition, because a summary exists only after a
  // preview was answered without a refusal.
  return (
    <>
      <div className="flex items-center gap-3">
        <span
          aria-hidden
          className="grid size-11 shrink-0 place-items-center rounded-xl bg-ok-fill text-ok [&>svg]:size-5"
        >
          <ShieldCheck />
        </span>
        <div className="me-auto">
          <StepHeading className="text-xl">
            <Instant ms={manifest.createdAtMs} />
          </StepHeading>
          <p className="text-sm text-ink-2">{t(`restore.sources.${source}`)}</p>
        </div>
        <StatusPill tone="ok">{t('restore.summary.verified')}</StatusPill>
      </div>
      <Facts>
        <Fact label={t('restore.summary.createdAt')}>
          <Instant ms={manifest.createdAtMs} />
        </Fact>
        <Fact label={t('restore.summary.lastWrite')}>
          {lastEventAtMs === null ? t('restore.summary.noWrite') : <Instant ms={lastEventAtMs} />}
        </Fact>
        <Fact label={t('restore.summary.lost')}>
          <Ltr className={`font-bold ${lost > 0 ? 'text-bad' : ''}`}>{lost}</Ltr>
        </Fact>
        <Fact label={t('restore.summary.users')}>
          {users.map((user) => (
            <div key={user.id}>
              <Person user={user} />
            </div>
          ))}
        </Fact>
        <Fact label={t('restore.summary.checks')}>
          <span className="flex items-center gap-1.5">
            <Check aria-hidden className="shrink-0 text-ok" />
            {t('restore.summary.checksPassed')}
          </span>
        </Fact>
        <Fact label={t('manifest.appVersion')}>
          <Ltr>{manifest.appVersion}</Ltr>
        </Fact>
      </Facts>
      {lost > 0 && (
        <Alert variant="warn" role="note">
          <AlertDescription>{t('restore.summary.lostWarning', { count: lost })}</AlertDescription>
        </Alert>
      )}
    </>
  )
}
