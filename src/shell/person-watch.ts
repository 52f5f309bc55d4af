import { uptime } from 'node:os'

const TICK_MS = 1_000
/** A gap this long between two ticks is no busy moment: the PC slept. */
const SLEPT_SECONDS = 10

/** The shortest rest that the browser can tell. */
export const REST_SECONDS = 60

/** Whether somebody sits at the PC, as the main window's browser last told it. */
export class PersonWatch {
  readonly #lockListeners: (() => void)[] = []
  #state: { active: boolean; screenLocked: boolean; since: number } | undefined

  onScreenLocked(tell: () => void): void {
    this.#lockListeners.push(tell)
  }

  hear(active: boolean, screenLocked: boolean): void {
    const wasLocked = this.#state?.screenLocked ?? false
    this.#state = { active, screenLocked, since: uptime() }
    if (screenLocked && !wasLocked) for (const tell of this.#lockListeners) tell()
  }

  idleFor(seconds: number): 'active' | 'idle' | 'locked' | 'unknown' {
    if (!this.#state) return 'unknown'
    const { active, screenLocked, since } = this.#state
    if (screenLocked) return 'locked'
    return !active && uptime() - since + REST_SECONDS >= seconds ? 'idle' : 'active'
  }
}

/** Tells it on waking: the system's uptime goes on through a sleep, this process does not. */
export function watchSleep(tell: () => void): void {
  let last = uptime()
  setInterval(() => {
    const now = uptime()
    if (now - last > SLEPT_SECONDS) tell()
    last = now
  }, TICK_MS).unref()
}
