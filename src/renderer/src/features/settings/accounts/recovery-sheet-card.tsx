/*
 * Replaces the recovery code, but only after a confirmation in a dialog. The card itself sends
 * nothing: its button opens the dialog, whose ConfirmReissue runs the write. The issued code is
 * then handed to useIssuedCode and the app status is read again.
 */
import { KeyRound, TriangleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../../components/action-button.tsx'
import { CatalogueDialog, FormButtons } from '../../../components/catalogue-dialog.tsx'
import { ErrorNote } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { useRefresh } from '../../../lib/readings.ts'
import { useWrite } from '../../../lib/write.ts'
import { useIssuedCode } from '../../sign-in/issued-code.tsx'
import { SettingsCard } from '../section.tsx'

/** A new code in the place of the one on the printed sheet. */
export function RecoverySheetCard() {
  const { t } = useTranslation('settings')
  return (
    <SettingsCard
      icon={<KeyRound />}
      title={t('recovery.title')}
      footer={
        <CatalogueDialog
          icon={<TriangleAlert />}
          tone="warn"
          title={t('recovery.confirm.title')}
          trigger={
            <Button type="button" variant="outline">
              {t('recovery.open')}
            </Button>
          }
        >
          <ConfirmReissue />
        </CatalogueDialog>
      }
    >
      <p className="paragraph text-ink-2">{t('recovery.intro')}</p>
    </SettingsCard>
  )
}

/** The new sheet then takes the place of every page until it is on paper. */
function ConfirmReissue() {
  const { t } = useTranslation('settings')
  const issuedCode = useIssuedCode()
  const refresh = useRefresh()
  // The call takes no input, hence the empty object.
  const reissue = useWrite(
    'setup.reissueRecoveryCode',
    () => ({}),
    (issued) => {
      // The answer is kept before the status is refreshed, so the new code is already at hand when
      // screens react to the new status.
      issuedCode.keep(issued)
      refresh('app.status')
    },
  )
  // The button stays pending after success as well as during the call, so it does not offer to
  // issue yet another code while the status is being read again. After a failure neither flag
  // holds it, and the error stands above it for another try.
  return (
    <>
      <div className="flex flex-col gap-2">
        <p className="font-semibold paragraph">{t('recovery.confirm.body')}</p>
        <p className="paragraph">{t('recovery.confirm.next')}</p>
      </div>
      <ErrorNote error={reissue.error} />
      <FormButtons>
        <ActionButton pending={reissue.pending || reissue.done} onClick={() => void reissue.run()}>
          {t('recovery.confirm.go')}
        </ActionButton>
      </FormButtons>
    </>
  )
}
