/*
 * Lays out the statement of one teacher for one month: the totals with the payout slip, and the
 * ledger rows next to them. It writes nothing itself. When a payout or a cancellation below
 * succeeds, it is turned into a notice and passed up through `onDone`, and the owner of that state
 * hands it back as `notice` to be shown. The heading of the rows is shared as the place where
 * focus goes after a dialog.
 */
import { Info } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { DoneNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { useLanguage } from '../../i18n/use-language.ts'
import { firstDayAfter } from './pay-months.ts'
import { PayoutSlip } from './payout-slip.tsx'
import { StatementName } from './statement-name.tsx'
import { StatementRows } from './statement-rows.tsx'
import { StatementTotals } from './statement-totals.tsx'

/** What was done last; `into` is the month in which it counts. */
export type PayNotice = { kind: 'advance' | 'advanceCancelled'; into: string } | { kind: 'payout' }

/**
 * The notice is held by the parent, not here, so this component shows whatever it is given and
 * can't clear it.
 */
interface StatementProps {
  statement: TeacherStatement
  notice: PayNotice | undefined
  onDone: (notice: PayNotice) => void
}

export function Statement({ statement, notice, onDone }: StatementProps) {
  const { t } = useTranslation('teachers')
  // Filled by the section that draws the heading, and read only inside `focusAfter`, at the time
  // it is called.
  const title = useRef<HTMLHeadingElement>(null)
  // The buttons that led to a cancellation or a payout go with it.
  const focusAfter = () => title.current
  // Built once and placed in one of two spots below, depending on `atTop`, so that it never shows
  // twice.
  const note = notice && (
    <DoneNote>
      <NoticeText notice={notice} />
    </DoneNote>
  )
  // An advance is given from the head of the page, from where the rows may be out of view.
  const atTop = notice?.kind === 'advance'
  // The totals come first in the document and move to the far side on wide screens through
  // `flex-row-reverse`. The padded box above the rows hides itself by `empty:hidden` when there is
  // neither a notice nor the hint about a running month, so it must not be given a child that is
  // always there.
  return (
    <>
      {atTop && note}
      <div className="flex flex-col gap-4 lg:flex-row-reverse lg:items-start">
        <div className="flex flex-wrap items-start gap-4 *:min-w-0 *:grow *:basis-72 lg:w-88">
          {statement.payout && <PayoutSlip statement={statement} payout={statement.payout} />}
          <StatementTotals
            {...{ statement, focusAfter }}
            onPaid={() => onDone({ kind: 'payout' })}
          />
        </div>
        <div className="min-w-0 flex-1">
          <Section
            flush
            title={<StatementName statement={statement} />}
            titleRef={title}
            description={t('statement.screen.source')}
          >
            <div className="flex flex-col gap-2 border-b border-line px-4 py-3 empty:hidden">
              {!atTop && note}
              {!statement.ended && (
                <p className="flex items-start gap-2 text-sm paragraph text-ink-2">
                  <Info aria-hidden className="mt-px shrink-0" />
                  <span>
                    <Sentence
                      text={t('statement.notEnded')}
                      parts={{ date: <Day date={firstDayAfter(statement.month)} /> }}
                    />
                  </span>
                </p>
              )}
            </div>
            <StatementRows
              {...{ statement, focusAfter }}
              onCancelled={({ month: into }) => onDone({ kind: 'advanceCancelled', into })}
            />
          </Section>
        </div>
      </div>
    </>
  )
}

/**
 * A payout notice carries no month, so it is dealt with first; after that return, TypeScript knows
 * that `into` exists. The month named is the one the write counts in: a cancellation made on
 * October's statement can read November.
 */
function NoticeText({ notice }: { notice: PayNotice }) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  if (notice.kind === 'payout') return t('statement.payoutAction.done')
  const text = t(
    notice.kind === 'advance' ? 'statement.advance.done' : 'statement.cancelAdvance.done',
  )
  return <Sentence text={text} parts={{ month: formatMonth(notice.into, language) }} />
}
