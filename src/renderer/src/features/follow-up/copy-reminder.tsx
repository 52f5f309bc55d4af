/*
 * Draws an icon button that has a payer's reminder copied and tells the result in a toast. The
 * text isn't handled here: `call` gets just the payer's id and the language.
 */
import { Copy, MessageCircle } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { call } from '../../lib/call.ts'
import { useSubmission } from '../../lib/submission.ts'
import { toast } from '../../lib/toast.ts'
import { useErrorText } from '../../lib/use-error-text.ts'

/** Copies a family's reminder at once, in the interface's language. */
export function CopyReminder({ payer: { id, name } }: { payer: PayerRow }) {
  const { t } = useTranslation('followup')
  const { language } = useLanguage()
  const textOf = useErrorText()
  // The first function does the work, and one of the other two follows it: a toast with the
  // family's name, or one with the text of the refusal.
  const copy = useSubmission(
    () => call('followUp.copyReminder', { payerId: id, language }),
    () => toast('success', t('reminder.copiedShort'), <Bidi>{name}</Bidi>, MessageCircle),
    (refusal) => toast('error', textOf(refusal)),
  )
  // The button shows no text, so the label serves as its title. The accessible name adds the
  // family, which tells apart the buttons of several families. An attribute takes a string, hence
  // `bidiText` and not the `Bidi` element.
  const label = t('reminder.copy')
  return (
    <ActionButton
      variant="ghost"
      size="icon-sm"
      title={label}
      aria-label={`${label} ${bidiText(name)}`}
      pending={copy.pending}
      onClick={() => void copy.run()}
    >
      {!copy.pending && <Copy />}
    </ActionButton>
  )
}
