/*
 * Shows one language's reminder template in a text area, with a button that puts the default
 * wording back, a hint about the limits and the current problem, if there is one. It keeps no text
 * of its own: `value` comes from the parent, and both typing and the reset leave through
 * `onChange`. The problem also comes from outside, as a kind that is turned into a sentence here.
 */
import { Undo2 } from 'lucide-react'
import type { Ref } from 'react'
import { useTranslation } from 'react-i18next'

import { DEFAULT_REMINDER_TEMPLATES } from '../../../../../shared/reminder.ts'
import {
  type Language,
  TEMPLATE_CHARS_MAX,
  TEMPLATE_LINES_MAX,
} from '../../../../../shared/types/limits.ts'
import { useFieldIds } from '../../../components/field.tsx'
import { Refusal } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Label } from '../../../components/ui/input.tsx'
import { directionOf } from '../../../i18n/i18n.ts'
import { AppError } from '../../../lib/call.ts'
import { useErrorText } from '../../../lib/use-error-text.ts'
import { CHANGED_FIELD, ChangedMark } from '../changed.tsx'
import type { TemplateProblem } from './template.ts'

/**
 * The keys are written out whole so that `t` receives literal ones. Indexing by `language` needs
 * an entry for each `Language`, so a new language has to be added here too.
 */
const TEMPLATE_TEXTS = {
  fr: { label: 'followUp.templates.fr', reset: 'followUp.templates.defaultFr' },
  ar: { label: 'followUp.templates.ar', reset: 'followUp.templates.defaultAr' },
} as const

export interface TemplateFieldProps {
  /**
   * Reaches the text area itself, not the block around it.
   */
  ref: Ref<HTMLTextAreaElement>
  language: Language
  value: string
  /**
   * Decided by the parent, as nothing is compared here; it sets both the mark beside the label and
   * the look of the text area.
   */
  changed: boolean
  /** Nothing while it is not to be shown yet. */
  problem: TemplateProblem | null
  onFocus: () => void
  /**
   * Receives the whole text each time. The reset button calls it too, with the default wording, so
   * the parent handles a reset just like typing.
   */
  onChange: (template: string) => void
}

/** A reminder's wording in one language, written in its own direction. */
export function TemplateField({
  ref,
  language,
  value,
  changed,
  problem,
  onFocus,
  onChange,
}: TemplateFieldProps) {
  const { t } = useTranslation('settings')
  const problemText = useProblemText()
  const texts = TEMPLATE_TEXTS[language]
  const limits = t('followUp.templates.limits', {
    chars: TEMPLATE_CHARS_MAX,
    lines: TEMPLATE_LINES_MAX,
  })
  // Only the kind is passed as the error; the sentence that is shown is made at the end of the
  // markup. Without a problem this is undefined.
  const ids = useFieldIds(undefined, limits, problem?.kind)
  return (
    <div className="flex flex-col gap-1">
      <div className="flex items-center gap-2">
        <Label htmlFor={ids.id}>{t(texts.label)}</Label>
        {changed && <ChangedMark />}
        <Button
          type="button"
          variant="ghost"
          size="xs"
          className="ms-auto"
          onClick={() => onChange(DEFAULT_REMINDER_TEMPLATES[language])}
        >
          <Undo2 className="turns" />
          {t(texts.reset)}
        </Button>
      </div>
      <textarea
        ref={ref}
        data-slot="input"
        id={ids.id}
        lang={language}
        dir={directionOf(language)}
        autoComplete="off"
        spellCheck={false}
        aria-invalid={problem ? true : undefined}
        aria-describedby={ids.describedBy}
        className={`field-sizing-content min-h-34.5 resize-none text-start ${changed ? CHANGED_FIELD : ''}`}
        value={value}
        onFocus={onFocus}
        onChange={(event) => onChange(event.target.value)}
      />
      <p id={ids.hintId} className="text-sm text-ink-2">
        {limits}
      </p>
      {problem && <Refusal id={ids.errorId}>{problemText(problem)}</Refusal>}
    </div>
  )
}

/**
 * Gives back a function instead of a text, since hooks must run on every render while the sentence
 * is needed only when there is a problem.
 */
function useProblemText() {
  const { t } = useTranslation(['settings', 'common'])
  const errorText = useErrorText()
  return (problem: TemplateProblem) => {
    // A kind without a case here would give undefined and leave the refusal without words.
    switch (problem.kind) {
      case 'required':
        return t('common:form.required')
      case 'tooLong':
        return t('followUp.templates.tooLong', { chars: TEMPLATE_CHARS_MAX })
      case 'tooManyLines':
        return t('followUp.templates.tooManyLines', { lines: TEMPLATE_LINES_MAX })
      case 'unknown':
        // The error is built only to borrow the wording for `unknown_placeholder`; it is not
        // thrown.
        return errorText(new AppError('unknown_placeholder', { name: problem.placeholder }))
    }
  }
}
