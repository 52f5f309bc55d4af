import { Suspense } from 'react'
import { Outlet } from 'react-router'

export const AppShell = () => (
  <main className="flex flex-col gap-4 p-6">
    <Suspense>
      <Outlet />
    </Suspense>
  </main>
)
