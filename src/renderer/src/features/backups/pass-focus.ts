import type { RefObject } from 'react'

type Place = RefObject<HTMLElement | null>

/** Moves the keyboard on before the place that it is in goes from the page. */
export function passFocus(going: Place, next: Place) {
  if (going.current?.contains(document.activeElement)) next.current?.focus()
}
