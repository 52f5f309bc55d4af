/*
 * Frames the reminder panel of one family in a dialog, with the family's name as description and a
 * button to close. It holds no state of its own: the parent decides through open whether it shows.
 */
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { ReminderPanel } from './reminder-panel.tsx'

export interface ReminderDialogProps {
  /**
   * The id picks the reminder, the name is only displayed.
   */
  payer: Pick<PayerRow, 'id' | 'name'>
  open: boolean
  onClose: () => void
}

/** The family's payment reminder, to copy. */
export function ReminderDialog({ payer, open, onClose }: ReminderDialogProps) {
  const { t } = useTranslation(['followup', 'common'])
  // Only a change to closed is passed on, as onClose; the dialog stays up until the parent then
  // sets open to false.
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()}>
      <DialogContent showCloseButton={false} className="sm:max-w-160">
        <DialogHeader>
          <DialogTitle>{t('reminder.dialogTitle')}</DialogTitle>
          <DialogDescription>
            <Bidi className="font-medium">{payer.name}</Bidi>
          </DialogDescription>
        </DialogHeader>
        <ReminderPanel payerId={payer.id} titled={false} />
        <FormButtons closeLabel={t('common:actions.close')} />
      </DialogContent>
    </Dialog>
  )
}
