/*
 * Last step of a restore: warns of the loss, asks for a tick that accepts it, and shows why an
 * attempt was refused. It keeps no state: the tick, the lock and the error come in from the
 * parent, and a change of the tick goes back through onNoted. The restore itself is started by a
 * button that the parent draws.
 */
import { TriangleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ErrorNote } from '../../components/notes.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'

export interface ConfirmRestoreProps {
  /** How many writes the restore leaves behind. */
  lost: number
  /**
   * The parent enables its confirm button by this tick and clears it whenever this step is
   * entered.
   */
  noted: boolean
  onNoted: (noted: boolean) => void
  disabled: boolean
  refusal: unknown
}

export function ConfirmRestore({ lost, noted, onNoted, disabled, refusal }: ConfirmRestoreProps) {
  const { t } = useTranslation('backups')
  return (
    <>
      <Alert variant="destructive" role="note">
        <TriangleAlert />
        <AlertTitle>
          <StepHeading>{t('restore.confirm.title')}</StepHeading>
        </AlertTitle>
        <AlertDescription className="paragraph">{t('restore.confirm.body')}</AlertDescription>
      </Alert>
      <CheckboxField
        label={
          lost > 0 ? t('restore.confirm.noted', { count: lost }) : t('restore.confirm.notedNone')
        }
        checked={noted}
        disabled={disabled}
        onChange={(event) => onNoted(event.target.checked)}
      />
      <ErrorNote error={refusal} />
    </>
  )
}
