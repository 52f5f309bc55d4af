/*
 * Changes the signed-in person's password through a form of its own. Submitting goes through
 * AccountForm, which lets the zod rule check the three fields and then runs the write with the
 * values that passed. Once it succeeds the fields are emptied, and the done note appears beside
 * the button.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { KeyRound } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import { PasswordField } from '../../../components/password-field.tsx'
import { currentPassword, MISMATCH, newPassword, typedTwice } from '../../../lib/form-rules.ts'
import { useForm } from '../../../lib/use-form.ts'
import { useWrite } from '../../../lib/write.ts'
import { SettingsCard } from '../section.tsx'
import { AccountForm } from './account-form.tsx'
import { NewPasswordFields } from './new-password-fields.tsx'

/**
 * The refinement is on the whole object because it compares two of its fields.
 */
const ownPasswordRule = z
  .object({ current: currentPassword, password: newPassword, confirm: z.string() })
  .refine(typedTwice, MISMATCH)

export function OwnPasswordCard() {
  const { t } = useTranslation('settings')
  const form = useForm({
    resolver: standardSchemaResolver(ownPasswordRule),
    defaultValues: { current: '', password: '', confirm: '' },
  })
  const { errors } = form.formState
  // The second argument turns the form's values into the call's input: "confirm" has done its work
  // in the rule and is not sent. The reset runs on success alone, so a refused change leaves what
  // was typed in place.
  const change = useWrite(
    'auth.changeOwnPassword',
    ({ current, password }: z.infer<typeof ownPasswordRule>) => ({
      currentPassword: current,
      newPassword: password,
    }),
    () => form.reset(),
  )
  return (
    <SettingsCard icon={<KeyRound />} title={t('password.title')} description={t('password.intro')}>
      <AccountForm
        {...{ form, write: change }}
        sendLabel={t('password.submit')}
        doneNote={t('password.done')}
      >
        <PasswordField
          {...form.register('current')}
          label={t('password.current')}
          error={errors.current?.message}
        />
        <NewPasswordFields label={t('password.new')} register={form.register} errors={errors} />
      </AccountForm>
    </SettingsCard>
  )
}
