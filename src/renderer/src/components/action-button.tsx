import { LoaderCircle } from 'lucide-react'

import { Button, type ButtonProps } from './ui/button.tsx'

export interface ActionButtonProps extends Omit<ButtonProps, 'asChild'> {
  pending?: boolean
}

/**
 * Starts a request. While it runs the button swallows every press, but is never disabled: the
 * focus would be lost, and the person's place with it.
 */
export const ActionButton = ({
  pending = false,
  type = 'button',
  onClick,
  children,
  ...props
}: ActionButtonProps) => (
  <Button
    type={type}
    {...props}
    aria-busy={pending || undefined}
    aria-disabled={pending || props['aria-disabled']}
    onClick={(event) => {
      // The second click of a double click may come after a quick answer.
      if (pending || event.detail > 1) event.preventDefault()
      else onClick?.(event)
    }}
  >
    {pending && <LoaderCircle aria-hidden className="animate-spin" />}
    {children}
  </Button>
)
