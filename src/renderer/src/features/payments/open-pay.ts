import { useCallback } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** Gives the way to a family's page with its payment open, for a paper receipt of a day if given. */
export function useOpenPayment() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return useCallback(
    (payerId: number, paperDate: string | null = null) => {
      const address = `/families/${payerId}`
      const state = { pay: { paperDate } }
      void navigate(address, { state, replace: pathname === address })
    },
    [navigate, pathname],
  )
}
