import { mkdtempSync, rmSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import type Axe from 'axe-core'
import { type Browser, chromium, type Locator, type Page } from 'playwright-core'
import { build, preview, type PreviewServer } from 'vite'

import type { Bridge } from '../../src/renderer/src/lib/bridge.ts'
import { fail, ok, type Result } from '../../src/shared/errors.ts'
import type { AppEvent } from '../../src/shared/messages.ts'
import type { Answer, ChannelName } from '../../src/shared/types/channels.ts'
import type { Language } from '../../src/shared/types/limits.ts'

const AXE = createRequire(import.meta.url).resolve('axe-core')

/** Whenever they are run, pages and desks begin on the same afternoon, far from any midnight. */
export const CLOCK_AHEAD_MS = Date.parse('2026-12-15T15:00Z') - Date.now()

const FEATURES_OFF = [
  // The lists under an address bar that nobody sees cost each window more than our page does.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // This list replaces Playwright's own, which needs these.
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'PaintHolding',
]

export interface ShowOptions {
  language?: Language
  width?: number
  height?: number
  /** Lets dialogs take their time to open and close. */
  motion?: boolean
}

export type Answers = { [Name in ChannelName]?: Partial<Answer<Name>> }

/** Where a run of tests finds the pages that were built for all of its files. */
export const BUILT_PAGES = 'ORBELANE_TEST_PAGES'

/** Builds the window and the page that shows its kit, in a folder that goes with this process. */
export async function buildTestPages(): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), 'pages-'))
  process.on('exit', () => rmSync(outDir, { recursive: true, force: true }))
  const input = ['index.html', 'kit.html'].map((page) => `src/renderer/${page}`)
  await build({ logLevel: 'error', build: { outDir, rollupOptions: { input } } })
  return outDir
}

/** Whoever answers a page: a host that the test plays, or the real one. */
export interface Answering {
  answer(channel: ChannelName, input: object, page: Page): Promise<Result>
  /** Hears of every page that it answers. */
  shown?(page: Page): void
}

/** The window's pages in a real browser. */
export class Pages {
  readonly #server: PreviewServer
  readonly #browser: Browser

  constructor(server: PreviewServer, browser: Browser) {
    this.#server = server
    this.#browser = browser
  }

  static async open(): Promise<Pages> {
    const outDir = process.env[BUILT_PAGES] ?? (await buildTestPages())
    const server = await preview({
      logLevel: 'error',
      build: { outDir },
      preview: { host: '127.0.0.1', port: 0 },
    })
    // In French, as the program starts its own: date fields follow the browser.
    const browser = await chromium.launch({
      executablePath: '/usr/bin/chromium',
      args: ['--lang=fr', `--disable-features=${FEATURES_OFF.join()}`],
      env: { ...process.env, LANGUAGE: 'fr' },
    })
    return new Pages(server, browser)
  }

  async show(
    address: string,
    host: Answering,
    { language = 'fr', width = 1366, height = 768, motion = false }: ShowOptions = {},
  ): Promise<Page> {
    const page = await this.#browser.newPage({
      viewport: { width, height },
      reducedMotion: motion ? 'no-preference' : 'reduce',
    })
    await page.exposeFunction('askHost', (channel: ChannelName, input: object) =>
      host.answer(channel, input, page),
    )
    host.shown?.(page)
    await page.addInitScript((aheadMs) => {
      const { now } = Date
      Date.now = () => now() + aheadMs
    }, CLOCK_AHEAD_MS)
    await page.addInitScript((shown) => {
      const { askHost } = globalThis as unknown as { askHost: Bridge['invoke'] }
      globalThis.centre = {
        invoke: askHost,
        onEvent: (listener) => {
          const hear = ({ detail }: CustomEventInit<AppEvent>) => listener(detail!)
          globalThis.addEventListener('host', hear)
          return () => globalThis.removeEventListener('host', hear)
        },
      }
      if (!localStorage.getItem('ui.language')) localStorage.setItem('ui.language', shown)
    }, language)
    const { port } = this.#server.httpServer!.address() as { port: number }
    await page.goto(`http://127.0.0.1:${port}/${address}`)
    // A printed sheet has no heading: its own frame tells when it is drawn.
    if (!address.includes('#/print/')) await page.getByRole('heading').first().waitFor()
    return page
  }

  async closeShown() {
    await Promise.all(this.#browser.contexts().map((context) => context.close()))
  }

  async close() {
    await this.#browser.close()
    await this.#server.close()
  }
}

/** Answers each channel with what the test says, and keeps what was asked of it. */
export class Host {
  readonly asked: { channel: ChannelName; input: { clientId?: string } }[] = []
  readonly answers: Answers
  /** The next results, before those of `answers`. */
  readonly next: Result[] = []
  /** Answers wait for it. */
  held: Promise<void> | undefined

  constructor(answers: Answers = {}) {
    this.answers = answers
  }

  async answer(channel: ChannelName, input: object): Promise<Result> {
    this.asked.push({ channel, input })
    await this.held
    if (channel in this.answers) return ok(this.answers[channel])
    return this.next.shift() ?? fail('internal')
  }

  of(channel: ChannelName) {
    return this.asked.filter((request) => request.channel === channel)
  }
}

export const tell = (page: Page, type: AppEvent['type']) =>
  page.evaluate((detail) => globalThis.dispatchEvent(new CustomEvent('host', { detail })), { type })

/** A `ConfirmButton` takes no press until its amount has been on screen for half a second. */
export async function readAmount(confirm: Locator): Promise<void> {
  await confirm.waitFor()
  const page = confirm.page()
  const seenAt = await page.evaluate(() => performance.now())
  await page.waitForFunction((at) => performance.now() - at > 500, seenAt)
}

/** What would bar somebody, by the rules of every level; contrast is held to 4.5 to 1. */
export async function barriers(page: Page): Promise<string[]> {
  const isThere = await page.evaluate(() => 'axe' in globalThis)
  if (!isThere) await page.addScriptTag({ path: AXE })
  return page.evaluate(async () => {
    const { axe } = globalThis as unknown as { axe: typeof Axe }
    const { violations } = await axe.run({
      // It would otherwise describe all that is well too, which takes as long again.
      resultTypes: ['violations'],
      runOnly: [
        'wcag2a',
        'wcag2aa',
        'wcag2aaa',
        'wcag21a',
        'wcag21aa',
        'wcag22aa',
        'best-practice',
      ],
      rules: {
        'color-contrast-enhanced': { enabled: false },
        // An open menu stands outside every landmark, as menus do.
        region: { enabled: !document.querySelector('[role="menu"]') },
      },
    })
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  })
}

/** How far the page is wider than its window. */
export const overflow = (page: Page) =>
  page.evaluate(() => document.documentElement.scrollWidth - document.documentElement.clientWidth)

/** The name of what has the focus. A page or a dialog isn't named by the words of all that it holds. */
export const focused = (page: Page) =>
  page.evaluate(() => {
    const element = document.activeElement as HTMLElement
    const words = element.matches('body, main, [role=dialog]') ? '' : element.innerText.trim()
    return element.getAttribute('aria-label') ?? (words || element.id)
  })
