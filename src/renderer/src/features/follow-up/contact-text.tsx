/*
 * Turns a noted contact into text: the person who noted it, a short summary, and an entry for a
 * history list. The summary and the entry share `Outcome`, so a wrong number stands out alike in
 * both. The components hold no state and read just the contact that they are given.
 */
import { MessageCircle, Phone, TriangleAlert, Users } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { ContactView } from '../../../../shared/answers/follow-up.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Day, Instant } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'

/**
 * `ContactEvent` looks up its icon by the contact's `how`, so a further way to reach a family
 * needs an entry here, or there would be no component to draw.
 */
const HOW_ICON = { phone: Phone, whatsapp: MessageCircle, in_person: Users }

interface ContactProps {
  contact: ContactView
}

export function NotedBy({ contact: { by } }: ContactProps) {
  // A contact may have no person in `by`; a muted text then takes the place of the name.
  const { t } = useTranslation('followup')
  return by ? <Bidi>{by.name}</Bidi> : <span className="text-ink-3">{t('unknownPerson')}</span>
}

/** What came of a contact. A wrong number is there to be corrected. */
function Outcome({ contact: { outcome } }: ContactProps) {
  const { t } = useTranslation('followup')
  // The warning colour and the icon go with this outcome alone. The icon is hidden from screen
  // readers, as the text beside it already tells the outcome.
  const isWrong = outcome === 'wrong_number'
  return (
    <span className={`inline-flex items-center gap-1.5 font-medium ${isWrong ? 'text-warn' : ''}`}>
      {isWrong && <TriangleAlert aria-hidden className="size-3.5 shrink-0" />}
      {t(`outcome.${outcome}`)}
    </span>
  )
}

/** A family's last contact, in two lines. */
export function ContactSummary({ contact }: ContactProps) {
  // Gives the day from `on`, whereas a history entry shows the instant from `atMs`.
  const { t } = useTranslation('followup')
  return (
    <div className="w-max">
      <Outcome contact={contact} />
      <Pieces className="text-sm text-ink-2">
        {t(`how.${contact.how}`)}
        <Day date={contact.on} />
      </Pieces>
    </div>
  )
}

/** A contact of a family's history. */
export function ContactEvent({ contact }: ContactProps) {
  const { t } = useTranslation('followup')
  const { how, promisedOn, atMs } = contact
  // The capital letter matters: JSX takes a tag in lower case for an HTML element and not for a
  // variable.
  const Icon = HOW_ICON[how]
  return (
    <li className="grid grid-cols-[auto_minmax(0,1fr)_auto] gap-x-2.5">
      <span
        aria-hidden
        className="grid size-7 place-items-center rounded-full bg-press text-ink-2 [&>svg]:size-3.5"
      >
        <Icon />
      </span>
      <div>
        <Outcome contact={contact} />
        {promisedOn && (
          <>
            {' '}
            {t('history.for')} <Day date={promisedOn} />
          </>
        )}
        <Pieces className="text-sm text-ink-2">
          {t(`how.${how}`)}
          <NotedBy contact={contact} />
        </Pieces>
      </div>
      <span className="text-end text-sm text-ink-2 tabular-nums">
        <Instant ms={atMs} />
      </span>
    </li>
  )
}
