import { useTranslation } from 'react-i18next'

import { Dialog, DialogContent, DialogTitle } from '../../components/ui/dialog.tsx'

export interface PaletteProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function Palette({ open, onOpenChange }: PaletteProps) {
  const { t } = useTranslation(['shell', 'common'])
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent closeLabel={t('common:actions.close')}>
        <DialogTitle>{t('top.search')}</DialogTitle>
      </DialogContent>
    </Dialog>
  )
}
