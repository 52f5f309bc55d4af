/*
 * Picks the home by role, unless the address asks for the sessions view, which has its own page.
 */
import { Navigate, useSearchParams } from 'react-router'

import { useIsAdmin } from '../../lib/app-status.ts'
import { AdminHome } from './admin-home.tsx'
import { SecretaryHome } from './secretary-home.tsx'

export function HomePage() {
  const isAdmin = useIsAdmin()
  const [asked] = useSearchParams()
  // Replaces the history entry, so that Back does not land here and redirect again.
  if (asked.get('view') === 'sessions') return <Navigate to="/sessions" replace />
  return isAdmin ? <AdminHome /> : <SecretaryHome />
}
