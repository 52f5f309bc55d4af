/*
 * Draws a page in a browser without a window and makes a PDF of it, for a printer or for the
 * caller. The constructor starts the loading and returns at once; printing and PDF calls wait for
 * that same load, so they may come before it ends. Crashes, a lost browser and a failed load meet
 * in one promise, `failed`, while `closed` settles through `destroy` alone.
 */
import { ask } from './ask.ts'
import type { BrowserProcess } from './browser-process.ts'
import type { Page } from './page.ts'
import type { PrinterDefault, PrintPage, Sheet } from './shell.ts'
import { system } from './system.ts'

const MM_PER_INCH = 25.4

interface PrintPageOptions {
  url: string
  size: { width: number; height: number }
  /** The browser that draws without a window, started by the first page that needs it. */
  browser: () => Promise<BrowserProcess>
  takePage: (browser: BrowserProcess, session: string) => Page
}

/** A page that nobody sees, drawn to be put on paper. */
export class HiddenPage implements PrintPage {
  readonly pageId: number
  readonly failed: Promise<never>
  readonly closed: Promise<void>
  readonly #page: Promise<Page>
  readonly #fail: (reason: Error) => void
  readonly #close: () => void

  constructor(pageId: number, options: PrintPageOptions) {
    this.pageId = pageId
    const failure = Promise.withResolvers<never>()
    // Without this handler a failure that nobody awaits would be an unhandled rejection, which
    // ends a Node.js process by default.
    failure.promise.catch(() => {})
    this.failed = failure.promise
    this.#fail = failure.reject
    const end = Promise.withResolvers<void>()
    this.closed = end.promise
    this.#close = end.resolve
    this.#page = this.#open(options)
    // Only the first rejection counts, so a crash that was reported earlier keeps its own reason.
    this.#page.catch(() => this.#fail(new Error('the page did not load')))
  }

  async print(printer: string, sheet: Sheet | PrinterDefault): Promise<void> {
    const named = 'size' in sheet ? null : sheet
    // For the printer's default, the system tells the size, and `sheet` is spread last so that its
    // `landscape` wins.
    const drawn = named ?? { ...(await ask(system.defaultSheet(printer))), ...sheet }
    await system.print(await this.toPdf(drawn), printer, named)
  }

  async toPdf({ widthMm, heightMm, landscape }: Sheet): Promise<Uint8Array> {
    // The browser takes inches: a width of 210 mm goes out as 210 / 25.4, about 8.27.
    const { data } = await (
      await this.#page
    ).call('Page.printToPDF', {
      paperWidth: widthMm / MM_PER_INCH,
      paperHeight: heightMm / MM_PER_INCH,
      landscape,
      marginTop: 0,
      marginRight: 0,
      marginBottom: 0,
      marginLeft: 0,
      preferCSSPageSize: true,
      printBackground: true,
    })
    return Buffer.from(data, 'base64')
  }

  destroy(): void {
    this.#close()
  }

  async #open({ url, size, browser: start, takePage }: PrintPageOptions): Promise<Page> {
    const browser = await start()
    const { targetId } = await browser.call('Target.createTarget', {
      url: 'about:blank',
      newWindow: true,
      ...size,
    })
    const { sessionId } = await browser.call('Target.attachToTarget', { targetId, flatten: true })
    // Set up before the loading, so that `destroy` also closes a page that is still loading or
    // never loads. If `destroy` came even earlier, `closed` is already settled and the target
    // closes right away.
    void this.closed.then(() => browser.call('Target.closeTarget', { targetId }).catch(() => {}))
    const page = takePage(browser, sessionId)
    page.on('Inspector.targetCrashed', () => this.#fail(new Error('the page stopped')))
    page.on('Inspector.detached', () => this.#fail(new Error('the window closed')))
    void browser.closed.then(() => this.#fail(new Error('the window closed')))
    await page.call('Inspector.enable')
    // The listener has to be there before the navigation starts, or a quick load event would be
    // missed and the wait would not end.
    const loaded = new Promise((resolve) => page.on('Page.loadEventFired', resolve))
    await page.open(url)
    await loaded
    return page
  }
}
