/*
 * Shows the state of the encrypted copy and opens the two dialogs about it. While the copy is on,
 * a card gives its folder and last copy, with buttons to configure and to check; while it is off,
 * a single row offers configuring alone. The same button and saved note are used in both layouts,
 * and the dialogs stand outside them. Saving calls onSaved, which brings up the note, while the
 * copy prop, not local state, decides the layout.
 */
import { Lock } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import { DoneNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Instant } from '../../components/values.tsx'
import { CheckCopyDialog } from './check-copy-dialog.tsx'
import { ConfigureCopyDialog } from './configure-copy-dialog.tsx'
import { FileName } from './file-name.tsx'

/** A copy of each backup that only a passphrase opens: one line while it is off, then a card. */
export function EncryptedCopy({ copy }: { copy: BackupStatus['encryptedCopy'] }) {
  const { t } = useTranslation('backups')
  // One value for both dialogs, so they can't be open together; undefined means neither.
  const [shown, setShown] = useState<'configure' | 'check'>()
  const [saved, setSaved] = useState(false)
  const configureButton = useRef<HTMLButtonElement>(null)
  const configure = (
    <Button
      ref={configureButton}
      type="button"
      variant="outline"
      size="sm"
      onClick={() => {
        // The note of an earlier save goes away when the dialog opens again, or it would seem to
        // speak of the new, unsaved changes.
        setSaved(false)
        setShown('configure')
      }}
    >
      {t('encrypted.configure')}
    </Button>
  )
  const note = saved && <DoneNote>{t('encrypted.saved')}</DoneNote>
  // The dialogs are siblings of the two layouts. Inside one, the configure dialog would be
  // unmounted when its own save turned the copy on or off, before it could close and hand back the
  // focus.
  return (
    <>
      {copy.enabled ? (
        <Section
          icon={<Lock />}
          title={t('encrypted.title')}
          actions={<StatusPill tone="ok">{t('encrypted.on')}</StatusPill>}
          bodyClassName="flex flex-col gap-3"
          footer={
            <div className="flex items-center justify-between gap-3">
              {configure}
              <Button
                type="button"
                variant="link"
                size="sm"
                className="px-0"
                onClick={() => setShown('check')}
              >
                {t('encrypted.check.open')}
              </Button>
            </div>
          }
        >
          <p className="paragraph text-ink-2">{t('encrypted.short')}</p>
          <dl className="flex flex-col gap-2">
            <CopyFact label={t('encrypted.folder')}>
              <FileName>{copy.folder}</FileName>
            </CopyFact>
            <CopyFact label={t('encrypted.lastCopy')}>
              <Instant ms={copy.lastCopyAtMs} />
            </CopyFact>
          </dl>
          {note}
        </Section>
      ) : (
        <div className="flex flex-col gap-2 rounded-xl bg-surface px-4 py-2.5 shadow-card">
          <div className="flex items-center gap-2.5">
            <Lock aria-hidden className="shrink-0 text-ink-2" />
            <h2 className="me-auto text-lg">{t('encrypted.title')}</h2>
            <StatusPill tone="mute">{t('encrypted.off')}</StatusPill>
            {configure}
          </div>
          {note}
        </div>
      )}
      <ConfigureCopyDialog
        copy={copy}
        open={shown === 'configure'}
        onOpenChange={() => setShown(undefined)}
        onSaved={() => setSaved(true)}
        // A save may have made another card, with another button.
        finalFocus={() => configureButton.current ?? true}
      />
      <CheckCopyDialog open={shown === 'check'} onOpenChange={() => setShown(undefined)} />
    </>
  )
}

/**
 * A dl allows a div around a dt and its dd, which makes each pair one item of the flex column.
 */
const CopyFact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt className="text-sm text-ink-2">{label}</dt>
    <dd>{children}</dd>
  </div>
)
