import type { AppStatus } from '../shared/answers/core.ts'
import type { DesktopShell } from '../shell/shell.ts'
import type { DataHost } from './data-host.ts'

const CHECK_EVERY_MS = 15_000

/** Locks the login when the screen is locked, when the PC sleeps, and when nobody has touched it. */
export function startIdleLock(
  shell: Pick<DesktopShell, 'onScreenLocked' | 'onSleep' | 'idleFor'>,
  host: DataHost,
  { timer }: { timer: boolean },
): void {
  const lock = () => host.signal('lock')
  shell.onScreenLocked(lock)
  shell.onSleep(lock)
  if (!timer) return
  const watch = createIdleWatch(host, (seconds) => shell.idleFor(seconds))
  setInterval(() => watch.tick(), CHECK_EVERY_MS).unref()
}

export function createIdleWatch(host: DataHost, idleStateFor: DesktopShell['idleFor']) {
  let lockMinutes = 10
  return {
    /** Judges by the delay known so far; the admin's new one counts from the next tick. */
    tick(): void {
      void host.request('app.status', {}).then((status) => {
        if (status.ok) lockMinutes = (status.data as AppStatus).lockMinutes
      })
      // A state that the system can't tell locks too, rather than leave the desk open.
      if (idleStateFor(lockMinutes * 60) !== 'active') host.signal('lock')
    },
  }
}
