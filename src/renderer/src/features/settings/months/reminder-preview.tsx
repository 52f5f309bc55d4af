/*
 * Draws a live preview of a reminder template in one language, filled with sample names, fixed
 * amounts and the period that `bizDate` falls in. The sample values are built as a record keyed by
 * placeholder name; the template is then cut into plain text and `{...}` pieces, and each piece in
 * braces is looked up in that record. Two languages are at work here: the title, buttons and hint
 * follow the interface, while the sample values and the box's direction follow `language`.
 */
import { Fragment, type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { Centre } from '../../../../../shared/answers/core.ts'
import { formatAmount, formatPhone } from '../../../../../shared/formats.ts'
import { periodOf } from '../../../../../shared/periods.ts'
import { REMINDER_WORDS, type ReminderPlaceholder } from '../../../../../shared/reminder.ts'
import { type Language, LANGUAGES } from '../../../../../shared/types/limits.ts'
import { Day } from '../../../components/values.tsx'
import { directionOf } from '../../../i18n/i18n.ts'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useStatus } from '../../../lib/app-status.ts'

export interface ReminderPreviewProps {
  language: Language
  onLanguage: (language: Language) => void
  template: string
  centre: Centre | null
}

/** The wording being typed, filled for a made-up family as it would be for a real one. */
export function ReminderPreview({ language, onLanguage, template, centre }: ReminderPreviewProps) {
  const { t } = useTranslation('settings')
  const titleId = useId()
  const values = useSampleValues(language, centre)
  return (
    <section aria-labelledby={titleId} className="flex flex-col gap-2">
      <div className="flex items-center justify-between gap-2">
        <h5 id={titleId} className="text-sm font-medium">
          {t('followUp.preview.title')}
        </h5>
        <div data-slot="segments" role="group" aria-label={t('followUp.preview.language')}>
          {LANGUAGES.map((each) => (
            <button
              key={each}
              type="button"
              aria-pressed={each === language}
              onClick={() => onLanguage(each)}
            >
              {t(`followUp.preview.languages.${each}`)}
            </button>
          ))}
        </div>
      </div>
      <div
        lang={language}
        dir={directionOf(language)}
        className="rounded-xl rounded-ss-sm border border-line bg-sunken px-3 py-2 wrap-anywhere whitespace-pre-wrap"
      >
        {template.split(/(\{[^{}]*\})/).map((piece, at) => (
          <Fragment key={at}>{at % 2 === 0 ? piece : filled(piece, values)}</Fragment>
        ))}
      </div>
      <p className="text-sm paragraph text-ink-2">{t('followUp.preview.hint')}</p>
    </section>
  )
}

/**
 * Takes a piece with its braces still on. Splitting on a capturing group keeps the matches and
 * puts them at the odd indexes: `Hi {famille}!` gives `Hi `, `{famille}` and `!`, so index 1 comes
 * here and is looked up as `famille`.
 */
function filled(typed: string, values: Record<ReminderPlaceholder, ReactNode>): ReactNode {
  const name = typed.slice(1, -1)
  // Inherited names must not count: `{toString}` would pass an `in` test, but is shown as unknown
  // here. A known name without a value, such as `centre` while there is no centre, leaves a gap
  // instead of the red text.
  if (Object.hasOwn(values, name)) return values[name as ReminderPlaceholder]
  return <span className="font-medium text-bad">{typed}</span>
}

/** Two students who owe a month each from today. */
function useSampleValues(
  language: Language,
  centre: Centre | null,
): Record<ReminderPlaceholder, ReactNode> {
  // `lng` ties this `t` to the language of the preview, which may differ from that of the page
  // around it.
  const { t } = useTranslation('settings', { lng: language })
  const { bizDate } = useStatus()
  const { from, to, unit, and, then, colon } = REMINDER_WORDS[language]
  const { start, end } = periodOf(bizDate, 0)
  // The non-breaking space keeps a number and its unit on one line.
  const amount = (amountC: number) => (
    <>
      <Ltr>{formatAmount(amountC)}</Ltr>
      {'\u00a0'}
      {unit}
    </>
  )
  const student1 = <Bidi>{t('followUp.preview.sample.student1')}</Bidi>
  const student2 = <Bidi>{t('followUp.preview.sample.student2')}</Bidi>
  // A month's line may wrap because it is long; the other filled values are kept in one piece. The
  // `\n` between the two months shows as a line break only because the preview box uses
  // `whitespace-pre-wrap`.
  const month = (student: ReactNode, offer: string, amountC: number) => (
    <Filled wraps>
      • {student} – <Bidi>{offer}</Bidi>
      {colon}
      {from} <Day date={start} /> {to} <Day date={end} />
      {then}
      {amount(amountC)}
    </Filled>
  )
  // The keys are the names as typed between braces, and the record type demands an entry for each
  // `ReminderPlaceholder`. The sums must agree by hand: 300_00 and 200_00 for the two months make
  // the 500_00 of `montant`.
  return {
    famille: (
      <Filled>
        <Bidi>{t('followUp.preview.sample.family')}</Bidi>
      </Filled>
    ),
    eleves: (
      <Filled>
        {student1}
        {and}
        {student2}
      </Filled>
    ),
    mois: (
      <>
        {month(student1, t('followUp.preview.sample.offer1'), 300_00)}
        {'\n'}
        {month(student2, t('followUp.preview.sample.offer2'), 200_00)}
      </>
    ),
    montant: <Filled>{amount(500_00)}</Filled>,
    centre: centre && (
      <Filled>
        <Bidi>{centre.name}</Bidi>
      </Filled>
    ),
    telephone_centre: centre?.phone && (
      <Filled>
        <Ltr>{formatPhone(centre.phone)}</Ltr>
      </Filled>
    ),
  }
}

/** Shows what comes from the family's record. */
const Filled = ({ wraps = false, children }: { wraps?: boolean; children: ReactNode }) => (
  <span className={`rounded-sm bg-chosen ${wraps ? '' : 'whitespace-nowrap'}`}>{children}</span>
)
