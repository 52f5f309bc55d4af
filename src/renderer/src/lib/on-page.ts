import { useEffect, useRef } from 'react'

/** Whether the component is still on the page: an answer may come after its dialog was closed. */
export function useOnPage() {
  const onPage = useRef(false)
  useEffect(() => {
    onPage.current = true
    return () => {
      onPage.current = false
    }
  }, [])
  return onPage
}
