import { useEffect, useRef } from 'react'

/** For a step's heading: it takes the focus once, when the step opens, and comes to the top. */
export function useStepTitle() {
  const title = useRef<HTMLHeadingElement>(null)
  useEffect(() => {
    title.current!.focus({ preventScroll: true })
    title.current!.closest('section')!.scrollIntoView()
  }, [])
  return title
}
