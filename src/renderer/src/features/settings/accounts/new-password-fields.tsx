/*
 * Gives the two inputs of a new password to whichever form registers them, so that the
 * own-password card and both secretary forms ask for it alike. It keeps no state and checks
 * nothing: the values, the rule and the errors stay with the calling form.
 */
import type { FieldErrors, UseFormRegisterReturn } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import { PASSWORD_MIN } from '../../../../../shared/types/limits.ts'
import { PasswordField } from '../../../components/password-field.tsx'

interface Typed {
  password: string
  confirm: string
}

interface NewPasswordFieldsProps {
  label: string
  /**
   * The calling form's own register, which may know more fields than these two, such as "current"
   * on the own-password card.
   */
  register: (name: keyof Typed) => UseFormRegisterReturn
  errors: FieldErrors<Typed>
}

/** A new password, typed twice. */
export function NewPasswordFields({ label, register, errors }: NewPasswordFieldsProps) {
  const { t } = useTranslation(['settings', 'common'])
  return (
    <>
      <PasswordField
        {...register('password')}
        label={label}
        hint={t('common:password.rule', { min: PASSWORD_MIN })}
        error={errors.password?.message}
      />
      <PasswordField
        {...register('confirm')}
        label={t('password.confirm')}
        error={errors.confirm?.message}
      />
    </>
  )
}
