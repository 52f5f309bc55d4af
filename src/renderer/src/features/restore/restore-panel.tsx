import { useState } from 'react'

import { RefusedRestoreNote } from './refused-restore-note.tsx'
import { refusedRestore } from './refused-restore.ts'
import { RestoreFlow } from './restore-flow.tsx'

/** The restore on a screen of its own, where the pages can't be reached. */
export function RestorePanel() {
  const [showsRefusal, setShowsRefusal] = useState(() => refusedRestore() !== undefined)
  return (
    <>
      {showsRefusal && <RefusedRestoreNote onPutAway={() => setShowsRefusal(false)} />}
      <div className="flex flex-col gap-4 rounded-2xl bg-surface p-6 shadow-pop">
        <RestoreFlow />
      </div>
    </>
  )
}
