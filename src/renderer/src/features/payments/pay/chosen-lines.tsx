/*
 * Shows what the ticks add up to, as a list of the chosen lines and their total. Both parts draw
 * only from the lines they are given and keep no state, so they follow each new selection. A line
 * without an enrolment shows the student alone, with no offer after the name.
 */
import { useTranslation } from 'react-i18next'

import { DueShortName } from '../../../components/due-text.tsx'
import { StatusPill } from '../../../components/status.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { Money } from '../../../i18n/money.tsx'
import { type PayLine, totalOf } from '../selection.ts'
import { OfferName } from './months.tsx'

/** What is ticked so far. */
export function ChosenLines({ lines }: { lines: readonly PayLine[] }) {
  const { t } = useTranslation('payments')
  // The count and the empty note both come from the same array. Items are keyed by month.key, so
  // two lines of one payment must not share a key.
  return (
    <>
      <div className="flex items-center justify-between gap-3 pb-1">
        <h3 className="text-lg">{t('pay.summary.title')}</h3>
        <StatusPill tone="info" plain>
          {t('pay.summary.count', { count: lines.length })}
        </StatusPill>
      </div>
      {lines.length === 0 && <p className="text-ink-2">{t('pay.summary.empty')}</p>}
      <ul>
        {lines.map(({ student, enrolment, month }) => (
          <li key={month.key} className="border-b border-line py-2 last:border-0">
            <div className="paragraph">
              <Bidi>{student.name}</Bidi>
              {enrolment && (
                <>
                  {' · '}
                  <OfferName enrolment={enrolment} />
                </>
              )}
            </div>
            <div className="flex items-baseline justify-between gap-3">
              <span className="text-sm text-ink-2">
                <DueShortName due={month} />
              </span>
              <Money centimes={month.amountC} className="text-lg font-medium" />
            </div>
          </li>
        ))}
      </ul>
    </>
  )
}

/**
 * The status role makes this a live region, so a screen reader can announce the new total after a
 * tick while the focus stays on the box.
 */
export function Total({ lines }: { lines: readonly PayLine[] }) {
  const { t } = useTranslation('payments')
  return (
    <div role="status" className="flex items-baseline justify-between gap-3">
      <span className="text-ink-2">{t('pay.total')}</span>
      <Money centimes={totalOf(lines)} className="text-4xl" />
    </div>
  )
}
