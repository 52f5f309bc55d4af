import { lazy, Suspense } from 'react'

import type { SpotHandle } from './on-the-spot.tsx'

// The forms hold pickers that open these very forms, so they are fetched when one is first opened.
const SpotForm = lazy(async () => ({ default: (await import('./spot-form.tsx')).SpotForm }))

/** The creation that a picker has started, over the form in which the picker stands. */
export const SpotDialog = ({ spot: { dialog } }: { spot: SpotHandle }) =>
  dialog.spot &&
  dialog.catalogue && (
    <Suspense>
      <SpotForm dialog={dialog} spot={dialog.spot} catalogue={dialog.catalogue} />
    </Suspense>
  )
