/*
 * Draws the fields of one parent or student and hands the checked values to its caller; it saves
 * nothing itself. The typed strings start from values, pass through personRule on submit and reach
 * onSend as a Person, in which a blank nameAlt has become null. Broken rules show at their fields,
 * while the caller's error stands above the buttons. The caller also owns pending.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { NAME_MAX } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useForm } from '../../lib/use-form.ts'
import { type Person, type PersonFields, personRule, PHONE_TYPED_MAX } from './person.ts'

export interface PersonFormProps {
  /**
   * Chooses the labels and whether phone2 is drawn. A student has no such field, and studentOf
   * leaves it out of what is sent.
   */
  kind: 'family' | 'student'
  /** What the fields hold at first. */
  values: PersonFields
  submitLabel: ReactNode
  pending: boolean
  error: unknown
  /**
   * Runs only once personRule has passed, with its output and not the strings as typed.
   */
  onSend: (person: Person) => void
  onCancel: () => void
  /**
   * Runs when a field changes, since change events bubble up to the form element. NewPerson uses
   * it to take away a warning that was about the earlier text.
   */
  onEdit?: () => void
  /** Takes the foot of the dialog around it for its buttons. */
  inDialog?: boolean
  /** Stands above the buttons. */
  children?: ReactNode
}

/** The name and phones of a parent or a student. */
export function PersonForm({
  kind,
  values,
  submitLabel,
  pending,
  error,
  onSend,
  onCancel,
  onEdit,
  inDialog = false,
  children,
}: PersonFormProps) {
  const { t } = useTranslation(['people', 'common'])
  const { register, handleSubmit, formState } = useForm({
    resolver: standardSchemaResolver(personRule),
    defaultValues: values,
  })
  const { errors } = formState
  const isFamily = kind === 'family'
  // Shared by both phone fields. The limit counts typed characters, blanks and signs included, not
  // digits.
  const phone = { type: 'tel', ltr: true, autoComplete: 'off', maxLength: PHONE_TYPED_MAX }
  // Built once because it has two possible places: the foot of the dialog, or a row with this
  // form's own cancel button.
  const submit = (
    <ActionButton type="submit" aria-keyshortcuts="Enter" pending={pending}>
      {submitLabel}
      <EnterKey />
    </ActionButton>
  )
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) => void handleSubmit(onSend)(event)}
      onChange={onEdit}
      onKeyDown={(event) => {
        // A dialog around the form closes by itself.
        if (inDialog || event.key !== 'Escape') return
        // Outside a dialog, Escape does the same as the cancel button.
        event.preventDefault()
        onCancel()
      }}
    >
      <div className="grid grid-cols-2 items-start gap-x-4 gap-y-3 max-sm:grid-cols-1">
        <TextField
          {...register('name')}
          autoFocus
          label={t(isFamily ? 'person.parentName' : 'person.studentName')}
          autoComplete="off"
          maxLength={NAME_MAX}
          error={errors.name?.message}
        />
        <TextField
          {...register('nameAlt')}
          label={t('person.nameAlt')}
          hint={t('person.nameAltHint')}
          autoComplete="off"
          maxLength={NAME_MAX}
          error={errors.nameAlt?.message}
        />
        <TextField
          {...register('phone1')}
          {...phone}
          label={t(isFamily ? 'person.phone1' : 'person.phone')}
          hint={t('person.phoneHint')}
          error={errors.phone1?.message}
        />
        {isFamily && (
          <TextField
            {...register('phone2')}
            {...phone}
            label={t('person.phone2')}
            error={errors.phone2?.message}
          />
        )}
      </div>
      <ErrorNote error={error} />
      {children}
      {inDialog ? (
        <FormButtons>{submit}</FormButtons>
      ) : (
        <div className="flex gap-3">
          {submit}
          <Button type="button" variant="outline" onClick={onCancel}>
            {t('common:actions.cancel')}
          </Button>
        </div>
      )}
    </form>
  )
}
