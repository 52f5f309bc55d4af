import { createContext, use, useLayoutEffect, useRef } from 'react'

/** False inside a dialog that was closed, which stays on the page while it fades away. */
export const DialogOpen = createContext(true)

/** Whether the component is still there for the person: an answer may come after she has left it. */
export function useOnPage() {
  const open = use(DialogOpen)
  const onPage = useRef(false)
  useLayoutEffect(() => {
    onPage.current = open
    return () => {
      onPage.current = false
    }
  }, [open])
  return onPage
}
