import type { KeyboardEvent } from 'react'

const CHOICES = 'select, input[type="radio"], input[type="checkbox"]'

/**
 * For a form's `onKeyDown`: Enter sends it from its lists, radio buttons and tick boxes too, as it
 * does by itself from a text field.
 */
export function submitOnEnter(event: KeyboardEvent<HTMLFormElement>) {
  const form = event.currentTarget
  const target = event.target as Element
  // A dialog opened from the form is no part of it, though its keys are heard here.
  if (event.key !== 'Enter' || event.defaultPrevented || !form.contains(target)) return
  if (!target.matches(CHOICES)) return
  event.preventDefault()
  form.requestSubmit()
}
