/*
 * Runs the desktop program on an installed browser: one process carries the main window, and a
 * second, started when a print page asks for it, carries the hidden pages. Either kind of page
 * gets an id, is wrapped in `#takePage` and counts as open until its `closed` settles; when none
 * is left, `#quit` ends the program. `servePages` and `mayOpen` have to be called before a page is
 * taken, since each page gets a copy of the rules, while `onAsk` may come later. The clipboard and
 * the save dialog need the main window first.
 */
import { createHash } from 'node:crypto'
import { homedir } from 'node:os'
import { join } from 'node:path'

import { ask } from './ask.ts'
import { BrowserProcess } from './browser-process.ts'
import { AppWindow, UNSEEN } from './main-window.ts'
import { claimInstance } from './only-instance.ts'
import { addressInBrowser, Page, type PageRules } from './page.ts'
import { PersonWatch, watchSleep } from './person-watch.ts'
import { HiddenPage } from './print-page.ts'
import { orphanGone, prepareProfile } from './profile.ts'
import type { DesktopShell, FileKind, Places, ShellOptions, WindowLook } from './shell.ts'
import { findBrowser, system } from './system.ts'

const END_SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const
const NOT_FOUND = { status: 404, headers: {}, body: null }

/** The shell over an installed browser of the Chromium family. */
export function openShell(options: ShellOptions): DesktopShell {
  return new ChromiumShell(options)
}

class ChromiumShell implements DesktopShell {
  /** A build turns the sources into plain scripts. */
  readonly installed = !import.meta.filename.endsWith('.ts')
  readonly places: Places
  readonly #options: ShellOptions
  readonly #rules: Omit<PageRules, 'devTools'>
  /** Pages may ask before the program can answer. */
  readonly #reply = Promise.withResolvers<PageRules['reply']>()
  readonly #folder: string
  readonly #pages = new Map<number, Page>()
  readonly #person = new PersonWatch()
  /**
   * Settled by `openMainWindow` alone, so whatever awaits it stays pending until a window is
   * opened.
   */
  readonly #mainBrowser = Promise.withResolvers<BrowserProcess>()
  #window: AppWindow | undefined
  #printBrowser: Promise<BrowserProcess> | undefined
  readonly #browsers = new Set<BrowserProcess>()
  /**
   * Counts pages from the moment they are opened, while `#pages` holds only those whose browser
   * has already attached them.
   */
  #openPages = 0
  #lastPageId = 0
  #hold = () => Promise.resolve()
  #quitting = false

  constructor(options: ShellOptions) {
    const home = homedir()
    this.places = {
      resources: join(import.meta.dirname, '../..'),
      home,
      accountData: system.accountData(process.env, home),
      documents: () => system.documents(home),
    }
    this.#options = options
    this.#folder = join(this.places.accountData, options.name)
    this.#rules = {
      bridge: options.bridge,
      // Until the program sets its own rules, no address counts as its own and each request is
      // answered with 404.
      isOwnPage: () => false,
      answer: () => Promise.resolve(NOT_FOUND),
      // A request made before `onAsk` waits here and is passed on once there is a reply function,
      // so early ones aren't lost.
      reply: async (...request) => (await this.#reply.promise)(...request),
    }
    // A failed start rejects this promise even if nobody awaits it; without a handler, Node would
    // end the process for the unhandled rejection.
    this.#mainBrowser.promise.catch(() => {})
    // A listener switches off Node's own exit on these signals, so `#quit` has to end the process
    // itself.
    for (const signal of END_SIGNALS) process.on(signal, () => void this.#quit())
  }

  /**
   * Returns the names that were given, as `--name` or `--name=value`, and drops them from
   * `process.argv`. The value is lost, and a second call no longer finds them. `openMainWindow`
   * later reads `remote-debugging-port` from the same list, so a name taken here doesn't reach it.
   */
  takeSwitches(names: readonly string[]): string[] {
    const found = names.filter((name) => process.argv.some((arg) => isSwitch(arg, name)))
    process.argv = process.argv.filter((arg) => !found.some((name) => isSwitch(arg, name)))
    return found
  }

  claimOnlyInstance(onSecondStart: () => void): Promise<boolean> {
    // The hash ties the claim to the data folder, so another account or configuration folder has
    // an instance of its own, and the key has the same length for a path of any length.
    const key = createHash('sha256').update(this.#folder).digest('hex')
    return claimInstance(`${this.#options.name}-${key}`, () => {
      // A program on its way out opens nothing more for a second start, and answers false.
      if (!this.#quitting) onSecondStart()
      return !this.#quitting
    })
  }

  async versions(): Promise<{ shell: string; renderer: string }> {
    try {
      const browser = await this.#mainBrowser.promise
      const { product, userAgent } = await browser.call('Browser.getVersion')
      const [, shell = ''] = product.split('/')
      // The user agent helps where the product has another name: `Name/1.2` with `Chrome/1.0` in
      // the user agent gives shell `1.2` and renderer `1.0`.
      return { shell, renderer: /Chrome\/([\d.]+)/.exec(`${product} ${userAgent}`)?.[1] ?? '' }
    } catch {
      return { shell: '', renderer: '' }
    }
  }

  onQuitAsked(hold: () => Promise<void>): void {
    this.#hold = hold
  }

  servePages(answer: PageRules['answer']): void {
    this.#rules.answer = answer
  }

  mayOpen(isOwnPage: PageRules['isOwnPage']): void {
    this.#rules.isOwnPage = isOwnPage
  }

  onAsk(reply: PageRules['reply']): void {
    // Only the first call counts, as a promise resolves once.
    this.#reply.resolve(reply)
  }

  tellAllPages(event: unknown): void {
    for (const page of this.#pages.values()) page.tell(event)
  }

  openMainWindow(url: string, look: WindowLook): AppWindow {
    const pageId = this.#newPageId()
    // A hidden window states no language, and `AppWindow` then accepts whichever one the browser
    // speaks.
    this.#window = new AppWindow({
      url,
      look,
      person: this.#person,
      language: look.hidden ? undefined : this.#options.language,
      start: () => {
        const browser = this.#startBrowser('window', look.hidden, [
          '--app=data:,',
          // The page takes over that blank one's process. No other site is ever there to keep apart.
          '--disable-site-isolation-trials',
          // None of the browser's commands but editing and zoom, and no address under a link.
          ...(look.devTools ? [] : ['--force-app-mode']),
          `--class=${this.#options.name}`,
          ...(look.hidden ? [`--window-size=${look.width},${look.height}`] : UNSEEN),
          ...onlyReaching(url),
          ...(this.installed
            ? []
            : process.argv.filter((arg) => isSwitch(arg, 'remote-debugging-port'))),
        ])
        // Resolved with the promise of the browser, so a failed start reaches those who wait here
        // too.
        this.#mainBrowser.resolve(browser)
        return browser
      },
      takePage: (browser, session) => this.#takePage(pageId, browser, session, look.devTools),
    })
    this.#follow(pageId, this.#window.closed)
    return this.#window
  }

  openPrintPage(url: string, size: { width: number; height: number }): HiddenPage {
    const pageId = this.#newPageId()
    const page = new HiddenPage(pageId, {
      url,
      size,
      // The promise is stored, not the browser, so pages opened during the start share one
      // process. They also share its host rules, which come from the first page's address.
      browser: () => (this.#printBrowser ??= this.#startPrinting(url)),
      takePage: (browser, session) => this.#takePage(pageId, browser, session, false),
    })
    this.#follow(pageId, page.closed)
    return page
  }

  printers() {
    return ask(system.printers)
  }

  async putOnClipboard(text: string): Promise<void> {
    if (!this.#window) throw new Error('no window is open')
    await this.#window.putOnClipboard(text)
  }

  askWhereToSave(_page: number, proposedPath: string, kind: FileKind): Promise<string | null> {
    if (!this.#window) throw new Error('no window is open')
    // The window takes no input until the dialog is answered. The class is the one given to the
    // browser as `--class`, by which the dialog finds its window on Linux.
    return this.#window.whileBlocked(async () => {
      const { pid } = await this.#mainBrowser.promise
      return ask(system.saveAs(proposedPath, kind, { windowClass: this.#options.name, pid }))
    })
  }

  onScreenLocked(tell: () => void): void {
    this.#person.onScreenLocked(tell)
  }

  onSleep(tell: () => void): void {
    watchSleep(tell)
  }

  idleFor(seconds: number) {
    return this.#person.idleFor(seconds)
  }

  #newPageId(): number {
    return (this.#lastPageId += 1)
  }

  #takePage(id: number, browser: BrowserProcess, session: string, devTools: boolean): Page {
    const page = new Page(browser, session, id, { ...this.#rules, devTools })
    this.#pages.set(id, page)
    return page
  }

  /** The program ends with its last page, those that nobody sees included. */
  #follow(pageId: number, closed: Promise<void>): void {
    // Counted before the browser has started, so a slow start can't look like the last page
    // closing. `closed` must resolve even when opening failed, or the count never returns to zero.
    this.#openPages += 1
    void closed.then(() => {
      this.#openPages -= 1
      this.#pages.delete(pageId)
      if (this.#openPages === 0) void this.#quit()
    })
  }

  async #startBrowser(name: string, hidden: boolean, args: string[]): Promise<BrowserProcess> {
    const { browser: chosen, language } = this.#options
    // The browser chosen in the options counts only when running from the sources.
    const program = findBrowser(this.installed ? undefined : chosen, process.env)
    if (!program) throw new Error('no browser was found')
    // A folder for each name lets the window's browser and the printing one run side by side, as a
    // profile serves one browser process at a time.
    const profile = join(this.#folder, name)
    // Usually it is free, and the browser starts before anything else does.
    if (!system.freeProfile(profile, false)) await orphanGone(profile)
    prepareProfile(profile)
    const browser = new BrowserProcess({ program, profile, hidden, language, args })
    this.#browsers.add(browser)
    void browser.closed.then(() => this.#browsers.delete(browser))
    return browser
  }

  /** Kept for the next page; one that has ended makes room for a new one. */
  async #startPrinting(url: string): Promise<BrowserProcess> {
    const forget = () => (this.#printBrowser = undefined)
    try {
      const browser = await this.#startBrowser('printing', true, [
        '--no-startup-window',
        ...onlyReaching(url),
      ])
      void browser.closed.then(forget)
      await browser.call('Browser.grantPermissions', { permissions: [] })
      return browser
    } catch (failure) {
      // The `await` above has let `openPrintPage` store this promise first, so the failed one is
      // cleared and the next page tries again.
      forget()
      throw failure
    }
  }

  async #quit(): Promise<void> {
    if (this.#quitting) return
    // Set before anything is closed, because the pages that close with their browsers call `#quit`
    // again.
    this.#quitting = true
    // The program's hold runs beside the closing of the browsers, not before it. A failure in
    // either doesn't prevent the exit, but the exit waits until all have settled.
    await Promise.allSettled([
      this.#hold(),
      ...[...this.#browsers].map((browser) => browser.close()),
    ])
    // Without an argument the exit code stays as set, such as the 1 of a window that couldn't be
    // opened.
    process.exit()
  }
}

/** Private pages need no network; those of a development server need that server alone. */
function onlyReaching(url: string): string[] {
  const { hostname } = new URL(addressInBrowser(url))
  // The host `localhost` gives `MAP * ~NOTFOUND, EXCLUDE localhost`; one that ends in `.invalid`
  // gets no exception, so no name resolves.
  const server = hostname.endsWith('.invalid') ? '' : `, EXCLUDE ${hostname}`
  return [`--host-resolver-rules=MAP * ~NOTFOUND${server}`]
}

/**
 * The equals sign is part of the test, so `--port` isn't found in `--portable`.
 */
const isSwitch = (arg: string, name: string) => arg === `--${name}` || arg.startsWith(`--${name}=`)
