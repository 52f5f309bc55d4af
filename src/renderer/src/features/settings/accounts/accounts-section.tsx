/*
 * Lays out the cards for passwords, the lock and the recovery sheet in one grid. OwnPasswordCard
 * is shown to everyone, while the other three are mounted only when useIsAdmin says so.
 */
import { useIsAdmin } from '../../../lib/app-status.ts'
import { LockSection } from './lock-section.tsx'
import { OwnPasswordCard } from './own-password-card.tsx'
import { RecoverySheetCard } from './recovery-sheet-card.tsx'
import { SecretaryCard } from './secretary-card.tsx'

/** Everybody's own password; the rest is the admin's. */
export function AccountsSection() {
  const isAdmin = useIsAdmin()
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <OwnPasswordCard />
      {isAdmin && (
        <>
          <SecretaryCard />
          <LockSection />
          <RecoverySheetCard />
        </>
      )}
    </div>
  )
}
