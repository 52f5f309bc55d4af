/*
 * Wraps the router in the query client, the text direction and the issued code, in that order, so
 * every routed screen can use all three. The direction comes from the current language.
 */
import { DirectionProvider } from '@base-ui/react/direction-provider'
import { type QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { RouterProvider } from 'react-router/dom'

import { IssuedCodeProvider } from '../features/sign-in/issued-code.tsx'
import { useLanguage } from '../i18n/use-language.ts'

export interface AppProps {
  client: QueryClient
  /**
   * Taken from the props of `RouterProvider`, so it follows whatever that component accepts.
   */
  router: ComponentProps<typeof RouterProvider>['router']
}

/** What stands around every screen. */
export const App = ({ client, router }: AppProps) => (
  <QueryClientProvider client={client}>
    <DirectionProvider direction={useLanguage().dir}>
      <IssuedCodeProvider>
        <RouterProvider router={router} />
      </IssuedCodeProvider>
    </DirectionProvider>
  </QueryClientProvider>
)
