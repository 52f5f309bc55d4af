/*
 * Shows a remembered refusal, if there is one, with a button that puts it away.
 */
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useErrorText } from '../../lib/use-error-text.ts'
import { forgetRefusedRestore, refusedRestore } from './refused-restore.ts'

/** Tells of a restore that was refused while its screen was away. */
export function RefusedRestoreNote({ onPutAway }: { onPutAway: () => void }) {
  const { t } = useTranslation(['backups', 'common'])
  const textOf = useErrorText()
  // The function is handed over as the initializer, so the module's variable is read once, at
  // mount. Clearing or replacing it later doesn't change the text on screen.
  const [refusal] = useState(refusedRestore)
  if (refusal === undefined) return null
  return (
    <Alert variant="destructive" className="grid-cols-[18px_1fr_auto]">
      <TriangleAlert />
      <AlertTitle>{t('restore.refused')}</AlertTitle>
      <AlertDescription>{textOf(refusal)}</AlertDescription>
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="col-start-3! row-span-2 row-start-1 self-center"
        onClick={() => {
          // Forgotten first, so a later mount finds nothing. This note keeps its own copy, so it
          // takes onPutAway to make the parent remove it.
          forgetRefusedRestore()
          onPutAway()
        }}
      >
        {t('common:actions.close')}
      </Button>
    </Alert>
  )
}
