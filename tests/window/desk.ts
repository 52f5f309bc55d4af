import { type ChildProcess, fork } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import type { Page } from 'playwright-core'

import { DataHost } from '../../src/main/data-host.ts'
import { pathsUnder } from '../../src/main/data-root.ts'
import { createIdleWatch } from '../../src/main/idle-lock.ts'
import { entryPoint } from '../../src/main/ipc.ts'
import { mainHandlers } from '../../src/main/main-handlers.ts'
import type { DriveCandidate } from '../../src/shared/answers/backup.ts'
import { TIME_ZONE } from '../../src/shared/centre.ts'
import { AppFailure, ok, type Result } from '../../src/shared/errors.ts'
import type { Answer, ChannelName, Sent } from '../../src/shared/types/channels.ts'
import type { DesktopShell, PrintPage, Sheet } from '../../src/shell/shell.ts'
import type { Answering, Pages } from './pages.ts'
import { CLOCK_AHEAD_MS, tell } from './pages.ts'

const OWN_PAGE = 'app://local/index.html'

/**
 * The program behind the pages: the real host's handlers and the real data process with a centre of
 * its own. Only what lies around them is played: printers keep what they print, as PDF files.
 */
export class Desk implements Answering {
  readonly printed: { printer: string; pdf: Uint8Array }[] = []
  readonly saved: string[] = []
  readonly root = mkdtempSync(join(tmpdir(), 'desk-'))
  clipboard = ''
  /** What the data process wrote on its output. */
  log = ''
  printers = ['Ticket', 'Bureau']
  /** Folders that pass for the USB drives plugged in. */
  drives: DriveCandidate[] = []
  /** Set to lose, change or hold answers on their way to the page. */
  onTheWay: (channel: ChannelName, result: Result) => Result | Promise<Result> = (_, result) =>
    result

  readonly #pages: Pages
  readonly #open: Page[] = []
  readonly #held = new Map<ChannelName, Promise<void>>()
  readonly #host: DataHost
  #data: ChildProcess | undefined
  readonly #answer: ReturnType<typeof entryPoint>

  constructor(pages: Pages) {
    this.#pages = pages
    const program = {
      appVersion: '1.0.0',
      build: 'test',
      shipped: false,
      createFolders: true,
      collectInProcess: true,
    }
    this.#host = new DataHost(
      () => {
        const data = fork(join(import.meta.dirname, '../../src/data/process.ts'), [], {
          serialization: 'advanced',
          silent: true,
          execArgv: ['./clock.ts', '../data-process.ts'].map(
            (file) => `--import=${new URL(file, import.meta.url).href}`,
          ),
          env: { ...process.env, TZ: TIME_ZONE, CLOCK_AHEAD_MS: String(CLOCK_AHEAD_MS) },
        })
        this.#data = data
        data.stdout!.on('data', (text) => (this.log += text))
        data.stderr!.on('data', (text) => {
          this.log += text
          console.error(String(text))
        })
        return data
      },
      () => ({ type: 'init', paths: pathsUnder(this.root), ...program }),
    )
    this.#host.onEvent(({ type }) => {
      for (const page of this.#open) if (!page.isClosed()) void tell(page, type).catch(() => {})
    })
    this.#answer = entryPoint({
      host: this.#host,
      isOwnPage: (url) => url === OWN_PAGE,
      ...mainHandlers({
        shell: this.#shell(),
        pageUrl: (path) => path,
        development: {},
      }),
    })
  }

  async answer(channel: ChannelName, input: object, page: Page): Promise<Result> {
    const from = { pageId: this.#open.indexOf(page), topFrame: true, url: OWN_PAGE }
    const result = await this.#answer(channel, input, from)
    await this.#held.get(channel)
    const looksForDrives = channel === 'backup.listDriveCandidates' && result.ok
    return this.onTheWay(channel, looksForDrives ? ok(this.drives) : result)
  }

  shown(page: Page): void {
    this.#open.push(page)
  }

  /** Asks as the window does, to set a centre up or to compare a screen with what is stored. */
  async call<Name extends ChannelName>(name: Name, input: Sent<Name>): Promise<Answer<Name>> {
    const from = { pageId: -1, topFrame: true, url: OWN_PAGE }
    const result = await this.#answer(name, input, from)
    if (!result.ok) throw new AppFailure(result.error.code, result.error.params)
    return result.data as Answer<Name>
  }

  /** The same for what makes an entry. */
  write = <Name extends ChannelName>(name: Name, content: Omit<Sent<Name>, 'clientId'>) =>
    this.call(name, { ...content, clientId: crypto.randomUUID() } as Sent<Name>)

  /** Keeps a channel's answers from the page until the function given back is called. */
  hold(held: ChannelName): () => void {
    const { promise, resolve } = Promise.withResolvers<void>()
    this.#held.set(held, promise)
    return resolve
  }

  /** The program is left as it is until the same time some days later. */
  sleep(days = 1): void {
    this.#data!.send({ type: 'sleep', ms: days * 24 * 60 * 60 * 1000 })
  }

  /** The system's own notice that the screen was locked. */
  lock(): void {
    this.#host.signal('lock')
  }

  /** Nobody has touched the PC for as long as the lock waits. */
  leaveAlone(): void {
    createIdleWatch(this.#host, () => 'idle').tick()
  }

  async close(): Promise<void> {
    await this.#host.stop()
    rmSync(this.root, { recursive: true, force: true })
  }

  #shell(): DesktopShell {
    const shell: Partial<DesktopShell> = {
      installed: false,
      places: {
        resources: this.root,
        home: this.root,
        accountData: this.root,
        documents: async () => this.root,
      },
      versions: async () => ({ shell: '156.0', renderer: '156.0' }),
      printers: async () => this.printers.map((name) => ({ name })),
      putOnClipboard: async (text) => void (this.clipboard = text),
      askWhereToSave: async (_, path) => {
        this.saved.push(path)
        return path
      },
      openPrintPage: (address) => this.#printPage(address),
    }
    return shell as DesktopShell
  }

  #printPage(address: string): PrintPage {
    const failed = Promise.withResolvers<never>()
    failed.promise.catch(() => {})
    const page = this.#pages.show(`index.html#${address}`, this)
    page.catch(failed.reject)
    const pdf = async (sheet?: Sheet) =>
      (await page).pdf({
        preferCSSPageSize: true,
        printBackground: true,
        ...(sheet && { width: `${sheet.widthMm}mm`, height: `${sheet.heightMm}mm` }),
      })
    return {
      // The page is numbered when it is shown, which happens before it can ask for anything.
      pageId: this.#open.length,
      failed: failed.promise,
      print: async (printer, sheet) => {
        this.printed.push({ printer, pdf: await pdf('widthMm' in sheet ? sheet : undefined) })
      },
      toPdf: pdf,
      destroy: () => void page.then((open) => open.close()).catch(() => {}),
    }
  }
}
