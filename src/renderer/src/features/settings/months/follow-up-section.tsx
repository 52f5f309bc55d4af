/*
 * Lets the admin set the days of grace and the wording of the reminder in each language, beside a
 * preview. One form holds the days as text and both wordings; edits go through its change, and
 * saving builds one write for the days and one for the wordings. The field that last had the focus
 * steers the rest: placeholders go into it, and focusing it switches the preview to its language.
 * Problems in the wordings are worked out anew on each render, and they decide what is shown under
 * a field and whether saving may go ahead.
 */
import { type MouseEvent, useId, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'

import { REMINDER_PLACEHOLDERS, type ReminderPlaceholder } from '../../../../../shared/reminder.ts'
import { GRACE_DAYS_MAX, type Language, LANGUAGES } from '../../../../../shared/types/limits.ts'
import { Button } from '../../../components/ui/button.tsx'
import { Label } from '../../../components/ui/input.tsx'
import { ltrText } from '../../../i18n/isolate.ts'
import { useLanguage } from '../../../i18n/use-language.ts'
import { useRefresh } from '../../../lib/readings.ts'
import { sendWrite } from '../../../lib/write.ts'
import { ChangedMark, countChanges } from '../changed.tsx'
import { type SectionWrite, useSectionForm } from '../section-form.ts'
import { ReadSection, SettingsCard, type SettingsFormProps, SettingsSection } from '../section.tsx'
import { Stepper } from '../stepper.tsx'
import { ReminderPreview } from './reminder-preview.tsx'
import { TemplateField } from './template-field.tsx'
import { problemOf } from './template.ts'

export function FollowUpSection() {
  const { t } = useTranslation('settings')
  return (
    <ReadSection
      id="reminders"
      title={t('followUp.title')}
      subtitle={t('followUp.intro')}
      form={FollowUpForm}
    />
  )
}

/**
 * All values are text, keyed by "days" and by language, so that a language can serve as a field's
 * name in change and in the writes.
 */
interface FollowUpValues extends Record<Language, string> {
  /** Digits, or nothing for none. */
  days: string
}

function FollowUpForm({ settings, heading }: SettingsFormProps) {
  const { t } = useTranslation('settings')
  const refresh = useRefresh()
  const { graceDays, templates } = settings.followUp
  // The days become text here to match what the field holds; compared as a number, they would
  // differ from the typed text even when nothing had changed.
  const saved: FollowUpValues = { days: String(graceDays), ...templates }
  const form = useSectionForm(saved)
  const { values, change } = form
  const { fr, ar } = values
  const problems = { fr: problemOf(fr), ar: problemOf(ar) }

  const save = () => {
    const writes: SectionWrite<FollowUpValues>[] = []
    // Number("") is 0, so an emptied field is sent as no days of grace.
    if (values.days !== saved.days) {
      const input = { days: Number(values.days) }
      writes.push({
        fields: ['days'],
        // The lists of dues and the reports are read again only after the write has answered.
        send: async () => {
          const answer = await sendWrite('settings.setGraceDays', input)
          refresh('dues.', 'reports.')
          return answer
        },
      })
    }
    // The wordings share one write: both are sent even if one changed, while the count of changes
    // has them as two.
    if (fr !== saved.fr || ar !== saved.ar) {
      writes.push({
        fields: LANGUAGES,
        send: () => sendWrite('settings.setReminderTemplates', { fr, ar }),
      })
    }
    // The second argument is false as soon as either wording has a problem, even when only the
    // days were changed.
    form.save(writes, !problems.fr && !problems.ar)
  }

  const { language } = useLanguage()
  // Until a language is picked or a field focused, the state is undefined and the preview follows
  // the language of the screen. After that it keeps its own.
  const [shown = language, setShown] = useState<Language>()
  // Remembered because someone using the keyboard must leave the field to reach a placeholder
  // button. A ref is enough, as only insert reads it and nothing drawn depends on it.
  const lastField = useRef<Language>(undefined)
  const fields = useRef<Partial<Record<Language, HTMLTextAreaElement | null>>>({})
  // Puts the placeholder where the caret is, or in place of the selected text. With the caret at 8
  // and a placeholder of 6 characters, the caret ends at 14.
  const insert = (placeholder: string) => {
    const into = lastField.current ?? language
    // Both fields are drawn whenever the placeholder buttons are, so there is an element for
    // either language.
    const field = fields.current[into]!
    // Worked out before the new text is drawn, because drawing it can move the selection.
    const caret = field.selectionStart + placeholder.length
    const text = values[into]
    const inserted =
      text.slice(0, field.selectionStart) + placeholder + text.slice(field.selectionEnd)
    // Drawn at once: the next key goes behind the placeholder.
    flushSync(() => change({ [into]: inserted }))
    field.focus()
    // A range past the end of the text is cut back to the end, so the field must already hold the
    // longer text at this point.
    field.setSelectionRange(caret, caret)
  }

  // An unknown placeholder blocks saving and is shown while typing; other problems are shown only
  // once a save was tried.
  const isBlocked = LANGUAGES.some((each) => problems[each]?.kind === 'unknown')
  return (
    <SettingsSection
      {...heading}
      save={{
        ...form.report(countChanges(values, saved), t('followUp.saved'), isBlocked),
        onSave: save,
      }}
      error={form.error}
    >
      <SettingsCard title={t('followUp.card')}>
        <div className="grid gap-6 lg:grid-cols-[1fr_300px]">
          <div className="flex min-w-0 flex-col gap-4">
            <GraceDays
              days={values.days}
              changed={values.days !== saved.days}
              onChange={(days) => change({ days })}
            />
            <hr className="border-line" />
            <Placeholders onInsert={insert} />
            {LANGUAGES.map((each) => (
              <TemplateField
                key={each}
                ref={(field) => {
                  // React hands over null when the field goes away, which is why the record's type
                  // allows it.
                  fields.current[each] = field
                }}
                language={each}
                value={values[each]}
                changed={values[each] !== saved[each]}
                problem={form.tried || problems[each]?.kind === 'unknown' ? problems[each] : null}
                onFocus={() => {
                  lastField.current = each
                  setShown(each)
                }}
                onChange={(template) => change({ [each]: template })}
              />
            ))}
          </div>
          <div className="top-20 self-start lg:sticky">
            <ReminderPreview
              language={shown}
              onLanguage={setShown}
              template={values[shown]}
              centre={settings.centre}
            />
          </div>
        </div>
      </SettingsCard>
    </SettingsSection>
  )
}

interface GraceDaysProps {
  days: string
  changed: boolean
  onChange: (days: string) => void
}

function GraceDays({ days, changed, onChange }: GraceDaysProps) {
  const { t } = useTranslation('settings')
  const id = useId()
  const hintId = useId()
  // An empty field counts as 0 here too, so the hint says the same as what would be saved.
  const count = Number(days)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <div>
          <div className="flex items-baseline gap-2">
            <Label htmlFor={id}>{t('followUp.grace.days')}</Label>
            {changed && <ChangedMark />}
          </div>
          <p id={hintId} className="text-sm paragraph text-ink-2">
            {count === 0 ? t('followUp.grace.none') : t('followUp.grace.some', { count })}
          </p>
        </div>
        <div className="flex items-center gap-2">
          <Stepper
            id={id}
            value={days}
            min={0}
            max={GRACE_DAYS_MAX}
            onChange={onChange}
            lessLabel={t('followUp.grace.less')}
            moreLabel={t('followUp.grace.more')}
            describedBy={hintId}
            changed={changed}
          />
          <span className="text-ink-2">{t('followUp.grace.unit', { count })}</span>
        </div>
      </div>
      <p className="text-sm paragraph text-ink-2">{t('followUp.grace.how')}</p>
    </div>
  )
}

/** What a wording may leave open, each put in with one press. */
function Placeholders({ onInsert }: { onInsert: (placeholder: string) => void }) {
  const { t } = useTranslation('settings')
  const textOf = (name: ReminderPlaceholder) => t(`followUp.placeholders.${name}`)
  // The wording keeps its focus, and so the place of what is put in.
  const keepFocus = (event: MouseEvent) => event.preventDefault()
  // Holding back the mouse press covers the mouse only. With the keyboard the button does take the
  // focus, and inserting gives it back to the wording.
  return (
    <div
      role="group"
      aria-label={t('followUp.templates.insert')}
      className="flex flex-wrap items-center gap-2"
    >
      <span aria-hidden className="text-sm font-medium">
        {t('followUp.templates.insert')}
      </span>
      {REMINDER_PLACEHOLDERS.map((name) => (
        <Button
          key={name}
          type="button"
          variant="outline"
          size="xs"
          title={textOf(name)}
          aria-label={`${ltrText(`{${name}}`)} ${textOf(name)}`}
          onMouseDown={keepFocus}
          onClick={() => onInsert(`{${name}}`)}
        >
          <bdi dir="ltr">{`{${name}}`}</bdi>
        </Button>
      ))}
    </div>
  )
}
