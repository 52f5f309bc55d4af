/*
 * Draws an on/off switch over a checkbox field and hands the caller the new state as a boolean
 * instead of an event.
 */
import { type ReactNode, useId } from 'react'

import { CheckboxField, type TickFieldProps } from '../../components/tick-fields.tsx'

export interface SwitchFieldProps extends Omit<TickFieldProps, 'checked' | 'onChange'> {
  hint?: ReactNode
  on: boolean
  onChange: (on: boolean) => void
}

export function SwitchField({ hint, on, onChange, ...props }: SwitchFieldProps) {
  // Links the hint to the switch for screen readers, but only when a hint is drawn, so the
  // reference has a target.
  const hintId = useId()
  return (
    <div className="flex flex-col gap-0.5">
      <CheckboxField
        role="switch"
        aria-describedby={hint ? hintId : undefined}
        {...props}
        checked={on}
        onChange={(event) => onChange(event.target.checked)}
      />
      {hint && (
        <p id={hintId} className="ps-10.5 text-sm paragraph text-ink-2">
          {hint}
        </p>
      )}
    </div>
  )
}
