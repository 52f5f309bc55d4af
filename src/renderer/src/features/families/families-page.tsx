/*
 * Frames the family search with a title and, for an admin, a link to the import, but sends an
 * address that asks for the unpaid view on to the unpaid page.
 */
import { Upload } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link, Navigate, useSearchParams } from 'react-router'

import { PageHeader } from '../../components/page-header.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { FamilySearch } from './family-search.tsx'

export function FamiliesPage() {
  const { t } = useTranslation(['people', 'import'])
  const isAdmin = useIsAdmin()
  const [asked] = useSearchParams()
  // Replacing the history entry keeps Back from landing here, which would only redirect again.
  // With any other view, or none, the search is shown.
  if (asked.get('view') === 'unpaid') return <Navigate to="/unpaid" replace />
  return (
    <>
      <PageHeader
        title={t('families.title')}
        subtitle={t('families.subtitle')}
        actions={
          isAdmin && (
            <Button asChild variant="outline">
              <Link to="/import">
                <Upload />
                {t('import:links.families')}
              </Link>
            </Button>
          )
        }
      />
      <FamilySearch />
    </>
  )
}
