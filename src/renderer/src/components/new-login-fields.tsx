/*
 * Renders the name, password and confirmation inputs of a login inside a form that the caller owns
 * and submits. Each input registers under its key of the form's values and shows that key's error,
 * while the watched values feed the list of rules below them.
 */
import type { ReactNode } from 'react'
import { type UseFormReturn, useWatch } from 'react-hook-form'

import type { NewLogin } from '../lib/form-rules.ts'
import { PasswordField } from './password-field.tsx'
import { PasswordRules } from './password-rules.tsx'
import { TextField } from './text-field.tsx'

export interface NewLoginFieldsProps {
  form: UseFormReturn<NewLogin>
  labels: Record<keyof NewLogin, ReactNode>
  autoFocus?: boolean
}

/** A name, and a password typed twice that is told what it still needs. */
export function NewLoginFields({ form, labels, autoFocus }: NewLoginFieldsProps) {
  const { register, control, formState } = form
  const { errors } = formState
  // Registering a field doesn't render again as it is typed in; this subscription does, which
  // keeps the rules in step with both passwords.
  const typed = useWatch({ control, compute: (values) => values })
  return (
    <>
      <TextField
        {...register('name')}
        autoFocus={autoFocus}
        label={labels.name}
        autoComplete="off"
        error={errors.name?.message}
      />
      <PasswordField
        {...register('password')}
        label={labels.password}
        error={errors.password?.message}
      />
      <PasswordField
        {...register('confirm')}
        label={labels.confirm}
        error={errors.confirm?.message}
      />
      <PasswordRules password={typed.password} confirm={typed.confirm} />
    </>
  )
}
