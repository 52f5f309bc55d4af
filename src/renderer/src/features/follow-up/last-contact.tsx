/*
 * Draws the newest contact of one family out of its contact history: the outcome as a pill, the
 * promised day if there is one, then how, by whom and on which day. A failed read shows a dash, an
 * unfinished one a placeholder, and an empty history a short text.
 */
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { Pieces } from '../../components/pieces.tsx'
import { StatLoading } from '../../components/stat-loading.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Day } from '../../components/values.tsx'
import { NotedBy } from './contact-text.tsx'
import { useContacts } from './contacts.ts'

/** The last contact with a family, as a fact at the top of its page. */
export function LastContact({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('followup')
  const { data, error } = useContacts(payer.id)
  if (error) return '—'
  if (!data) return <StatLoading />
  // Takes the first entry as the latest, so useContacts has to give the newest first.
  const [last] = data
  if (!last) return <p className="text-ink-2">{t('history.none')}</p>
  const { how, outcome, promisedOn, on } = last
  return (
    <>
      <p className="flex flex-wrap items-center gap-x-2 font-medium">
        <StatusPill plain tone={outcome === 'promised' ? 'warn' : 'mute'}>
          {t(`outcome.${outcome}`)}
        </StatusPill>
        {promisedOn && (
          <span>
            {t('history.for')} <Day date={promisedOn} />
          </span>
        )}
      </p>
      <Pieces className="mt-1 text-sm text-ink-2">
        {t(`how.${how}`)}
        <NotedBy contact={last} />
        <Day date={on} />
      </Pieces>
    </>
  )
}
