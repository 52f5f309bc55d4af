/*
 * Draws a message box from three parts, coloured through `data-tone`. Callers choose a variant,
 * which `TONES` turns into a tone. Their own props are spread last and so win over the defaults,
 * the role included.
 */
import type { ComponentProps } from 'react'

import type { Tone } from '../tone.ts'

export interface AlertProps extends ComponentProps<'div'> {
  variant?: keyof typeof TONES
}

/** Pass `role="status"` or "note" where the words should not interrupt a screen reader. */
export const Alert = ({ variant = 'default', ...props }: AlertProps) => (
  <div
    data-slot="alert"
    data-variant={variant}
    data-tone={TONES[variant]}
    role="alert"
    {...props}
  />
)

export const AlertTitle = (props: ComponentProps<'div'>) => (
  <div data-slot="alert-title" {...props} />
)

export const AlertDescription = (props: ComponentProps<'div'>) => (
  <div data-slot="alert-description" {...props} />
)

/**
 * `satisfies` checks the tones yet keeps the exact keys, from which the `variant` prop takes its
 * type.
 */
const TONES = {
  default: 'info',
  info: 'info',
  warn: 'warn',
  destructive: 'bad',
  ok: 'ok',
} satisfies Record<string, Tone>
