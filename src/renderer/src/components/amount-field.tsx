/*
 * Draws a labelled input for an amount, with the currency beside it and the hint or error below.
 * What is typed stays text: nothing here parses or checks it, so that is left to the caller.
 */
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'

import { FieldNotes, type FieldProps, useFieldIds } from './field.tsx'
import { Input, Label } from './ui/input.tsx'

/**
 * The input's id can't be passed in, as the label and the notes depend on the one made here.
 */
export interface AmountFieldProps extends FieldProps, Omit<ComponentProps<'input'>, 'id'> {
  /** For the amount that a whole step is about. */
  large?: boolean
}

/** An amount typed in dirhams, whose figures end where the currency begins. */
export function AmountField({
  label,
  hint,
  error,
  large = false,
  className = '',
  ...props
}: AmountFieldProps) {
  const { t } = useTranslation()
  // describedBy goes to the input and the other ids to FieldNotes, so the input points at the
  // notes drawn below it.
  const { describedBy, ...ids } = useFieldIds(undefined, hint, error)
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <Label htmlFor={ids.id}>{label}</Label>
      <div className="flex items-center gap-2">
        <Input
          dir="ltr"
          inputMode="decimal"
          autoComplete="off"
          placeholder="0,00"
          {...props}
          id={ids.id}
          aria-invalid={error ? true : undefined}
          aria-describedby={describedBy}
          className={`text-end tabular-nums rtl:text-start ${large ? 'h-16 text-5xl' : 'max-w-40'} ${className}`}
        />
        <span aria-hidden className={large ? 'text-2xl text-ink-3' : 'text-ink-2'}>
          {t('money.unit')}
        </span>
      </div>
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}
