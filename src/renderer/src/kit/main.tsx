/*
 * Starts the kit page: the page-wide handling of language, held Enter and lost focus is set up
 * first, then React renders the page inside the query client, the writing direction and the
 * router.
 */
import '../styles/window.css'
import { DirectionProvider } from '@base-ui/react/direction-provider'
import { QueryClientProvider } from '@tanstack/react-query'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { createHashRouter } from 'react-router'
import { RouterProvider } from 'react-router/dom'

import { followLanguage } from '../i18n/i18n.ts'
import { useLanguage } from '../i18n/use-language.ts'
import { ignoreHeldEnter } from '../lib/held-enter.ts'
import { catchLostFocus } from '../lib/lost-focus.ts'
import { createQueryClient } from '../lib/readings.ts'
import { KitPage } from './kit-page.tsx'

/** Only the development server serves this page: it shows the kit, and the kit is tested on it. */
followLanguage()
ignoreHeldEnter()
catchLostFocus()
/**
 * Client and router are made once, outside `Kit`: made inside it, each new render would drop the
 * cached answers and the navigation state.
 */
const client = createQueryClient()
/**
 * The `*` path matches whatever follows the hash, so sample links such as `/?by=cheque` or
 * `#badge` stay on this page.
 */
const router = createHashRouter([{ path: '*', element: <KitPage /> }])

function Kit() {
  return (
    <QueryClientProvider client={client}>
      <DirectionProvider direction={useLanguage().dir}>
        <RouterProvider router={router} />
      </DirectionProvider>
    </QueryClientProvider>
  )
}

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <Kit />
  </StrictMode>,
)
