const waiting = new Set<Element>()

/**
 * A ref for what a person must read: it comes into view when it appears, and again each time its
 * form is sent. Of several at once, the first does.
 */
export function keepInView(element: Element | null) {
  if (!element) return undefined
  const show = () => bringIntoView(element)
  const form = element.closest('form')
  show()
  form?.addEventListener('submit', show)
  return () => form?.removeEventListener('submit', show)
}

function bringIntoView(element: Element) {
  // After the form has moved the focus to its first wrong field, which scrolls too.
  if (waiting.size === 0) requestAnimationFrame(() => setTimeout(showFirst))
  waiting.add(element)
}

function showFirst() {
  const [first] = [...waiting].filter(({ isConnected }) => isConnected).toSorted(inPageOrder)
  waiting.clear()
  first?.scrollIntoView({ block: 'nearest' })
}

const inPageOrder = (one: Element, other: Element) =>
  one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1
