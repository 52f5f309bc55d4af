/*
 * Walks a person through the first setup: the printer, then the admin, with a detour to restoring
 * a backup. One state, `open`, holds the screen that was asked for, and an alarm in the app's
 * status can override it with a notice about found backups. The view worked out from both decides
 * which step is drawn and which entry the side panel marks.
 */
import { History, Info, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { FrontFrame } from '../../components/front-frame.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { AdminStep } from './admin-step.tsx'
import { PrinterStep } from './printer-step.tsx'
import { RestoreStep } from './restore-step.tsx'
import { WizardPanel } from './wizard-panel.tsx'

/**
 * The screens that can be asked for. 'found' is left out because it is derived from the alarms and
 * isn't stored in the state.
 */
type View = 'printer' | 'admin' | 'restore'

/** A program without an admin: a new centre, or one that comes from a backup. */
export function SetupWizard() {
  const { t } = useTranslation('setup')
  const { alarms } = useStatus()
  const [open, setOpen] = useState<View>('printer')
  // Undefined until the printer step is done, then what that step handed over. The panel tells
  // undefined (no outcome yet) from null (skipped).
  const [printer, setPrinter] = useState<string | null>()

  // Nothing can be written here while this PC keeps backups that the new database doesn't hold.
  const hasBackups = alarms.some(({ kind }) => kind === 'database_older_than_backup')
  // The alarm blocks the printer and admin steps but not the restore. While it lasts, going back
  // from 'restore' sets 'printer', which shows as 'found' again.
  const view = hasBackups && open !== 'restore' ? 'found' : open
  return (
    <FrontFrame
      sub={t('title')}
      panel={
        <WizardPanel
          current={view === 'printer' || view === 'admin' ? view : undefined}
          printer={printer}
        />
      }
      className={view === 'restore' ? 'max-w-180' : undefined}
    >
      {view === 'restore' && <RestoreStep onBack={() => setOpen('printer')} />}
      {view === 'found' && <BackupsFound onRestore={() => setOpen('restore')} />}
      {view === 'admin' && <AdminStep onBack={() => setOpen('printer')} />}
      {view === 'printer' && (
        <PrinterStep
          onDone={(name) => {
            // Kept here because the printer step leaves the screen with the next line, while the
            // panel goes on showing the name.
            setPrinter(name)
            setOpen('admin')
          }}
          onRestore={() => setOpen('restore')}
        />
      )}
    </FrontFrame>
  )
}

/**
 * Has the restore as its one button, so nothing here leads to the printer or admin step.
 */
function BackupsFound({ onRestore }: { onRestore: () => void }) {
  const { t } = useTranslation('setup')
  return (
    <>
      <Alert variant="destructive">
        <TriangleAlert />
        <AlertTitle>
          <h2>{t('found.title')}</h2>
        </AlertTitle>
        <AlertDescription className="paragraph">{t('found.body')}</AlertDescription>
      </Alert>
      <Button type="button" size="lg" className="self-center" onClick={onRestore}>
        <History />
        {t('restore.open')}
      </Button>
      <p className="flex items-center justify-center gap-2 text-sm text-ink-2">
        <Info aria-hidden className="shrink-0" />
        {t('found.cleanStart')}
      </p>
    </>
  )
}
