import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'

import type { ContactView } from '../../../../shared/answers/follow-up.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { reading, useRefresh } from '../../lib/readings.ts'
import { useWrite } from '../../lib/write.ts'
import type { Contact } from './contact-rule.ts'

const contactsReading = (payerId: number) => reading('followUp.ofPayer', { payerId })

/** What was said to a family, the newest first. */
export const useContacts = (payerId: number) => useQuery(contactsReading(payerId))

/** Read again whenever it is shown: a payment or a new wording may have changed it. */
export const useReminder = (payerId: number, language: Language) =>
  useQuery(reading('followUp.reminder', { payerId, language }))

/**
 * Notes a contact. After a lost answer, the same contact is taken for a second try of the first. If
 * the window knew that one already, the person may mean another: nothing was noted then, `known`
 * tells which it was, and the next press notes the new one.
 */
export function useNoteContact(payerId: number, onNoted: () => void) {
  const client = useQueryClient()
  const refresh = useRefresh()
  const { queryKey } = contactsReading(payerId)
  const [known, setKnown] = useState<ContactView>()
  const write = useWrite(
    'followUp.note',
    ({ contact }: { contact: Contact; lastId: number }) => ({ payerId, ...contact }),
    (contacts, { contact, lastId }) => {
      client.setQueryData(queryKey, contacts)
      refresh('dues.unpaid')
      if (contacts[0]!.id > lastId) onNoted()
      else setKnown(contacts.find((noted) => isSame(noted, contact)))
    },
  )
  return {
    ...write,
    run: (contact: Contact) =>
      write.run({ contact, lastId: client.getQueryData(queryKey)?.[0]?.id ?? 0 }),
    known: known && write.result?.includes(known) ? known : undefined,
  }
}

const isSame = (noted: ContactView, { how, outcome, promisedOn }: Contact) =>
  noted.how === how && noted.outcome === outcome && noted.promisedOn === promisedOn
