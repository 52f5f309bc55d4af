/*
 * Draws the foot of a paper ticket, with bars in place of the receipt's lines and the footers
 * below them in the order of LANGUAGES. The footers are the props themselves, one text per
 * language, so a new text redraws the paper at once. A screen reader gets the whole drawing as one
 * image with one label. The paper is laid out left to right in either language of the screen,
 * while each footer has its own direction. The torn edge is 18 teeth of 12 units, which fill the
 * 216 units of the viewBox.
 */
import { useId } from 'react'
import { useTranslation } from 'react-i18next'

import { type Language, LANGUAGES } from '../../../../../shared/types/limits.ts'
import { directionOf } from '../../../i18n/i18n.ts'
import { linesOf } from './centre-values.ts'

/** The foot of a ticket, with both footers as they are typed. */
export function TicketPreview(footers: Record<Language, string>) {
  const { t } = useTranslation('settings')
  const titleId = useId()
  return (
    <section aria-labelledby={titleId} className="flex flex-col gap-1">
      <div className="flex items-baseline justify-between gap-2">
        <h4 id={titleId} className="text-sm font-medium">
          {t('receipts.preview.title')}
        </h4>
        <span className="text-xs text-ink-3">{t('receipts.preview.paper')}</span>
      </div>
      <div
        role="img"
        aria-label={t('receipts.preview.label')}
        dir="ltr"
        className="flex justify-center rounded-md bg-press px-4 pb-4"
      >
        <div className="w-54 mask-t-from-75%">
          <div className="flex flex-col gap-2 bg-white px-4 pt-4 pb-2 text-center text-xs">
            <Bar className="w-24 bg-line" />
            <Bar className="w-32 bg-line" />
            <Bar className="w-20 bg-line" />
            <hr className="border-line-strong" />
            <Bar className="h-2 w-28 bg-field" />
            <hr className="border-ink" />
            {LANGUAGES.map((language) => (
              <div key={language} lang={language} dir={directionOf(language)}>
                {printedLines(footers[language]).map((line, at) => (
                  <div key={at} className="wrap-anywhere">
                    {line}
                  </div>
                ))}
              </div>
            ))}
          </div>
          <svg viewBox="0 0 216 6" className="block w-full fill-white">
            <path d={`M0 0${'l6 6 6-6'.repeat(18)}z`} />
          </svg>
        </div>
      </div>
    </section>
  )
}

/** Stands for a line of any receipt, its amount at the end. */
const Bar = ({ className }: { className: string }) => (
  <div className="flex justify-between">
    <span className={`h-1.5 rounded-full ${className}`} />
    <span className={`h-1.5 rounded-full ${className} max-w-10`} />
  </div>
)

/**
 * Blank lines are dropped after the trim, so the lines "Merci", " " and " Bonne route" print as
 * two.
 */
const printedLines = (text: string) =>
  linesOf(text)
    .map((line) => line.trim())
    .filter(Boolean)
