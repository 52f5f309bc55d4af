/*
 * Shows the import to an admin and a locked notice to others; ImportFlow is mounted for admins
 * only, so its state and catalogue query do not start for anyone else.
 */
import { Lock } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { EmptyState } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { ImportFlow } from './import-flow.tsx'

export function ImportPage() {
  const { t } = useTranslation('import')
  if (useIsAdmin()) return <ImportFlow />
  return (
    <>
      <PageHeader title={t('title')} />
      <div className="rounded-xl bg-surface shadow-card">
        <EmptyState icon={<Lock />} title={t('adminOnly')} />
      </div>
    </>
  )
}
