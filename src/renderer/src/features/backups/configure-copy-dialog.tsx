/*
 * Edits the settings of the encrypted copy: whether it is on, its folder and its passphrase.
 * ConfigureCopyDialog frames CopyForm, which starts from the current settings, checks the input by
 * copyRule and sends it. The status that comes back goes into the query cache first, so readers of
 * the backup status get the new settings even if the form has gone. Then, if the form is still on
 * the page, onSaved tells the owner and the dialog closes; a failure after it has gone is told by
 * a toast.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useQueryClient } from '@tanstack/react-query'
import { Lock } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import { PASSPHRASE_MIN } from '../../../../shared/types/limits.ts'
import { CatalogueDialog, type CatalogueDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm } from '../../components/catalogue-form.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { call } from '../../lib/call.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { keyOf } from '../../lib/readings.ts'
import { useSubmission } from '../../lib/submission.ts'
import { toast } from '../../lib/toast.ts'
import { useForm } from '../../lib/use-form.ts'
import { copyRule, type CopyValues } from './copy-rule.ts'

interface CopyFormProps {
  copy: BackupStatus['encryptedCopy']
  onSaved: () => void
}

export type ConfigureCopyDialogProps = CopyFormProps &
  Pick<CatalogueDialogProps, 'open' | 'onOpenChange' | 'finalFocus'>

export function ConfigureCopyDialog({ copy, onSaved, ...opening }: ConfigureCopyDialogProps) {
  const { t } = useTranslation('backups')
  return (
    <CatalogueDialog
      icon={<Lock />}
      title={t('encrypted.title')}
      description={t('encrypted.intro')}
      {...opening}
    >
      {(close) => (
        <CopyForm
          copy={copy}
          onSaved={() => {
            onSaved()
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

function CopyForm({ copy, onSaved }: CopyFormProps) {
  const { t } = useTranslation('backups')
  const client = useQueryClient()
  // A ref, read when the answer arrives rather than when the form was drawn, as the dialog can be
  // closed while a save is running.
  const onPage = useOnPage()
  // copy.enabled decides whether an empty passphrase is accepted. Both passphrase fields start
  // empty, also when the copy is already on, and a folder of null becomes '' because a text field
  // needs a string.
  const form = useForm({
    resolver: standardSchemaResolver(copyRule(copy.enabled)),
    defaultValues: {
      enabled: copy.enabled,
      folder: copy.folder ?? '',
      passphrase: '',
      confirm: '',
    },
  })
  const { errors } = form.formState
  // An empty folder is sent as null, while an empty passphrase leaves its key out, since spreading
  // '' adds nothing. With the copy already on, folder 'D:\Copies' and no passphrase, the call gets
  // just enabled and folder.
  const save = useSubmission(
    ({ enabled, folder, passphrase }: CopyValues) =>
      call('backup.configureEncryptedCopy', {
        enabled,
        // What is left out stays as it was.
        folder: folder || null,
        ...(passphrase && { passphrase }),
      }),
    (status) => {
      client.setQueryData(keyOf('backup.status'), status)
      // Closed meanwhile, the dialog may be open again by now.
      if (onPage.current) onSaved()
    },
    // Untold, a new passphrase would pass for the one in force.
    () => !onPage.current && toast('error', t('encrypted.notSaved')),
  )
  return (
    <CatalogueForm
      form={form}
      save={save}
      sendLabel={t('encrypted.save')}
      notFound={t('notFound.folder')}
    >
      <CheckboxField {...form.register('enabled')} label={t('encrypted.enabled')} />
      <TextField
        {...form.register('folder')}
        ltr
        autoComplete="off"
        spellCheck={false}
        label={t('encrypted.folder')}
        error={errors.folder?.message}
      />
      <PasswordField
        {...form.register('passphrase')}
        label={t('encrypted.passphrase')}
        hint={
          <>
            {t('encrypted.passphraseHint', { min: PASSPHRASE_MIN })}{' '}
            {copy.enabled && t('encrypted.passphraseKept')}
          </>
        }
        error={errors.passphrase?.message}
      />
      <PasswordField
        {...form.register('confirm')}
        label={t('encrypted.passphraseConfirm')}
        error={errors.confirm?.message}
      />
    </CatalogueForm>
  )
}
