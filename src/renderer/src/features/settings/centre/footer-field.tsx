/*
 * Draws one footer's text area with its label, line count and error. The text belongs to the
 * parent form: each keystroke goes up through onChange and comes back as value. The count is
 * worked out here with the same linesOf that the centre's rule uses, so both split lines alike.
 */
import { useTranslation } from 'react-i18next'

import type { Language } from '../../../../../shared/types/limits.ts'
import { FOOTER_LINES_MAX } from '../../../../../shared/types/limits.ts'
import { FieldNotes, useFieldIds } from '../../../components/field.tsx'
import { Label } from '../../../components/ui/input.tsx'
import { directionOf } from '../../../i18n/i18n.ts'
import { CHANGED_FIELD, ChangedMark } from '../changed.tsx'
import { linesOf } from './centre-values.ts'

export interface FooterFieldProps {
  language: Language
  value: string
  changed: boolean
  error: string | undefined
  /** Of the hint that both footers share. */
  hintId: string
  onChange: (text: string) => void
}

/** What stands at the foot of a receipt in one language, written in its own direction. */
export function FooterField({
  language,
  value,
  changed,
  error,
  hintId,
  onChange,
}: FooterFieldProps) {
  const { t } = useTranslation('settings')
  // No hint is passed, because the shared one is drawn by the parent under its own id.
  const { id, errorId } = useFieldIds(undefined, undefined, error)
  const countId = `${id}-count`
  // Splitting an empty text still gives one line, so blank text is counted as 0 separately.
  // Otherwise the raw text is counted: "a" followed by a line break is already 2. The count turns
  // to the warning colour on reaching the maximum, not only beyond it.
  const lines = value.trim() === '' ? 0 : linesOf(value).length
  return (
    <div className="flex flex-col gap-1">
      <div className="flex items-baseline gap-2">
        <Label htmlFor={id}>{t(`receipts.footer.${language}`)}</Label>
        {changed && <ChangedMark />}
        <span
          id={countId}
          className={`ms-auto text-xs ${lines >= FOOTER_LINES_MAX ? 'text-warn' : 'text-ink-3'}`}
        >
          {t('receipts.footer.count', { count: lines, max: FOOTER_LINES_MAX })}
        </span>
      </div>
      <textarea
        data-slot="input"
        id={id}
        rows={3}
        lang={language}
        dir={directionOf(language)}
        autoComplete="off"
        aria-invalid={error ? true : undefined}
        aria-describedby={[countId, hintId, errorId].filter(Boolean).join(' ')}
        className={`text-start ${changed ? CHANGED_FIELD : ''}`}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      <FieldNotes error={error} errorId={errorId} />
    </div>
  )
}
