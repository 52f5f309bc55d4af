import { useTranslation } from 'react-i18next'
import { Navigate, useSearchParams } from 'react-router'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { useRead } from '../../lib/readings.ts'
import { useCashVisit } from './cash-writes.ts'
import { ClosePage } from './close-page.tsx'
import { DayView } from './day-view.tsx'

/** The cash box on the centre's day, and the count that ends it. */
export function CashPage() {
  const { t } = useTranslation('cash')
  const view = useSearchParams()[0].get('view')
  const { data: status, error } = useRead('cash.status')
  if (view === 'month') return <Navigate replace to="/reports" />
  // A later reading that fails must not take a count away from the screen.
  if (status) return <Visit status={status} closing={view === 'close'} />
  return (
    <>
      <PageHeader title={t('title')} />
      {error ? <ErrorNote error={error} /> : <Loading />}
    </>
  )
}

/** From the day to its close and back, it is one visit. */
function Visit({ status, closing }: { status: CashStatus; closing: boolean }) {
  useCashVisit(status.today)
  if (!closing) return <DayView status={status} />
  return status.started ? <ClosePage status={status} /> : <Navigate replace to="/cash" />
}
