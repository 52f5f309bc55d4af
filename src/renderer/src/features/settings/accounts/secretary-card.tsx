/*
 * Shows one of two forms, depending on whether the status lists a user with the secretary's role.
 * Creating the login refreshes the status, which brings that user in and swaps CreateForm for
 * ResetForm. Resetting changes no status, so ResetForm stays and shows its own done note. Both
 * send through AccountForm and share the password fields.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { User } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import { Avatar } from '../../../components/avatar.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useStatus } from '../../../lib/app-status.ts'
import {
  MISMATCH,
  type NewLogin,
  newLogin,
  newPassword,
  typedTwice,
} from '../../../lib/form-rules.ts'
import { useRefresh } from '../../../lib/readings.ts'
import { useForm } from '../../../lib/use-form.ts'
import { useWrite } from '../../../lib/write.ts'
import { SettingsCard } from '../section.tsx'
import { AccountForm } from './account-form.tsx'
import { NewPasswordFields } from './new-password-fields.tsx'

/** Her login is created once; from then on, the admin can give her another password. */
export function SecretaryCard() {
  const { t } = useTranslation('settings')
  // Undefined as long as no secretary exists; both the description and the form below follow from
  // this one value.
  const secretary = useStatus().users.find(({ role }) => role === 'secretary')
  return (
    <SettingsCard
      icon={<User />}
      title={t('secretary.title')}
      description={t(secretary ? 'secretary.resetIntro' : 'secretary.createIntro')}
    >
      {secretary ? <ResetForm name={secretary.name} /> : <CreateForm />}
    </SettingsCard>
  )
}

/**
 * There is no name here, unlike in newLogin: a reset changes the password of a login that already
 * exists.
 */
const resetRule = z
  .object({ password: newPassword, confirm: z.string() })
  .refine(typedTwice, MISMATCH)

function CreateForm() {
  const { t } = useTranslation('settings')
  const refresh = useRefresh()
  const form = useForm({
    resolver: standardSchemaResolver(newLogin),
    defaultValues: { name: '', password: '', confirm: '' },
  })
  const { errors } = form.formState
  // The refresh is what ends this form. It passes no doneNote, so AccountForm keeps the button
  // pending after success until the status names the secretary and ResetForm takes over. Without
  // the refresh the button would stay pending.
  const create = useWrite(
    'auth.createSecretary',
    ({ name, password }: NewLogin) => ({ name, password }),
    () => refresh('app.status'),
  )
  return (
    <AccountForm {...{ form, write: create }} sendLabel={t('secretary.create')}>
      <TextField
        {...form.register('name')}
        label={t('secretary.name')}
        autoComplete="off"
        error={errors.name?.message}
      />
      <NewPasswordFields label={t('secretary.password')} register={form.register} errors={errors} />
    </AccountForm>
  )
}

function ResetForm({ name }: { name: string }) {
  const { t } = useTranslation('settings')
  const form = useForm({
    resolver: standardSchemaResolver(resetRule),
    defaultValues: { password: '', confirm: '' },
  })
  const { errors } = form.formState
  // Emptying the form does not touch the write's own state, so the done note remains beside the
  // empty fields until the next submit, when AccountForm resets the write.
  const reset = useWrite(
    'auth.resetSecretaryPassword',
    ({ password }: z.infer<typeof resetRule>) => ({ newPassword: password }),
    () => form.reset(),
  )
  // The name is only displayed, so that the admin sees whose password is being replaced; the call
  // gets the new password alone.
  return (
    <AccountForm
      {...{ form, write: reset }}
      sendLabel={t('secretary.reset')}
      doneNote={t('secretary.resetDone')}
    >
      <div className="flex items-center gap-3">
        <Avatar name={name} />
        <div className="min-w-0">
          <div className="text-xs text-ink-2">{t('secretary.account')}</div>
          <Bidi className="block cut font-medium" title={name}>
            {name}
          </Bidi>
        </div>
      </div>
      <NewPasswordFields
        label={t('secretary.newPassword')}
        register={form.register}
        errors={errors}
      />
    </AccountForm>
  )
}
