/*
 * Puts the contact form into a dialog about one payer. The form reports through `onPending`
 * whether a write is running, and the dialog uses that to hold itself open; a saved contact leads
 * to `onClose`. Whether the dialog is open is the caller's state, so it closes only once the
 * caller passes `open` as false.
 */
import { MessageCircle } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { Sentence } from '../../components/sentence.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogIcon,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { ContactForm } from './contact-form.tsx'

export interface ContactDialogProps {
  /**
   * The id goes to the form and the name into the intro, so a caller can pass less than a full
   * row.
   */
  payer: Pick<PayerRow, 'id' | 'name'>
  open: boolean
  onClose: () => void
}

/** Notes one contact with a family. */
export function ContactDialog({ payer, open, onClose }: ContactDialogProps) {
  // The first namespace is the default, so the close label alone needs its `common:` prefix.
  const { t } = useTranslation(['followup', 'common'])
  // A copy of the form's own state, held here because `onOpenChange` sits outside the form.
  const [pending, setPending] = useState(false)
  return (
    <Dialog
      open={open}
      onOpenChange={(next, details) => {
        // The closing button alone leads out while a contact is on its way.
        if (pending && details.reason !== 'close-press') details.cancel()
        else if (!next) onClose()
      }}
    >
      <DialogContent showCloseButton={false} className="sm:max-w-130">
        <div className="flex gap-3">
          <DialogIcon>
            <MessageCircle />
          </DialogIcon>
          <DialogHeader>
            <DialogTitle>{t('note.title')}</DialogTitle>
            <DialogDescription>
              <Sentence
                text={t('note.intro')}
                parts={{ family: <Bidi className="font-medium">{payer.name}</Bidi> }}
              />
            </DialogDescription>
          </DialogHeader>
        </div>
        <ContactForm
          payerId={payer.id}
          onSaved={onClose}
          onPending={setPending}
          actions={(save) => (
            <FormButtons closeLabel={t('common:actions.close')}>{save}</FormButtons>
          )}
        />
      </DialogContent>
    </Dialog>
  )
}
