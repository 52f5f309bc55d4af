import { useEffect } from 'react'

import { atCentre } from '../../../shared/centre.ts'
import { useRefresh } from '../lib/readings.ts'

const EVERY_MS = 60_000

/**
 * Reads the status again once the centre's midnight has passed: no event tells of it. The clock is
 * looked at every minute, as a PC that sleeps holds a longer timer back.
 */
export function useNewDay() {
  const refresh = useRefresh()
  useEffect(() => {
    const today = () => atCentre(Date.now()).date
    let day = today()
    const timer = setInterval(() => {
      if (day === today()) return
      day = today()
      refresh('app.status')
    }, EVERY_MS)
    return () => clearInterval(timer)
  }, [refresh])
}
