import { uptime } from 'node:os'

const TICK_MS = 1_000
/** A gap this long between two ticks is no busy moment: the PC slept. */
const SLEPT_SECONDS = 10

/** The shortest rest that the browser can tell. */
export const REST_SECONDS = 60

/** Whether somebody sits at the PC, as the main window's browser last told it. */
export class PersonWatch {
  readonly #lockListeners: (() => void)[] = []
  /** `restingSince` is null while the browser sees somebody at work. */
  #state: { restingSince: number | null; screenLocked: boolean } | undefined

  onScreenLocked(tell: () => void): void {
    this.#lockListeners.push(tell)
  }

  hear(active: boolean, screenLocked: boolean): void {
    const wasLocked = this.#state?.screenLocked ?? false
    this.#state = { restingSince: active ? null : uptime() - REST_SECONDS, screenLocked }
    if (screenLocked && !wasLocked) this.#tellLocked()
  }

  /** A key or a click in the window. The browser tells of a return up to 15 seconds late. */
  touch(): void {
    if (!this.#state) return
    const { restingSince } = this.#state
    this.#state = { restingSince: restingSince === null ? null : uptime(), screenLocked: false }
  }

  /** The page that watched has crashed: whoever comes to the next one may be somebody else. */
  loseSight(): void {
    this.#state = undefined
    this.#tellLocked()
  }

  idleFor(seconds: number): 'active' | 'idle' | 'locked' | 'unknown' {
    if (!this.#state) return 'unknown'
    const { restingSince, screenLocked } = this.#state
    if (screenLocked) return 'locked'
    return restingSince !== null && uptime() - restingSince >= seconds ? 'idle' : 'active'
  }

  #tellLocked(): void {
    for (const tell of this.#lockListeners) tell()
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
