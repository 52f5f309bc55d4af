import { useLayoutEffect, useRef } from 'react'

import { ActionButton, type ActionButtonProps } from './action-button.tsx'

export interface ConfirmButtonProps extends ActionButtonProps {
  /** The amount on screen that a press confirms. */
  amountC: number
}

/**
 * Confirms an amount of money. It often comes up where the button of the step before it was, so the
 * second click of a double click would confirm what nobody has read: no press counts until the
 * amount has been there for a moment.
 */
export function ConfirmButton({ amountC, onClick, ...props }: ConfirmButtonProps) {
  const shownAt = useRef(0)
  useLayoutEffect(() => {
    shownAt.current = performance.now()
  }, [amountC])
  return (
    <ActionButton
      {...props}
      onClick={(event) => {
        if (event.timeStamp - shownAt.current < UNREAD_MS) event.preventDefault()
        else onClick?.(event)
      }}
    />
  )
}

const UNREAD_MS = 500
