/**
 * Of an Enter held down only the first press acts. Otherwise it would press a button again as soon
 * as its request is answered: a second receipt printed, a second expense noted.
 */
export function ignoreHeldEnter() {
  const swallow = (event: KeyboardEvent) => {
    const types = event.target instanceof HTMLTextAreaElement
    if (event.key === 'Enter' && event.repeat && !types) event.preventDefault()
  }
  window.addEventListener('keydown', swallow, { capture: true })
}
