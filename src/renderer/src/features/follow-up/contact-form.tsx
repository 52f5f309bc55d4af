/*
 * Collects how a payer was reached, the outcome and, for a promise, its day, and notes them as one
 * contact. Submitting runs `checkContact` on what was typed: a problem is shown at its field,
 * which takes the focus, and a valid contact goes to `useNoteContact`. The same form serves a
 * dialog, which passes `actions` for its foot, and a page, where the button sits in the row of the
 * date.
 */
import { Check } from 'lucide-react'
import { type FormEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { CONTACT_HOWS, CONTACT_OUTCOMES } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { SegmentedChoiceGroup } from '../../components/segmented-choice-group.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Day } from '../../components/values.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import {
  checkContact,
  type ContactProblem,
  lastPromiseDay,
  NOTHING_TYPED,
  type TypedContact,
} from './contact-rule.ts'
import { useNoteContact } from './contacts.ts'
import { KnownContact } from './known-contact.tsx'

export interface ContactFormProps {
  payerId: number
  /**
   * Called once a new contact is noted. It isn't called when the answer brings no newer contact
   * than the window knew; the form then stays as typed and `KnownContact` gets the earlier one.
   */
  onSaved: () => void
  /** Told whether a contact is on its way. */
  onPending?: (pending: boolean) => void
  /** Gives the foot of a dialog, around the button that saves. */
  actions?: (save: ReactNode) => ReactNode
}

/** How a family was reached, what came of it and, for a promise, the day. */
export function ContactForm({ payerId, onSaved, onPending, actions }: ContactFormProps) {
  const { t } = useTranslation('followup')
  // One value for the check and for the bounds of the date field, so that both agree on the
  // allowed range.
  const { bizDate: today } = useStatus()
  const [typed, setTyped] = useState(NOTHING_TYPED)
  const [problem, setProblem] = useState<ContactProblem | null>(null)
  // These three take the focus after a refusal. `promisedOn` points to an input only while the
  // outcome is a promise, and `checkContact` names that field only in that case.
  const how = useRef<HTMLInputElement>(null)
  const outcome = useRef<HTMLInputElement>(null)
  const promisedOn = useRef<HTMLInputElement>(null)
  const saveButton = useRef<HTMLButtonElement>(null)
  const onPage = useOnPage()
  // The answer may come after the form has left the page. Then the focus and the fields are left
  // alone and `onSaved` isn't called.
  const note = useNoteContact(payerId, () => {
    if (!onPage.current) return
    // The field of the date, which may have the focus, goes with the promise.
    saveButton.current?.focus()
    // A form on a page stays after a save, so the next contact starts from empty choices.
    setTyped(NOTHING_TYPED)
    onSaved()
  })
  const { pending } = note
  // Told in an effect because a parent's state must not be set while this component renders.
  // `onPending` is a dependency, so a function that is new on each render would be told again each
  // time.
  useEffect(() => onPending?.(pending), [onPending, pending])

  // Drops the shown problem on each change, even when it belongs to another field; the next submit
  // finds it again if it still holds.
  const change = (changes: Partial<TypedContact>) => {
    setTyped({ ...typed, ...changes })
    setProblem(null)
  }
  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault()
    const checked = checkContact(typed, today)
    // Past this line only a problem is left of the union. What `run` returns is dropped, since the
    // result comes through the callback, `note.error` and `note.known`.
    if ('contact' in checked) return void note.run(checked.contact)
    setProblem(checked.problem)
    const fields = { how, outcome, promisedOn }
    // Reads `checked` and not the state, because `problem` has its new value only in the next
    // render.
    fields[checked.problem.field].current?.focus()
  }

  // Built once for two places: the foot that `actions` gives, or the row of the date. With
  // `actions` it has the default look and shows the Enter key.
  const save = (
    <ActionButton
      ref={saveButton}
      type="submit"
      variant={actions ? 'default' : 'outline'}
      aria-keyshortcuts="Enter"
      pending={pending}
    >
      {!pending && <Check />}
      {t('note.save')}
      {actions && <EnterKey />}
    </ActionButton>
  )
  // Shows the date field and the hint below it. Without `actions` the row is drawn even when this
  // is false, because it holds the save button.
  const isPromise = typed.outcome === 'promised'
  return (
    <form noValidate className="flex flex-col gap-4" onKeyDown={submitOnEnter} onSubmit={submit}>
      <SegmentedChoiceGroup
        look="segmented"
        label={t('note.how')}
        options={CONTACT_HOWS.map((value) => ({ value, label: t(`how.${value}`) }))}
        value={typed.how}
        onChange={(chosen) => change({ how: chosen })}
        error={problem?.field === 'how' && t('note.chooseHow')}
        firstRef={how}
      />
      <SegmentedChoiceGroup
        look="chips"
        label={t('note.outcome')}
        options={CONTACT_OUTCOMES.map((value) => ({ value, label: t(`outcome.${value}`) }))}
        value={typed.outcome}
        onChange={(chosen) => change({ outcome: chosen })}
        error={problem?.field === 'outcome' && t('note.chooseOutcome')}
        firstRef={outcome}
      />
      {(isPromise || !actions) && (
        <div className="flex flex-wrap items-start justify-between gap-3">
          {isPromise && (
            <div className="w-48">
              <TextField
                ref={promisedOn}
                type="date"
                required
                min={today}
                max={lastPromiseDay(today)}
                label={t('note.promisedOn')}
                hint={
                  <Sentence
                    text={t('note.range')}
                    parts={{
                      from: <Day date={today} />,
                      to: <Day date={lastPromiseDay(today)} />,
                    }}
                  />
                }
                value={typed.promisedOn}
                error={problem?.field === 'promisedOn' ? problem.error : undefined}
                onChange={({ target }) => change({ promisedOn: target.value })}
              />
            </div>
          )}
          {!actions && <div className={`ms-auto ${isPromise ? 'mt-5.5' : ''}`}>{save}</div>}
        </div>
      )}
      {isPromise && <p className="text-sm paragraph text-ink-2">{t('note.brokenHint')}</p>}
      <ErrorNote error={note.error} />
      <KnownContact contact={note.known} />
      {actions?.(save)}
    </form>
  )
}
