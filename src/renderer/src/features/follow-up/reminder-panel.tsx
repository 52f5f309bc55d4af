/*
 * Shows a family's reminder in a chosen language, copies it, and then lets the user note it as
 * sent. The chosen language drives both the preview and the copy, which are separate requests. The
 * button for noting appears only after a copy has succeeded in the language now shown, and goes
 * once the contact is noted. Each step keeps its own error, so a failed note does not hide the
 * copied text.
 */
import { Copy } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { type Language, LANGUAGES } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { SegmentedChoiceGroup } from '../../components/segmented-choice-group.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { directionOf } from '../../i18n/i18n.ts'
import { useLanguage } from '../../i18n/use-language.ts'
import { useIsAdmin } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { useAction } from '../../lib/submission.ts'
import { sectionPath } from '../settings/address.ts'
import type { Contact } from './contact-rule.ts'
import { useNoteContact, useReminder } from './contacts.ts'
import { KnownContact } from './known-contact.tsx'

/**
 * The contact recorded by the note button; a reminder carries no promised day, hence the null.
 */
const SENT: Contact = { how: 'whatsapp', outcome: 'reminder_sent', promisedOn: null }

export interface ReminderPanelProps {
  payerId: number
  /** Its own heading, where nothing around it says what it is. */
  titled?: boolean
}

/** What a family is asked for, to copy and to note as sent. The program itself sends nothing. */
export function ReminderPanel({ payerId, titled = true }: ReminderPanelProps) {
  const { t } = useTranslation(['followup', 'common'])
  // The interface language is only the starting value: a later change of it leaves the choice made
  // here alone.
  const [language, setLanguage] = useState(useLanguage().language)
  // Asks by family and language, so choosing another language asks for another text.
  const reminder = useReminder(payerId, language)
  const copyButton = useRef<HTMLButtonElement>(null)
  // Stays true when the language changes, so this panel offers to note the reminder only once
  // while it is mounted.
  const [noted, setNoted] = useState(false)
  // The language of the latest copy. Its result is shown only while this equals the chosen
  // language.
  const [copiedIn, setCopiedIn] = useState(language)
  const copy = useAction((asked: Language) =>
    call('followUp.copyReminder', { payerId, language: asked }),
  )
  // The note button disappears once noted is true. Focus moves to the copy button first, or a
  // keyboard user would be left with focus on nothing.
  const note = useNoteContact(payerId, () => {
    copyButton.current?.focus()
    setNoted(true)
  })
  // A copy still on its way when the language changes must not be told of the new one.
  const { done: copied, error: copyError } = copiedIn === language ? copy : NOT_COPIED

  return (
    <div className="flex flex-col items-start gap-3">
      <div className="flex w-full flex-wrap items-center justify-between gap-3">
        {titled && <h3 className="font-semibold">{t('reminder.title')}</h3>}
        <SegmentedChoiceGroup
          look="segmented"
          label={t('reminder.language')}
          labelHidden
          options={LANGUAGES.map((each) => ({
            value: each,
            label: t(`common:languages.${each}`, { lng: each }),
            lang: each,
          }))}
          value={language}
          onChange={(next) => {
            setLanguage(next)
            // Clears the result of a copy made before the switch, so that its success or error
            // does not come back when the user returns to that language.
            copy.reset()
          }}
        />
      </div>
      <Preview reminder={reminder} />
      {reminder.data && !reminder.error && (
        <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
          <ActionButton
            ref={copyButton}
            pending={copy.pending}
            onClick={() => {
              // Records the language along with the run, so the outcome can be matched to it. If
              // the user switches while the copy is pending, the two differ and NOT_COPIED is
              // shown in place of the outcome.
              setCopiedIn(language)
              void copy.run(language)
            }}
          >
            {!copy.pending && <Copy />}
            {t('reminder.copy')}
          </ActionButton>
          <span className="text-sm text-ink-2">{t('reminder.nothingSent')}</span>
        </div>
      )}
      <ErrorNote error={copyError} />
      {copied && <DoneNote>{t('reminder.copied')}</DoneNote>}
      {copied && !noted && (
        <ActionButton
          variant="outline"
          size="sm"
          pending={note.pending}
          onClick={() => void note.run(SENT)}
        >
          {t('reminder.note')}
        </ActionButton>
      )}
      {noted && <DoneNote>{t('reminder.noted')}</DoneNote>}
      <ErrorNote error={note.error} />
      <KnownContact contact={note.known} />
      <Wording />
    </div>
  )
}

/**
 * Stands in for a copy result that belongs to another language: neither success nor error.
 */
const NOT_COPIED = { done: false, error: undefined }

/**
 * An error wins over data. Direction and lang come from the language of the text received, not
 * from the one chosen, so they fit the text shown.
 */
function Preview({ reminder: { data, error } }: { reminder: ReturnType<typeof useReminder> }) {
  const { t } = useTranslation('followup')
  return (
    <figure aria-label={t('reminder.preview')} className="w-full">
      {error ? (
        <ErrorNote error={error} />
      ) : data ? (
        <div
          dir={directionOf(data.language)}
          lang={data.language}
          tabIndex={0}
          className="max-h-60 overflow-y-auto rounded-md border border-line bg-sunken px-3 py-2 text-start paragraph wrap-anywhere whitespace-pre-wrap"
        >
          {data.text}
        </div>
      ) : (
        <Loading />
      )}
    </figure>
  )
}

/** Where the text comes from. */
function Wording() {
  // An admin gets a sentence with a link to the reminder settings, anyone else plain text.
  const { t } = useTranslation('followup')
  const isAdmin = useIsAdmin()
  return (
    <p className="text-sm paragraph text-ink-2">
      {isAdmin ? (
        <Sentence
          text={t('reminder.wordingAdmin')}
          parts={{
            settings: (
              <Link to={sectionPath('reminders')} className="text-link hover:underline">
                {t('reminder.settings')}
              </Link>
            ),
          }}
        />
      ) : (
        t('reminder.wording')
      )}
    </p>
  )
}
