/*
 * Gives a checkbox or a radio button its label and passes other attributes on to the input. A made
 * id steps in when the caller gives none, so that the label still points at its input.
 */
import { type ComponentProps, type ReactNode, useId } from 'react'

/**
 * `type` is barred because `props` is spread after it and would replace the one each component
 * sets.
 */
export interface TickFieldProps extends Omit<ComponentProps<'input'>, 'type'> {
  label: ReactNode
}

export function CheckboxField({ label, id, ...props }: TickFieldProps) {
  const made = useId()
  return (
    <div className="flex items-center gap-2">
      <input data-slot="tick" type="checkbox" {...props} id={id ?? made} />
      <label htmlFor={id ?? made} className="cursor-pointer">
        {label}
      </label>
    </div>
  )
}

/** One choice of a group; the group stands in a `fieldset` with its `legend`. */
export function RadioField({ label, id, ...props }: TickFieldProps) {
  const made = useId()
  return (
    <label
      htmlFor={id ?? made}
      className="flex cursor-pointer items-center gap-2 rounded-md border border-field bg-surface px-3 py-2 transition-colors has-checked:border-primary has-checked:bg-chosen has-disabled:cursor-not-allowed"
    >
      <input data-slot="tick" type="radio" {...props} id={id ?? made} />
      <span className="min-w-0 flex-1">{label}</span>
    </label>
  )
}
