/*
 * Heads the health page with one verdict and a button that copies a report. Shared code works out
 * the verdict from the report given by the page, the current alarms and the backup level. The
 * result then picks the icon, the tone, the sentence and the weight of the button, so these change
 * together.
 */
import { CircleCheck, Copy, Phone, TriangleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { HealthReport } from '../../../../shared/answers/core.ts'
import { supportVerdict } from '../../../../shared/support.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { DoneNote, ErrorNote } from '../../components/notes.tsx'
import { SupplierContact } from '../../components/supplier-contact.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { useRead } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'

/**
 * Keyed by what supportVerdict returns: a new verdict needs an entry here and a text under verdict
 * in the translations.
 */
const LOOKS = {
  ok: { tone: 'ok', icon: <CircleCheck /> },
  date: { tone: 'warn', icon: <TriangleAlert /> },
  call: { tone: 'bad', icon: <Phone /> },
} as const

/** All is well, the date needs confirming, or the supplier must be called, with the report to send. */
export function Verdict({ report }: { report: HealthReport }) {
  const { t } = useTranslation('health')
  const { alarms } = useStatus()
  // Without data the level is null, so the verdict is drawn at once and may change when the level
  // arrives.
  const backups = useRead('backup.status').data?.level ?? null
  const supplier = useRead('settings.get').data?.supplier ?? null
  // The call carries no report, so what gets copied is not taken from the prop above.
  const copy = useAction(() => call('health.copyReport', {}))
  const verdict = supportVerdict({ report, alarms, backups })
  const { tone, icon } = LOOKS[verdict]
  return (
    <div className="flex flex-wrap items-center gap-4 rounded-xl bg-surface p-4 shadow-card">
      <span
        aria-hidden
        data-tone={tone}
        className="grid size-11 shrink-0 place-items-center rounded-xl bg-(--tone-fill) text-(--tone) [&>svg]:size-5"
      >
        {icon}
      </span>
      <div className="flex min-w-50 flex-1 flex-col gap-0.5">
        <p className="text-2xl">{t(`verdict.${verdict}`)}</p>
        <SupplierContact supplier={supplier} />
        <p className="text-sm paragraph text-ink-2">{t('report.note')}</p>
      </div>
      <ActionButton
        variant={verdict === 'call' ? 'default' : 'outline'}
        pending={copy.pending}
        onClick={() => void copy.run()}
      >
        {!copy.pending && <Copy />}
        {t('report.copy')}
      </ActionButton>
      <div className="w-full empty:hidden">
        {copy.done && <DoneNote>{t('report.done')}</DoneNote>}
        <ErrorNote error={copy.error} />
      </div>
    </div>
  )
}
