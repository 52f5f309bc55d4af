/*
 * Puts the sessions page together: the header, then the form that records a session above the list
 * of those noted. Both wait for the catalogue and get the same one, along with the same day.
 */
import { useTranslation } from 'react-i18next'

import { PageHeader } from '../../components/page-header.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { WithCatalogue } from '../cash/from-catalogue.tsx'
import { RecordSession } from './record-session.tsx'
import { SessionList } from './session-list.tsx'

/** The lessons that the groups had. */
export function SessionsPage() {
  const { t } = useTranslation(['teachers', 'shell'])
  // Today is the business date from the app's status, not the clock of the machine.
  const { bizDate: today } = useStatus()
  return (
    <>
      <PageHeader title={t('shell:nav.sessions')} subtitle={t('sessions.subtitle')} />
      <WithCatalogue>
        {(catalogue) => (
          <>
            <RecordSession catalogue={catalogue} today={today} />
            <SessionList catalogue={catalogue} today={today} />
          </>
        )}
      </WithCatalogue>
    </>
  )
}
