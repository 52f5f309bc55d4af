/*
 * Shows a payer's contacts as a table, under a title with a button that opens the dialog for
 * noting another. The list comes from the `useContacts` query, and noting a contact writes the new
 * list into that query's cache. A new row therefore appears without the dialog handing anything
 * back. Loading, failure and an empty list each have their own display.
 */
import { MessageCircle } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ContactView } from '../../../../shared/answers/follow-up.ts'
import type { PayerRow } from '../../../../shared/answers/people.ts'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { ContactDialog } from './contact-dialog.tsx'
import { NotedBy } from './contact-text.tsx'
import { useContacts } from './contacts.ts'

/** What was said to a family, the newest first. */
export function ContactsSection({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('followup')
  // `data` is undefined until the first answer. After a failed later read the query keeps the old
  // data beside the error, so the check below asks for both, and an error replaces the table.
  const { data, error } = useContacts(payer.id)
  // The dialog is rendered all the time and follows this flag. It is set back both after a save
  // and when the person closes the dialog.
  const [open, setOpen] = useState(false)
  return (
    <Section
      flush
      title={t('history.title')}
      description={t('history.intro')}
      actions={
        <Button
          type="button"
          variant="outline"
          size="sm"
          aria-expanded={open}
          onClick={() => setOpen(true)}
        >
          <MessageCircle />
          {t('note.open')}
        </Button>
      }
    >
      {data && !error ? (
        <Contacts contacts={data} />
      ) : (
        <div className="p-4">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      )}
      <ContactDialog payer={payer} open={open} onClose={() => setOpen(false)} />
    </Section>
  )
}

/**
 * Is rendered only with a list that has been read, so an empty one means that nothing was noted,
 * not that the answer is still to come.
 */
function Contacts({ contacts }: { contacts: readonly ContactView[] }) {
  const { t } = useTranslation('followup')
  if (contacts.length === 0) {
    return (
      <EmptyState compact icon={<MessageCircle />} title={t('history.none')}>
        {t('history.noneHint')}
      </EmptyState>
    )
  }
  // Rows keep the order of the answer, as nothing is sorted here. The last cell stays empty
  // without a `promisedOn`, which `checkContact` sets to null for an outcome other than a promise.
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('history.date')}</TableHead>
          <TableHead>{t('history.by')}</TableHead>
          <TableHead>{t('history.how')}</TableHead>
          <TableHead>{t('history.outcome')}</TableHead>
          <TableHead>{t('history.promisedOn')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {contacts.map((contact) => (
          <TableRow key={contact.id}>
            <TableCell>
              <Day date={contact.on} />
            </TableCell>
            <TableCell>
              <NotedBy contact={contact} />
            </TableCell>
            <TableCell>{t(`how.${contact.how}`)}</TableCell>
            <TableCell className="font-medium">{t(`outcome.${contact.outcome}`)}</TableCell>
            <TableCell>{contact.promisedOn && <Day date={contact.promisedOn} />}</TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}
