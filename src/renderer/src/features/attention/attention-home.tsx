/*
 * Draws the attention section of the home page: the newest items since the start of the month
 * before last, a count of the unseen ones and a link to the full page. The list query decides
 * which of three things is shown: a failure or a wait, an empty state, or the entries. The
 * catalogue is read on its own and the section doesn't wait for it, so entries can be drawn while
 * it is still undefined.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useCatalogueIndex } from '../catalogue/catalogue-index.ts'
import { ShortEntry } from './attention-entry.tsx'
import { homePeriod, isNew, newCountOf, newestFirst, useAttentionList } from './attention-list.ts'

/**
 * Cuts the entries alone. The count beside the title is taken over the whole period, so it can say
 * 9 new above four entries.
 */
const SHOWN_ON_HOME = 4

/** The newest of what the admin should look at, for the home page. */
export function AttentionHome() {
  const { t } = useTranslation('attention')
  const { data, error } = useAttentionList(homePeriod(useStatus().bizDate))
  const catalogue = useCatalogueIndex()
  // The query can hold an error together with data from an earlier read. Dropping the data then
  // lets the error show instead of an outdated list.
  const list = error ? undefined : data
  return (
    <Section
      flush
      title={t('title')}
      actions={
        <>
          {list && list.items.length > 0 && <NewCount count={newCountOf(list)} />}
          <Button asChild variant="link" size="sm" className="-me-2.5">
            <Link to="/attention">{t('home.seeAll')}</Link>
          </Button>
        </>
      }
    >
      {!list ? (
        <div className="p-4">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      ) : list.items.length === 0 ? (
        <EmptyState compact icon={<Check />} title={t('home.none')} />
      ) : (
        <ul aria-label={t('home.latest')} className="py-2">
          {newestFirst(list.items)
            .slice(0, SHOWN_ON_HOME)
            .map((item, at) => (
              <ShortEntry
                key={`${item.seq} ${item.kind} ${at}`}
                {...{ item, catalogue }}
                isNew={isNew(item, list.lastSeenSeq)}
              />
            ))}
        </ul>
      )}
    </Section>
  )
}

function NewCount({ count }: { count: number }) {
  const { t } = useTranslation('attention')
  if (count === 0) return <span className="text-sm text-ink-2">{t('home.nothingNew')}</span>
  return <StatusPill tone="attn">{t('home.new', { count })}</StatusPill>
}
