/*
 * Asks for a file name and a passphrase, has the pair checked, and shows the file and its creation
 * time when the check succeeds. CheckCopyDialog is the frame; CheckForm holds the fields and the
 * action. Each field has its own validate function, and what passes goes to the
 * backup.checkEncryptedCopy call, whose result comes back through the action to be shown as a
 * note. Success has no callback here that closes the dialog, so the note can be read.
 */
import { FileCheck } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { CatalogueDialog, type CatalogueDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm } from '../../components/catalogue-form.tsx'
import { DoneNote } from '../../components/notes.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Instant } from '../../components/values.tsx'
import { call } from '../../lib/call.ts'
import { useAction } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { fileError, passphraseError } from '../restore/typed-copy.ts'
import { FileName } from './file-name.tsx'

/** Proves that a file of the encrypted copy opens with the passphrase on paper. */
export function CheckCopyDialog(opening: Pick<CatalogueDialogProps, 'open' | 'onOpenChange'>) {
  const { t } = useTranslation('backups')
  return (
    <CatalogueDialog
      icon={<FileCheck />}
      title={t('encrypted.check.title')}
      description={t('encrypted.check.intro')}
      {...opening}
    >
      <CheckForm />
    </CatalogueDialog>
  )
}

function CheckForm() {
  const { t } = useTranslation(['backups', 'common'])
  const form = useForm({ defaultValues: { file: '', passphrase: '' } })
  const { errors } = form.formState
  // The file name loses the spaces around it, but the passphrase is sent as typed: a space can be
  // part of it, and trimming would make the right one fail.
  const check = useAction(({ file, passphrase }: { file: string; passphrase: string }) =>
    call('backup.checkEncryptedCopy', { file: file.trim(), passphrase }),
  )
  // Undefined until a check has given a result, which keeps the note away.
  const found = check.result?.manifest
  return (
    <CatalogueForm
      form={form}
      save={check}
      sendLabel={t('encrypted.check.submit')}
      closeLabel={t('common:actions.close')}
      notFound={t('notFound.file')}
      note={
        found && (
          <DoneNote>
            {t('encrypted.check.ok')}
            <br />
            <FileName>{found.file}</FileName>
            <br />
            <Instant ms={found.createdAtMs} />
          </DoneNote>
        )
      }
    >
      <TextField
        {...form.register('file', { validate: fileError })}
        ltr
        autoComplete="off"
        spellCheck={false}
        label={t('encrypted.check.file')}
        error={errors.file?.message}
      />
      <PasswordField
        {...form.register('passphrase', { validate: passphraseError })}
        label={t('encrypted.check.passphrase')}
        error={errors.passphrase?.message}
      />
    </CatalogueForm>
  )
}
