import { useEffect, useState } from 'react'

/** A text as it stood when the typing last stopped, and the way to settle one without waiting. */
export function useSettled(typed: string, delayMs: number) {
  const [settled, settle] = useState(typed)
  useEffect(() => {
    const timer = setTimeout(() => settle(typed), delayMs)
    return () => clearTimeout(timer)
  }, [typed, delayMs])
  return [settled, settle] as const
}
