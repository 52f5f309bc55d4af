/*
 * Stands the restore flow in a dialog and ties the two together: the flow reports through onBusy
 * when a switch starts and ends, and the dialog is kept open in between.
 */
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { forgetRefusedRestore } from './refused-restore.ts'
import { RestoreFlow } from './restore-flow.tsx'

export interface RestoreDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** The restore over the backups page. It can't be closed while the databases are switched. */
export function RestoreDialog({ open, onOpenChange }: RestoreDialogProps) {
  const { t } = useTranslation('backups')
  const [busy, setBusy] = useState(false)
  // Serves both the dialog's own closing and the flow's buttons. The refusal is forgotten here, so
  // one already shown isn't told again by a note mounted later.
  const close = () => {
    forgetRefusedRestore()
    onOpenChange(false)
  }
  return (
    <Dialog open={open} keepOpen={busy} onOpenChange={close}>
      <DialogContent showCloseButton={false} className="sm:max-w-160">
        <DialogHeader>
          <DialogTitle>{t('restore.title')}</DialogTitle>
          <DialogDescription>{t('restore.intro')}</DialogDescription>
        </DialogHeader>
        <RestoreFlow onClose={close} onBusy={setBusy} />
      </DialogContent>
    </Dialog>
  )
}
