import { useCallback, useEffect, useReducer, useRef } from 'react'

/**
 * Gives the function that moves the focus to the element whose `data-focus` is a name, as soon as
 * there is one: it may be drawn later, when its data has arrived.
 */
export function usePendingFocus(initial?: string) {
  const pending = useRef(initial)
  const [, draw] = useReducer((drawn: number) => drawn + 1, 0)
  useEffect(() => {
    if (!pending.current) return
    const selector = `[data-focus="${CSS.escape(pending.current)}"]`
    const element = document.querySelector<HTMLElement>(selector)
    if (!element) return
    element.focus()
    pending.current = undefined
  })
  return useCallback((name: string) => {
    pending.current = name
    draw()
  }, [])
}

/** The name that a navigation carries to the page it leads to. */
export function focusOf(state: unknown): string | undefined {
  const focus = (state as { focus?: unknown } | null)?.focus
  return typeof focus === 'string' ? focus : undefined
}
