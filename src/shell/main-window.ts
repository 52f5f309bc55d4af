import type { BrowserProcess } from './browser-process.ts'
import {
  type Area,
  type Notice,
  watch,
  watchPerson,
  writeToClipboard,
} from './in-page/shell-scripts.ts'
import { addressInBrowser, type Page } from './page.ts'
import { type PersonWatch, REST_SECONDS } from './person-watch.ts'
import type { MainWindow, WindowLook } from './shell.ts'
import { system } from './system.ts'

const NOTICE = 'shellNotice'
/** A window is still being drawn larger or smaller until it has kept its size for this long. */
const RESIZED_MS = 200
/** Enough for a slow PC that was just switched on. A browser under a policy may never answer. */
const OPEN_LIMIT_MS = 60_000

/**
 * The browser shows its window long before there is a page in it. So it opens it beside every
 * screen, and as a speck, since window managers of Linux bring it back at once.
 */
export const UNSEEN = [
  '--window-position=-20000,0',
  '--window-size=1,1',
  // It is drawn there all the same.
  '--disable-backgrounding-occluded-windows',
]

interface WindowOptions {
  url: string
  look: WindowLook
  person: PersonWatch
  /** What the browser has to speak for the window to open. */
  language?: string | undefined
  /** A browser whose first page is blank and becomes this window's. */
  start: () => Promise<BrowserProcess>
  takePage: (browser: BrowserProcess, session: string) => Page
}

/** The window on the screen. */
export class AppWindow implements MainWindow {
  readonly closed: Promise<void>
  readonly #options: WindowOptions
  readonly #page = Promise.withResolvers<Page>()
  readonly #unfit = Promise.withResolvers<never>()
  /** Where the shell's own scripts run in the page. */
  #shellContext = 0
  #resizing: NodeJS.Timeout | undefined
  #inView: boolean

  constructor(options: WindowOptions) {
    this.#options = options
    this.#inView = options.look.hidden
    this.#page.promise.catch(() => {})
    this.#unfit.promise.catch(() => {})
    this.closed = this.#live().catch((failure: Error) => {
      console.error(`[shell] the window could not be opened: ${failure.message}`)
      process.exitCode = 1
    })
  }

  bringToFront(): void {
    const show = async () => {
      const page = await this.#page.promise
      const { windowId, bounds } = await page.call('Browser.getWindowForTarget')
      if (bounds.windowState === 'minimized') {
        await page.call('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
      }
      await page.call('Page.bringToFront')
    }
    show().catch(() => {})
  }

  async putOnClipboard(text: string): Promise<void> {
    const page = await this.#page.promise
    // Writing needs the page in focus, which another window may have.
    await page.call('Emulation.setFocusEmulationEnabled', { enabled: true })
    try {
      await this.#withPermission('clipboard-write', [text], writeToClipboard)
    } finally {
      await page.call('Emulation.setFocusEmulationEnabled', { enabled: false })
    }
  }

  /** Runs `step` while the page takes no clicks and no keys. */
  async whileBlocked<Answer>(step: () => Promise<Answer>): Promise<Answer> {
    const page = await this.#page.promise
    await page.call('Input.setIgnoreInputEvents', { ignore: true })
    try {
      return await step()
    } finally {
      await page.call('Input.setIgnoreInputEvents', { ignore: false }).catch(() => {})
    }
  }

  /** From the start of its browser until the person, or the program, has closed it. */
  async #live(): Promise<void> {
    const { look, start, takePage } = this.#options
    const browser = await start()
    const gone = new Promise<void>((resolve) => {
      let own: string | undefined
      browser.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
        browser.call('Runtime.runIfWaitingForDebugger', undefined, sessionId).catch(() => {})
        const { type, targetId } = targetInfo
        if (type === 'page' && !own) {
          own = sessionId
          this.#page.resolve(takePage(browser, sessionId))
        } else if (type === 'page' || (type === 'other' && !look.devTools)) {
          browser.call('Target.closeTarget', { targetId }).catch(() => {})
        }
      })
      browser.on('Target.detachedFromTarget', ({ sessionId }) => {
        if (sessionId === own) resolve()
      })
    })
    void browser.closed.then(() => this.#page.reject(new Error('the browser has ended')))
    const limit = setTimeout(() => void browser.close(), OPEN_LIMIT_MS)
    await Promise.all([
      browser.call('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
      }),
      // None is granted, so every permission is refused to every page without a question.
      browser.call('Browser.grantPermissions', { permissions: [] }),
      this.#page.promise.then((page) => this.#open(page)),
    ]).finally(() => clearTimeout(limit))
    await Promise.race([gone, browser.closed, this.#unfit.promise])
  }

  async #open(page: Page): Promise<void> {
    const { url, look, person } = this.#options
    this.#watch(page)
    page.on('Inspector.targetCrashed', () => {
      person.loseSight()
      // The browser leaves the keyboard with its own notice of the crash.
      page.on('Page.loadEventFired', () => this.bringToFront())
      page.open(url).catch(() => {})
    })
    if (!this.#inView) {
      // The page is drawn at its size, however small the window still is.
      const { width, height } = look
      const size = { width, height, deviceScaleFactor: 0, mobile: false }
      page.call('Emulation.setDeviceMetricsOverride', size).catch(() => {})
    }
    await page.open(url)
  }

  #watch(page: Page): void {
    page.onNotice(NOTICE, (text, context) => {
      const notice = JSON.parse(text) as Notice
      if (notice.type === 'person') {
        this.#options.person.hear(notice.active, notice.screenLocked)
      } else if (notice.type === 'touched') {
        this.#options.person.touch()
      } else if (notice.type === 'closing') {
        page.call('Page.close').catch(() => {})
      } else if (notice.type === 'resized') {
        clearTimeout(this.#resizing)
        this.#resizing = setTimeout(() => void this.#keepSize(page).catch(() => {}), RESIZED_MS)
      } else if (notice.type === 'drawn') {
        this.#bringIntoView(page, notice.screen).catch(() => {})
      } else if (notice.type === 'opened') {
        this.#judgeLanguage(notice.language)
        this.#shellContext = context
        this.#withPermission('idle-detection', [NOTICE, REST_SECONDS], watchPerson).catch(() => {})
      }
    })
    page.runInEveryDocument(watch, [NOTICE, this.#options.look.onlyWhenDrawn ?? false])
  }

  /** A browser that lacks a language falls back on its own, which writes the month first. */
  #judgeLanguage(spoken: string): void {
    const { language = spoken } = this.#options
    if (spoken === language || !system.languagePackage) return
    const remedy = `install its language package (on Debian, ${system.languagePackage})`
    this.#unfit.reject(new Error(`the browser lacks the language "${language}": ${remedy}`))
  }

  /** At its size in the middle of the screen, or as large as that. */
  async #bringIntoView(page: Page, screen: Area): Promise<void> {
    if (this.#inView) return
    const { look } = this.#options
    const width = Math.min(look.width, screen.width)
    const height = Math.min(look.height, screen.height)
    const left = screen.left + Math.round((screen.width - width) / 2)
    const top = screen.top + Math.round((screen.height - height) / 2)
    const { windowId } = await page.call('Browser.getWindowForTarget')
    // In this order: a page that is let go later keeps the size of the speck.
    await page.call('Emulation.clearDeviceMetricsOverride')
    await page.call('Browser.setWindowBounds', {
      windowId,
      bounds: { left, top, width, height },
    })
    this.#inView = true
  }

  /** The system lets a window of the browser become smaller than the program's pages can bear. */
  async #keepSize(page: Page): Promise<void> {
    const { minWidth, minHeight } = this.#options.look
    const { windowId, bounds } = await page.call('Browser.getWindowForTarget')
    const { width = minWidth, height = minHeight, windowState } = bounds
    if (!this.#inView || windowState !== 'normal' || (width >= minWidth && height >= minHeight))
      return
    await page.call('Browser.setWindowBounds', {
      windowId,
      bounds: { width: Math.max(width, minWidth), height: Math.max(height, minHeight) },
    })
  }

  /** Runs the shell's own `script` in the page; the permission is taken back once it has begun. */
  async #withPermission<Args extends unknown[]>(
    name: string,
    args: Args,
    script: (...args: Args) => Promise<void>,
  ): Promise<void> {
    const page = await this.#page.promise
    const { origin } = new URL(addressInBrowser(this.#options.url))
    const allow = (setting: 'granted' | 'denied') =>
      page.call('Browser.setPermission', { permission: { name }, setting, origin })
    await allow('granted')
    try {
      await page.run(this.#shellContext, script, args)
    } finally {
      await allow('denied')
    }
  }
}
