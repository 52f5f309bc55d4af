import { createContext, use } from 'react'

import type { AppStatus } from '../../../shared/answers/core.ts'

export const StatusContext = createContext<AppStatus | null>(null)

/** The phase, the person, the centre's day and the alarms, for every screen below the phase gate. */
export function useStatus(): AppStatus {
  const status = use(StatusContext)
  if (!status) throw new Error('The status is known below the phase gate alone')
  return status
}

/** It shapes what a screen offers; the data process judges every request again. */
export const useIsAdmin = () => useStatus().user?.role === 'admin'
