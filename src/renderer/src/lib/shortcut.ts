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
