/*
 * Draws a heading, a lead text and the restore panel, with a ghost button beneath that calls
 * `onBack`. The step holds no state: the restoring is left to `RestorePanel`, and the caller
 * decides where the button leads, which in the setup wizard is the printer step.
 */
import { ArrowLeft } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { FrontHead } from '../../components/front-frame.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { RestorePanel } from '../restore/restore-panel.tsx'

/** The restore of a backup in place of the steps that set a centre up. */
export function RestoreStep({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation('setup')
  return (
    <>
      <FrontHead
        title={<StepHeading level={2}>{t('restore.title')}</StepHeading>}
        lead={t('restore.intro')}
      />
      <RestorePanel />
      <Button type="button" variant="ghost" className="self-start" onClick={onBack}>
        <ArrowLeft className="turns" />
        {t('restore.back')}
      </Button>
    </>
  )
}
