/** What the guard tells the shell about the page that it stands in. */
export type Notice =
  | { type: 'opened'; language: string }
  | { type: 'resized' | 'touched' | 'closing' }
  | { type: 'drawn'; screen: Area }
  | { type: 'person'; active: boolean; screenLocked: boolean }

/** The part of the screen that windows may take. */
export interface Area {
  left: number
  top: number
  width: number
  height: number
}

interface IdleDetector extends EventTarget {
  readonly userState: 'active' | 'idle'
  readonly screenState: 'locked' | 'unlocked'
  start(options: { threshold: number }): Promise<void>
}

/**
 * Keeps the browser's own ways out closed: its shortcuts, its menu, files dropped on the window
 * and addresses that never reach the shell. Runs beside every page, in a world that the page's
 * scripts can't see; like the link it travels as text.
 */
export function guard(devTools: boolean): void {
  const F1 = 112
  const F5 = 116
  const F12 = 123
  const forDevelopers = (event: KeyboardEvent) =>
    devTools &&
    (event.keyCode === F5 ||
      event.keyCode === F12 ||
      (event.ctrlKey && event.shiftKey && 'CIJ'.includes(String.fromCharCode(event.keyCode))))
  addEventListener('keydown', (event) => {
    const ordered = (event.ctrlKey || event.metaKey) && !event.altKey
    // Letters that edit, and those that pages use; by key code, as the browser's shortcuts go.
    const free = event.shiftKey ? 'VZ' : 'ACKLVXYZ'
    const letter = event.keyCode >= 65 && event.keyCode <= 90
    const ofBrowser =
      (ordered && letter && !free.includes(String.fromCharCode(event.keyCode))) ||
      (event.keyCode >= F1 && event.keyCode <= F12) ||
      (event.shiftKey && event.key === 'Escape')
    if (ofBrowser && !forDevelopers(event)) event.preventDefault()
  })
  addEventListener('contextmenu', (event) => event.preventDefault())
  for (const moment of ['dragover', 'drop'] as const) {
    addEventListener(moment, (event) => {
      if (event.dataTransfer?.types.some((type) => type === 'Files' || type === 'text/uri-list')) {
        event.preventDefault()
      }
    })
  }
  // Other addresses are requests, and so the shell's to judge.
  const { navigation } = globalThis as unknown as { navigation: EventTarget }
  navigation.addEventListener('navigate', (event) => {
    const { destination } = event as Event & { destination: { url: string } }
    if (!/^https?:/.test(destination.url)) event.preventDefault()
  })
}

/** Tells the shell what happens to the main window and to the person before it. */
export function watch(name: string, onlyWhenDrawn: boolean): void {
  if (window !== window.top) return
  const page = globalThis as unknown as Record<string, (text: string) => void>
  const tell = (notice: Notice) => page[name]!(JSON.stringify(notice))
  addEventListener('resize', () => tell({ type: 'resized' }))
  for (const input of ['keydown', 'pointerdown']) {
    addEventListener(input, ({ isTrusted }) => isTrusted && tell({ type: 'touched' }), true)
  }
  // The browser's own command for it is off with all the others.
  addEventListener('keydown', ({ isTrusted, altKey, key }) => {
    if (isTrusted && altKey && key === 'F4') tell({ type: 'closing' })
  })
  // That of the browser's own texts; `navigator.language` is only a wish.
  const { language } = new Intl.Locale(new Intl.DateTimeFormat().resolvedOptions().locale)
  tell({ type: 'opened', language })

  const drawn = () => {
    const { availLeft, availTop, availWidth, availHeight } = screen as Screen & {
      availLeft: number
      availTop: number
    }
    const area = { left: availLeft, top: availTop, width: availWidth, height: availHeight }
    tell({ type: 'drawn', screen: area })
  }
  new PerformanceObserver((paints) => {
    if (paints.getEntriesByName('first-contentful-paint').length > 0) drawn()
  }).observe({ type: 'paint', buffered: true })
  // A page that is empty, or that a system won't draw beside the screen, has to be seen too.
  if (!onlyWhenDrawn) setTimeout(drawn, 3_000)
}

/** Needs the permission for it at this moment only. */
export async function watchPerson(name: string, seconds: number): Promise<void> {
  const page = globalThis as unknown as Record<string, (text: string) => void> & {
    IdleDetector: new () => IdleDetector
  }
  const detector = new page.IdleDetector()
  const tell = () => {
    const active = detector.userState === 'active'
    const screenLocked = detector.screenState === 'locked'
    page[name]!(JSON.stringify({ type: 'person', active, screenLocked } satisfies Notice))
  }
  detector.addEventListener('change', tell)
  await detector.start({ threshold: seconds * 1000 })
  tell()
}

export const writeToClipboard = (text: string) => navigator.clipboard.writeText(text)
