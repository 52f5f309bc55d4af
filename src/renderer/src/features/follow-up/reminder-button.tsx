/*
 * A button that opens the payment reminder of one family in a dialog. The button owns the open
 * state: its click sets it, and the dialog's onClose clears it.
 */
import { Copy } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { Button, type ButtonProps } from '../../components/ui/button.tsx'
import { ReminderDialog } from './reminder-dialog.tsx'

/**
 * Callers may set the size and the accessible name only; both are spread after the button's own
 * props.
 */
export interface ReminderButtonProps extends Pick<ButtonProps, 'size' | 'aria-label'> {
  payer: PayerRow
}

export function ReminderButton({ payer, ...look }: ReminderButtonProps) {
  const { t } = useTranslation('people')
  const [open, setOpen] = useState(false)
  return (
    <>
      <Button
        type="button"
        variant="outline"
        aria-expanded={open}
        onClick={() => setOpen(true)}
        {...look}
      >
        <Copy />
        {t('family.reminder')}
      </Button>
      <ReminderDialog payer={payer} open={open} onClose={() => setOpen(false)} />
    </>
  )
}
