/*
 * Lists the items of a period under a heading for each day, with the counts, the button that marks
 * them as seen and the receipt dialog. The chosen kind narrows the entries, while the count of new
 * items and the marking work on the whole list. All entries share one opened-receipt object with
 * the single dialog at the end, so the dialog isn't repeated for each entry.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { AttentionKind, AttentionList } from '../../../../shared/answers/attention.ts'
import { addDays } from '../../../../shared/dates.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { DoneNote, EmptyState } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { DayName } from '../cash/when.tsx'
import { useCatalogueIndex } from '../catalogue/catalogue-index.ts'
import { ReceiptDialog, useOpenedReceipt } from '../payments/receipt/receipt-dialog.tsx'
import { AttentionEntry } from './attention-entry.tsx'
import { isNew, newCountOf, newestFirst, type useMarkSeen } from './attention-list.ts'

export interface FeedProps {
  list: AttentionList
  /** Shows this kind alone. */
  kind: AttentionKind | ''
  /**
   * A true result shows the done note and an exact false shows the warning that something is still
   * unseen, so a result that isn't there yet must not be false.
   */
  mark: ReturnType<typeof useMarkSeen>
}

/** What happened, day by day, the newest first. */
export function Feed({ list, kind, mark }: FeedProps) {
  const { t } = useTranslation('attention')
  const { bizDate: today } = useStatus()
  const catalogue = useCatalogueIndex()
  const opened = useOpenedReceipt()
  // Left unsorted here. The items are sorted just before Map.groupBy, which keeps its keys in the
  // order they first appear, so the days come out newest first as well.
  const items = kind ? list.items.filter((item) => item.kind === kind) : list.items
  // Counted before the filter by kind. The button hides while a kind is chosen, because mark.run
  // takes the whole list and would mark entries that aren't on screen. A count above zero also
  // keeps an empty list away from it, where Math.max of no numbers would give -Infinity.
  const newCount = newCountOf(list)
  // Keyed by date: on 2026-11-12 it holds '2026-11-12' and '2026-11-11'. Any other day finds
  // nothing and its heading shows the date alone.
  const dayWords = { [today]: t('days.today'), [addDays(today, -1)]: t('days.yesterday') }
  return (
    <Section
      flush
      title={t('feed')}
      description={
        <Pieces>
          {t('lines.count', { count: items.length })}
          <Sentence
            text={t('lines.period')}
            parts={{ from: <Day date={list.from} />, to: <Day date={list.to} /> }}
          />
          {newCount > 0 ? t('home.new', { count: newCount }) : t('home.nothingNew')}
        </Pieces>
      }
      actions={
        <>
          {mark.result && <DoneNote>{t('markedSeen')}</DoneNote>}
          {newCount > 0 && !kind && (
            <ActionButton
              variant="outline"
              size="sm"
              pending={mark.pending}
              onClick={() => void mark.run(list)}
            >
              {!mark.pending && <Check />}
              {t('markSeen')}
            </ActionButton>
          )}
        </>
      }
    >
      {mark.result === false && (
        <p role="status" className="border-b border-line bg-warn-fill px-4 py-2 text-sm paragraph">
          {t('leftUnseen')}
        </p>
      )}
      {items.length === 0 ? (
        <EmptyState icon={<Check />} title={t(kind ? 'noneOfKind' : 'none')}>
          {t('emptyHint')}
        </EmptyState>
      ) : (
        [...Map.groupBy(newestFirst(items), ({ onDate }) => onDate)].map(([day, ofDay]) => (
          <section key={day}>
            <h3 className="border-b border-line bg-sunken px-4 py-1.5 text-sm font-semibold not-first:border-t">
              <DayName date={day} />{' '}
              {dayWords[day] && <span className="font-normal text-ink-2">{dayWords[day]}</span>}
            </h3>
            <ul className="divide-y divide-row-line">
              {ofDay.map((item, at) => (
                <AttentionEntry
                  key={`${item.seq} ${item.kind} ${at}`}
                  {...{ item, catalogue, opened }}
                  isNew={isNew(item, list.lastSeenSeq)}
                />
              ))}
            </ul>
          </section>
        ))
      )}
      <ReceiptDialog {...opened.dialog} />
    </Section>
  )
}
