import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'

import { atCentre } from '../../../shared/centre.ts'
import { forgetUnansweredWrites } from '../lib/write.ts'

const EVERY_MS = 60_000

/**
 * Reads everything again once the centre's midnight has passed: no event tells of it. What was sent
 * yesterday without an answer is no longer a first try of what is sent today. The clock is looked at
 * every minute, as a PC that sleeps holds a longer timer back.
 */
export function useNewDay() {
  const client = useQueryClient()
  useEffect(() => {
    let lastLookMs = Date.now()
    const timer = setInterval(() => {
      const last = atCentre(lastLookMs)
      lastLookMs = Date.now()
      if (last.date === atCentre(lastLookMs).date) return
      forgetUnansweredWrites()
      void client.invalidateQueries()
    }, EVERY_MS)
    return () => clearInterval(timer)
  }, [client])
}
