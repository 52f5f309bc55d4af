/*
 * Shows administrators the health of the program and sends others to the root route. One reading
 * of the health report feeds the verdict, the report cards and the excused backups, so these
 * appear once it has arrived. The write test and the supplier card do their own reading and stand
 * in the grid from the start, even when the report fails.
 */
import { RefreshCw } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Navigate } from 'react-router'

import { ActionButton } from '../../components/action-button.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import { ExcusedBackups } from '../backups/excused-backups.tsx'
import { SettingsFrame } from '../settings/settings-frame.tsx'
import { ReportCards, StartCards } from './report-cards.tsx'
import { SupplierCard } from './supplier-card.tsx'
import { Verdict } from './verdict.tsx'
import { WriteTest } from './write-test.tsx'

/** Windows takes its time to tell who owns a folder: a later report may know. */
const ASKING_AGAIN_EVERY_MS = 3000

/**
 * The check stands outside Health, so the report is not requested for a person who is redirected.
 */
export const HealthPage = () =>
  useIsAdmin() ? (
    <SettingsFrame current="advanced">
      <Health />
    </SettingsFrame>
  ) : (
    <Navigate replace to="/" />
  )

function Health() {
  const { t } = useTranslation(['health', 'common'])
  // isPending covers the first load, with nothing to show yet; isFetching also covers repeats, so
  // the button shows them while the earlier report stays on screen.
  const {
    data: report,
    error,
    isPending,
    isFetching,
    refetch,
  } = useRead('health.report', {
    // The latest report decides: the 3000 ms repeat goes on while either flag is set, and
    // undefined ends it.
    every: (last) =>
      last?.askingWindows || last?.readingFuses ? ASKING_AGAIN_EVERY_MS : undefined,
  })
  return (
    <div className="flex flex-col gap-4">
      <header className="flex flex-wrap items-center justify-between gap-x-6 gap-y-2 py-2">
        <div>
          <h2 tabIndex={-1} className="text-xl">
            {t('title')}
          </h2>
          <p className="text-sm paragraph text-ink-2">{t('intro')}</p>
        </div>
        <ActionButton variant="outline" pending={isFetching} onClick={() => void refetch()}>
          {!isFetching && <RefreshCw />}
          {t('common:actions.refresh')}
        </ActionButton>
      </header>
      {report && <Verdict report={report} />}
      {isPending && <Loading />}
      <ErrorNote error={error} />
      <div className="grid gap-4 sm:grid-cols-2 min-[1280px]:grid-cols-3">
        {report && <ReportCards report={report} />}
        <WriteTest />
        {report && <StartCards report={report} />}
        <SupplierCard />
      </div>
      {report && <ExcusedBackups heading="h3" showsEmpty backups={report.excusedBackups} />}
    </div>
  )
}
