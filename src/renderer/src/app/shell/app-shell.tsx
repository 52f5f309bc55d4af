/*
 * Draws the frame around the routed page and handles the shortcuts that work on every page. One
 * `searching` state opens and closes the palette, whether the keyboard, the top bar or the palette
 * itself asks. Locking and logging out don't switch screens here: they refresh `app.status`, from
 * which `Root` chooses what to show.
 */
import { Suspense, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Outlet, useLocation } from 'react-router'

import { isDialogOpen } from '../../components/ui/dialog.tsx'
import { Toaster } from '../../components/ui/toaster.tsx'
import { Alarms } from '../../features/alarms/alarms.tsx'
import { Palette } from '../../features/search/palette.tsx'
import { call } from '../../lib/call.ts'
import { focusMain, MAIN_ID } from '../../lib/main-area.ts'
import { useRefresh } from '../../lib/readings.ts'
import { isShortcut } from '../../lib/shortcut.ts'
import { useAction } from '../../lib/submission.ts'
import { Sidebar } from './sidebar.tsx'
import { TopBar } from './top-bar.tsx'

/** What stands around every page. */
export function AppShell() {
  const { t } = useTranslation('shell')
  const refresh = useRefresh()
  const [searching, setSearching] = useState(false)
  // The sidebar and the shortcut share this one action.
  const lock = useAction(
    () => call('auth.lockNow', {}),
    () => refresh('app.status'),
  )
  const logout = useAction(
    () => call('auth.logout', {}),
    () => refresh('app.status'),
  )
  useTopOfEachPage()

  // An effect event sees the latest `searching` and `lock`, although the listener below is
  // registered only once.
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (isShortcut(event, 'k')) {
      event.preventDefault()
      // An open palette closes, but a new one doesn't open over another dialog. The browser's own
      // use of the key is stopped in either case.
      if (searching || !isDialogOpen()) setSearching(!searching)
    } else if (isShortcut(event, 'l')) {
      event.preventDefault()
      // A held key sends repeated events; only the first one locks.
      if (!event.repeat) void lock.run()
    }
  })
  useEffect(() => {
    // Kept in a constant because removal needs the very function that was added.
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])

  return (
    <>
      <a
        href={`#${MAIN_ID}`}
        className="sr-only z-70 rounded-md bg-surface font-medium text-link shadow-pop focus:not-sr-only focus:fixed focus:start-4 focus:top-4 focus:px-4 focus:py-2"
        onClick={(event) => {
          // Addresses are hash addresses: the link itself would lead to a page that isn't one.
          event.preventDefault()
          // Moves the focus by code; `tabIndex={-1}` on the main area lets it take focus without
          // being a Tab stop.
          focusMain()
        }}
      >
        {t('skipToContent')}
      </a>
      <div className="flex">
        <Sidebar lock={lock} logout={logout} />
        <div className="flex min-h-dvh min-w-0 flex-1 flex-col">
          <TopBar onSearch={() => setSearching(true)} />
          <Alarms />
          <main id={MAIN_ID} tabIndex={-1} className="flex flex-1 flex-col gap-4 px-6 pb-6">
            <Suspense>
              <Outlet />
            </Suspense>
          </main>
        </div>
      </div>
      <Palette open={searching} onOpenChange={setSearching} />
      <Toaster containerAriaLabel={t('notifications')} />
    </>
  )
}

/** Another view of the same page keeps its place. */
function useTopOfEachPage() {
  const { pathname } = useLocation()
  // Only the path counts: from `/families` to `/families/3` the window goes to the top, while a
  // change in the query alone leaves it. A layout effect runs before the paint, so the new page
  // isn't seen at the old position first.
  useLayoutEffect(() => {
    window.scrollTo(0, 0)
  }, [pathname])
}
