/*
 * Shows an admin what happened in a period, with two date fields, a filter by kind and the feed
 * below; anyone else gets a title and a notice. The period in state drives the query, and the
 * answer can in turn widen that period, until a date is changed by hand. The kind never reaches
 * the query: it narrows the feed on screen only. The action that marks items as seen is created
 * here and passed to the feed, while its error and the move of focus are handled here.
 */
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { AttentionKind } from '../../../../shared/answers/attention.ts'
import { DATE_MAX, DATE_MIN, isIsoDate } from '../../../../shared/dates.ts'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { StatusPill } from '../../components/status.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { ExcusedBackups } from '../backups/excused-backups.tsx'
import { newCountOf, thisMonth, useAttentionList, useMarkSeen } from './attention-list.ts'
import { Feed } from './feed.tsx'
import { KINDS } from './kinds.ts'
import { OverpaidTeachers } from './overpaid-teachers.tsx'

/** What happened at the desk that the owner should look at after the fact. */
export function AttentionPage() {
  const { t } = useTranslation('attention')
  // The view is a component of its own so that its hooks, the list query among them, run for an
  // admin alone.
  if (useIsAdmin()) return <AttentionView />
  return <PageHeader title={t('title')} subtitle={t('adminOnly')} />
}

function AttentionView() {
  const { t } = useTranslation(['attention', 'shell'])
  const { bizDate: today } = useStatus()
  const title = useRef<HTMLHeadingElement>(null)
  const [period, setPeriod] = useState(thisMonth(today))
  const [isChosen, setIsChosen] = useState(false)
  const [kind, setKind] = useState<AttentionKind | ''>('')
  // ISO dates sort as text in the order of the days, so a plain comparison is enough: '2026-10-31'
  // <= '2026-11-01'. While this is false the query is switched off and an alert stands where the
  // list would be.
  const isValid = isIsoDate(period.from) && isIsoDate(period.to) && period.from <= period.to
  const { data: list, error } = useAttentionList(period, isValid)
  // Once nothing new is left, the button that was pressed disappears from the feed. Focus goes to
  // the heading so that keyboard and screen reader users keep their place.
  const mark = useMarkSeen((allSeen) => allSeen && title.current?.focus())

  // Until the person chooses dates, nothing unseen is left out: not even what a wrong clock dated ahead.
  const unseen = list?.oldestUnseenDay
  // Setting state while rendering makes React render again at once. With today at 2026-11-12 and
  // an unseen day of 2026-09-30, from goes from 2026-11-01 to 2026-09-30; the strict comparison
  // then fails, which ends the loop.
  if (!isChosen && unseen && unseen < period.from) setPeriod({ ...period, from: unseen })
  if (!isChosen && unseen && unseen > period.to) setPeriod({ ...period, to: unseen })

  const dateField = (edge: 'from' | 'to') => (
    <TextField
      type="date"
      min={DATE_MIN}
      max={DATE_MAX}
      label={t(`period.${edge}`)}
      value={period[edge]}
      onChange={({ target }) => {
        setPeriod({ ...period, [edge]: target.value })
        // Without this the widening above would undo a choice at once, pulling a later start back
        // to the oldest unseen day.
        setIsChosen(true)
      }}
    />
  )
  const newCount = list ? newCountOf(list) : 0
  return (
    <>
      <PageHeader
        title={t('title')}
        titleRef={title}
        eyebrow={t('shell:nav.daily')}
        subtitle={t('intro')}
        badge={
          newCount > 0 && <StatusPill tone="attn">{t('home.new', { count: newCount })}</StatusPill>
        }
        actions={
          <>
            <fieldset className="flex gap-3">
              <legend className="sr-only">{t('period.legend')}</legend>
              {dateField('from')}
              {dateField('to')}
            </fieldset>
            <SelectField
              label={t('filter.label')}
              value={kind}
              onChange={({ target }) => setKind(target.value as typeof kind)}
            >
              <option value="">{t('filter.all')}</option>
              {(Object.keys(KINDS) as AttentionKind[]).map((each) => (
                <option key={each} value={each}>
                  {t(`kinds.${each}`)}
                </option>
              ))}
            </SelectField>
          </>
        }
      />
      {!isValid && <Alert variant="destructive">{t('period.invalid')}</Alert>}
      <ErrorNote error={mark.error} />
      {isValid && (error ? <ErrorNote error={error} /> : !list && <Loading />)}
      {isValid && !error && list && (
        <>
          <Feed {...{ list, kind, mark }} />
          <OverpaidTeachers teachers={list.overpaidTeachers} />
          <ExcusedBackups backups={list.excusedBackups} />
        </>
      )}
    </>
  )
}
