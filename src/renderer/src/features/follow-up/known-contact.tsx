/*
 * Warns, in an alert, that a contact was already noted, with the moment it was noted; with no
 * contact to tell of, it draws nothing.
 */
import { useTranslation } from 'react-i18next'

import type { ContactView } from '../../../../shared/answers/follow-up.ts'
import { Alert } from '../../components/ui/alert.tsx'
import { formatInstant } from '../../i18n/formats.ts'
import { ltrText } from '../../i18n/isolate.ts'

/** Says that what was sent had been noted before. */
export function KnownContact({ contact }: { contact: ContactView | undefined }) {
  const { t } = useTranslation('followup')
  // Callers can pass whatever they hold without checking first.
  if (!contact) return null
  return (
    <Alert variant="warn">{t('note.known', { at: ltrText(formatInstant(contact.atMs)) })}</Alert>
  )
}
