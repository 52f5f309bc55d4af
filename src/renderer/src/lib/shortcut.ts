import { useEffect, useEffectEvent } from 'react'

/**
 * Ctrl and that letter alone. The place of the key counts too, so that a shortcut works on an
 * Arabic keyboard, where it gives another character.
 */
export const isShortcut = (event: KeyboardEvent, letter: string) =>
  event.ctrlKey &&
  !event.altKey &&
  !event.shiftKey &&
  !event.metaKey &&
  (event.key.toLowerCase() === letter || event.code === `Key${letter.toUpperCase()}`)

/**
 * A page's own shortcut. The browser's command for the same keys never runs, and the action waits
 * until no dialog or menu stands over the page.
 */
export function usePageShortcut(letter: string, action: () => void, enabled = true) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || !isShortcut(event, letter)) return
    event.preventDefault()
    if (!event.repeat && !document.querySelector(OVERLAYS)) action()
  })
  useEffect(() => {
    if (!enabled) return
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [enabled])
}

/** A toast calls itself a dialog too, but stands in nobody's way. */
const OVERLAYS = '[role="dialog"]:not([data-slot="toast"]), [role="alertdialog"], [role="menu"]'
