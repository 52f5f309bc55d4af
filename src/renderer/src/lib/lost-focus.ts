const PLACE = '[tabindex="-1"]'
const TITLE = `:is(h1, h2, h3, h4)${PLACE}`

/**
 * When what has the focus leaves the page and its screen names no successor, the focus goes to the
 * nearest thing that it stood in: its card's title, its dialog, the page.
 */
export function catchLostFocus() {
  /** What had the focus last, then all that stood around it. */
  let path: Element[] = []
  const isLost = () => path[0]?.isConnected === false && document.activeElement === document.body
  document.addEventListener('focusin', (event) => {
    path = event.composedPath().filter((target) => target instanceof Element)
  })
  new MutationObserver(() => {
    if (!isLost()) return
    // Screens and closing dialogs have their turn first.
    requestAnimationFrame(() =>
      setTimeout(() => isLost() && placeAround(path)?.focus({ preventScroll: true })),
    )
  }).observe(document.body, { childList: true, subtree: true })
}

function placeAround(path: readonly Element[]): HTMLElement | null {
  const dialogs = document.querySelectorAll<HTMLElement>('[role="dialog"][data-open]')
  const front = [...dialogs].at(-1) ?? document.querySelector('main')
  for (const around of path.filter((element) => front?.contains(element))) {
    if (around.matches(PLACE)) return around as HTMLElement
    const title = around.matches('section, article') && around.querySelector<HTMLElement>(TITLE)
    if (title) return title
  }
  return front
}
