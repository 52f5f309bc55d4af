/*
 * Tells the user that there is nothing at this place and offers a link back to the start page. The
 * button hands its look to the router's link, so the result is one real link that navigates inside
 * the program.
 */
import { Compass, House } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { EmptyState } from './notes.tsx'
import { PageHeader } from './page-header.tsx'
import { Button } from './ui/button.tsx'

export function NotFoundPage() {
  const { t } = useTranslation('shell')
  return (
    <>
      <PageHeader title={t('notFound.title')} />
      <div className="rounded-xl bg-surface shadow-card">
        <EmptyState
          icon={<Compass />}
          title={t('notFound.body')}
          action={
            <Button asChild variant="outline">
              <Link to="/">
                <House />
                {t('notFound.home')}
              </Link>
            </Button>
          }
        />
      </div>
    </>
  )
}
