import type { PayerRow } from '../../../../shared/answers/people.ts'

export interface ReminderDialogProps {
  payer: Pick<PayerRow, 'id' | 'name'>
  open: boolean
  onClose: () => void
}

/** The family's payment reminder, to copy. */
export const ReminderDialog = (_: ReminderDialogProps) => null
