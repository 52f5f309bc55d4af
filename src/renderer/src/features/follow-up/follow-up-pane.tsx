/*
 * Draws a pane for one family with unpaid dues: its name and phones, what it owes, the reminder, a
 * form to note a contact, and the contacts so far. What is owed comes with the `family` prop,
 * while the history is read by the payer's id. A contact noted in the form reaches the history
 * through the query cache that both use.
 */
import { MessageCircle, X } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { UnpaidPayer } from '../../../../shared/answers/dues.ts'
import { Avatar } from '../../components/avatar.tsx'
import { NameList } from '../../components/name-list.tsx'
import { DoneNote, EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Day, Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { phonesOf } from '../families/person.ts'
import { ContactForm } from './contact-form.tsx'
import { ContactEvent } from './contact-text.tsx'
import { useContacts } from './contacts.ts'
import { ReminderPanel } from './reminder-panel.tsx'
import type { UnpaidView } from './unpaid-view.ts'

/** The name by which the pane's heading takes the focus. */
export const PANE_HEADING = 'follow-up'

export interface FollowUpPaneProps {
  /**
   * Must be unique on the page: the section carries it, and the heading's id is made from it with
   * `-title` at the end.
   */
  id: string
  family: UnpaidPayer
  /** The list that it was opened from. */
  view: UnpaidView
  /**
   * The pane doesn't hide itself, so the caller has to stop rendering it.
   */
  onClose: () => void
}

/** All that is needed to follow one family up, without leaving the list. */
export function FollowUpPane({ id, family, view, onClose }: FollowUpPaneProps) {
  const { t } = useTranslation('followup')
  // Set by the first save and kept as long as this instance lives. A caller that moves on to
  // another family needs a new `key` for the note and the typed fields to start afresh.
  const [saved, setSaved] = useState(false)
  const { payer } = family
  // The heading has a `tabIndex` of -1 so that code can give it the focus while the Tab key passes
  // it by. From the `md` width on, the pane sticks to the top and scrolls by itself, at most 32px
  // shorter than the window.
  return (
    <section
      id={id}
      aria-labelledby={`${id}-title`}
      className="flex flex-col divide-y divide-line rounded-xl bg-surface shadow-card md:sticky md:top-4 md:max-h-[calc(100dvh-32px)] md:overflow-y-auto"
    >
      <div className="flex items-start gap-3 p-4">
        <Avatar name={payer.name} tone="gray" />
        <div className="min-w-0 flex-1">
          <h2 id={`${id}-title`} data-focus={PANE_HEADING} tabIndex={-1} className="text-lg">
            <Link to={`/families/${payer.id}`} className="hover:underline">
              <Bidi>{payer.name}</Bidi>
            </Link>
          </h2>
          <Phones phones={phonesOf(payer)} />
        </div>
        <Button
          type="button"
          variant="ghost"
          size="icon-sm"
          aria-label={t('pane.close')}
          onClick={onClose}
        >
          <X />
        </Button>
      </div>
      <Part>
        <Owed family={family} view={view} />
      </Part>
      <Part>
        <ReminderPanel payerId={payer.id} />
      </Part>
      <Part>
        <h3 className="font-semibold">{t('note.title')}</h3>
        <ContactForm payerId={payer.id} onSaved={() => setSaved(true)} />
        {saved && <DoneNote>{t('note.saved')}</DoneNote>}
      </Part>
      <Part>
        <History payerId={payer.id} />
      </Part>
    </section>
  )
}

/**
 * The section's `divide-y` draws lines between its direct children. This wrapper makes one child
 * of each block; without it, the fragment that `History` returns would be cut up by lines.
 */
const Part = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col gap-3 p-4">{children}</div>
)

/**
 * Each number is its own key, so the list must not hold the same number twice. An empty list is
 * told in words.
 */
function Phones({ phones }: { phones: readonly string[] }) {
  const { t } = useTranslation('followup')
  return (
    <Pieces className="text-sm text-ink-2">
      {phones.length === 0
        ? t('pane.noPhone')
        : phones.map((phone) => <Phone key={phone} phone={phone} />)}
    </Pieces>
  )
}

/**
 * `view` is part of a translation key, so each view needs its own text, such as
 * `payments:unpaid.soon.since`. It also picks the tone: 'soon' warns, and other views are shown as
 * bad.
 */
function Owed({ family, view }: Pick<FollowUpPaneProps, 'family' | 'view'>) {
  const { t } = useTranslation(['followup', 'payments'])
  // `totalC` is handed to `Money` as centimes, without any conversion. Fees are mentioned only
  // above zero, while the months are given even at 0.
  const { lateSince, months, fees, studentNames, totalC } = family
  return (
    <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
      <StatusPill tone={view === 'soon' ? 'warn' : 'bad'}>
        <span>
          {t(`payments:unpaid.${view}.since`)} <Day date={lateSince} />
        </span>
      </StatusPill>
      <Money centimes={totalC} className="text-xl" />
      <Pieces className="w-full text-sm text-ink-2">
        {t('pane.months', { count: months })}
        {fees > 0 && t('pane.fees', { count: fees })}
        <NameList names={studentNames} />
      </Pieces>
    </div>
  )
}

/**
 * Each state is tested by itself and without an early return, so the heading stays in place while
 * the list loads or fails.
 */
function History({ payerId }: { payerId: number }) {
  const { t } = useTranslation('followup')
  // Both can be set after a failed later read. The error then stands above the contacts that were
  // read before, unlike in `ContactsSection`, where it takes their place.
  const { data: contacts, error } = useContacts(payerId)
  // Ties the list to its heading for screen readers, with an id that can't clash with that of
  // another instance.
  const titleId = useId()
  // Undefined contacts mean that no list has been read, an empty array that none were noted. An
  // empty array is truthy, so the count is shown for 0 as well, above the empty state.
  return (
    <>
      <div className="flex items-baseline justify-between gap-3">
        <h3 id={titleId} className="font-semibold">
          {t('history.pane')}
        </h3>
        {contacts && (
          <span className="text-sm text-ink-2">
            {t('history.count', { count: contacts.length })}
          </span>
        )}
      </div>
      <ErrorNote error={error} />
      {!contacts && !error && <Loading />}
      {contacts?.length === 0 && (
        <EmptyState compact icon={<MessageCircle />} title={t('history.none')} />
      )}
      {contacts && contacts.length > 0 && (
        <ol aria-labelledby={titleId} className="flex flex-col gap-3">
          {contacts.map((contact) => (
            <ContactEvent key={contact.id} contact={contact} />
          ))}
        </ol>
      )}
    </>
  )
}
