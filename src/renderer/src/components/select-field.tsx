/*
 * Puts a label, a hint and an error around the browser's own `select`. `useFieldIds` gives the ids
 * that tie them together, and a drawn arrow lies over the control and lets clicks through to it.
 */
import { ChevronDown } from 'lucide-react'
import type { ComponentProps } from 'react'

import { FieldNotes, type FieldProps, useFieldIds } from './field.tsx'
import { Label } from './ui/input.tsx'

export interface SelectFieldProps extends FieldProps, Omit<ComponentProps<'select'>, 'id'> {
  id?: string
}

/** The system's own list. Its options are plain names, so that typing their first letters works. */
export function SelectField({ label, hint, error, id, ...props }: SelectFieldProps) {
  // The control alone takes `describedBy`; the other ids go on to the notes. On the `select` they
  // stand after `props`, so that a caller's attributes can't undo the tie.
  const { describedBy, ...ids } = useFieldIds(id, hint, error)
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <Label htmlFor={ids.id}>{label}</Label>
      <div className="relative">
        <select
          data-slot="input"
          {...props}
          id={ids.id}
          aria-invalid={error ? true : undefined}
          aria-describedby={describedBy}
        />
        <ChevronDown
          aria-hidden
          className="pointer-events-none absolute inset-y-0 end-3 my-auto text-ink-2"
        />
      </div>
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}
