/*
 * Shows the issued recovery code as a sheet, or offers to issue a new one when none is held. Both
 * halves share useIssuedCode: the write in LostCode puts its answer there with keep, and the
 * screen then turns to the sheet. During the first set-up the frame also carries the wizard's
 * title, step and side panel.
 */
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { FrontCard, FrontFrame, FrontHead } from '../../components/front-frame.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import { useWrite } from '../../lib/write.ts'
import { StepOf, WizardPanel } from '../first-run/wizard-panel.tsx'
import { useIssuedCode } from './issued-code.tsx'
import { IssuedSheet } from './issued-sheet.tsx'
import { KeySign } from './key-sign.tsx'

/** Stands before every page until the admin says that the recovery code is on paper. */
export function RecoverySheetScreen() {
  const { t } = useTranslation(['auth', 'setup'])
  // The sheet below is keyed by the time of issue, so another code mounts a fresh IssuedSheet and
  // no state of the former one carries over.
  const { issued, atSetup } = useIssuedCode()
  return (
    <FrontFrame
      sub={atSetup && t('setup:title')}
      panel={atSetup && <SetupPanel />}
      className="max-w-150"
    >
      <FrontHead
        eyebrow={atSetup && <StepOf step="sheet" />}
        title={<h1>{t('sheet.title')}</h1>}
        lead={t('sheet.intro')}
      />
      {issued ? <IssuedSheet key={issued.issuedAtMs} issued={issued} /> : <LostCode />}
    </FrontFrame>
  )
}

/** The first two steps as they were answered. */
function SetupPanel() {
  const { user } = useStatus()
  // Undefined until the settings have been read; the panel then shows no printer yet.
  const office = useRead('settings.get').data?.print.office
  const printers = useRead('print.listPrinters').data
  // Falls back to the saved name while the list of printers is still loading, or when the office
  // printer is no longer in it.
  const printer =
    office && (printers?.find(({ name }) => name === office.name)?.displayName ?? office.name)
  return <WizardPanel current="sheet" heading={false} printer={printer} admin={user?.name} />
}

/** The window was opened again, or somebody else has logged in meanwhile. */
function LostCode() {
  const { t } = useTranslation('auth')
  const { keep } = useIssuedCode()
  // Takes no input, so the button runs it without arguments.
  const reissue = useWrite(
    'setup.reissueRecoveryCode',
    () => ({}),
    (issued) => keep(issued),
  )
  return (
    <FrontCard className="items-center text-center">
      <KeySign />
      <div className="flex flex-col gap-1">
        <h2 className="text-xl">{t('sheet.lostTitle')}</h2>
        <p className="paragraph text-balance text-ink-2">{t('sheet.lostBody')}</p>
      </div>
      <ActionButton size="lg" pending={reissue.pending} onClick={() => void reissue.run()}>
        {t('sheet.reissue')}
      </ActionButton>
      <ErrorNote error={reissue.error} />
    </FrontCard>
  )
}
