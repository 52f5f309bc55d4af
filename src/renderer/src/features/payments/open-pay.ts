import { useCallback } from 'react'
import { useLocation, useNavigate } from 'react-router'

interface PayRequest {
  /** The day of the paper receipt to type, if it is for one. */
  paperDate: string | null
}

/** Gives the way to a family's page with its payment open, for a paper receipt of a day if given. */
export function useOpenPayment() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return useCallback(
    (payerId: number, paperDate: string | null = null) => {
      const address = `/families/${payerId}`
      const state: { pay: PayRequest } = { pay: { paperDate } }
      void navigate(address, { state, replace: pathname === address })
    },
    [navigate, pathname],
  )
}

/** What the page before has asked for; null when it asked for no payment. */
export function payAskedIn(state: unknown): PayRequest | null {
  const asked = (state as { pay?: unknown } | null)?.pay
  if (typeof asked !== 'object' || asked === null) return null
  const { paperDate } = asked as { paperDate?: unknown }
  return { paperDate: typeof paperDate === 'string' ? paperDate : null }
}
