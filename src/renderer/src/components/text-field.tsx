/*
 * A labelled input with its hint and error, drawn by `DateInput` when `type` is `date` and by a
 * plain `Input` otherwise.
 */
import { type ComponentProps, useState } from 'react'

import { formError } from '../lib/form-errors.ts'
import { DateInput } from './date-input.tsx'
import { FieldNotes, type FieldProps, useFieldIds } from './field.tsx'
import { Input, Label } from './ui/input.tsx'

export interface TextFieldProps extends FieldProps, Omit<ComponentProps<'input'>, 'id'> {
  id?: string
  /** For figures, phones, codes, paths: what is typed always runs left to right. */
  ltr?: boolean
}

export function TextField({
  label,
  hint,
  error: given,
  ltr = false,
  id,
  ...props
}: TextFieldProps) {
  const [unreadable, setUnreadable] = useState(false)
  // An unreadable date outranks the caller's error, which shows again once `DateInput` reports
  // false.
  const error = unreadable ? formError('invalid') : given
  const { describedBy, ...ids } = useFieldIds(id, hint, error)
  // Spread after `props` in both branches, so that a caller's attributes can't part the input from
  // its label and notes. `dir` stands before them and can be overridden.
  const wiring = {
    id: ids.id,
    'aria-invalid': error ? true : undefined,
    'aria-describedby': describedBy,
  }
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <Label htmlFor={ids.id}>{label}</Label>
      {props.type === 'date' ? (
        <DateInput {...props} {...wiring} onUnreadable={setUnreadable} />
      ) : (
        <Input dir={ltr ? 'ltr' : 'auto'} {...props} {...wiring} />
      )}
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}
