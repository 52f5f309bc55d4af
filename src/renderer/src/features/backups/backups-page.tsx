import { ChevronRight, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'

import { PageHeader } from '../../components/page-header.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { BACKUP_STATUS_EVERY_MS, useRead } from '../../lib/readings.ts'
import { RefusedRestoreNote } from '../restore/refused-restore-note.tsx'
import { refusedRestore } from '../restore/refused-restore.ts'
import { RestoreDialog } from '../restore/restore-dialog.tsx'
import { RESTORE_HASH } from '../restore/restore-hash.ts'
import { EncryptedCopy } from './encrypted-copy.tsx'
import { Hero } from './hero.tsx'
import { SetAside } from './set-aside.tsx'
import { UsbDrives } from './usb-drives.tsx'

/** Whether the centre's data are safe, and what can be done about it. */
export function BackupsPage() {
  const { t } = useTranslation('backups')
  const isAdmin = useIsAdmin()
  const { data, isPending, error } = useRead('backup.status', {
    every: () => BACKUP_STATUS_EVERY_MS,
  })
  const restore = useRestoreDialog(!isPending)
  const drives = <UsbDrives drives={data?.usbDrives} />
  return (
    <>
      <PageHeader title={t('title')} subtitle={t('subtitle')} />
      {isAdmin && restore.showsRefusal && <RefusedRestoreNote onPutAway={restore.close} />}
      {isAdmin && data && <SetAside files={data.notContained} />}
      <Hero status={data} isPending={isPending} error={error} />
      {isAdmin ? (
        <div className="grid items-start gap-4 lg:grid-cols-[minmax(0,1fr)_380px]">
          {drives}
          <div className="flex flex-col gap-4">
            {data && <EncryptedCopy copy={data.encryptedCopy} />}
            <RestoreEntry onClick={restore.show} />
          </div>
          <RestoreDialog open={restore.open} onOpenChange={restore.close} />
        </div>
      ) : (
        drives
      )}
    </>
  )
}

/**
 * The dialog opens by hand, and by itself for whoever comes by an alarm's link: once for each
 * arrival, and not while a restore refused earlier is still to be read about.
 */
function useRestoreDialog(isRead: boolean) {
  const { hash, key } = useLocation()
  const [byHand, setByHand] = useState(false)
  const [showsRefusal, setShowsRefusal] = useState(() => refusedRestore() !== undefined)
  const [settled, setSettled] = useState(showsRefusal ? key : undefined)
  return {
    open: byHand || (isRead && hash === RESTORE_HASH && key !== settled),
    showsRefusal,
    show: () => setByHand(true),
    /** The dialog, and with it the note: it was about a restore that is now behind the admin. */
    close: () => {
      setByHand(false)
      setShowsRefusal(false)
      setSettled(key)
    },
  }
}

function RestoreEntry({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation('backups')
  return (
    <button
      type="button"
      aria-haspopup="dialog"
      className="flex cursor-pointer items-center gap-3 rounded-xl bg-surface px-4 py-3 text-start shadow-card transition-colors hover:bg-canvas"
      onClick={onClick}
    >
      <Undo2 aria-hidden className="shrink-0 turns text-ink-2" />
      <span className="min-w-0 flex-1">
        <span className="block text-lg">{t('restore.open')}</span>
        <span className="block text-sm paragraph text-ink-2">{t('restore.openHint')}</span>
      </span>
      <ChevronRight aria-hidden className="shrink-0 turns text-ink-3" />
    </button>
  )
}
