import { useTranslation } from 'react-i18next'

import { PageHeader } from '../../components/page-header.tsx'

export function ReportsPage() {
  const { t } = useTranslation('shell')
  return <PageHeader title={t('nav.reports')} />
}
