import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync, readlinkSync, rmSync } from 'node:fs'
import { join } from 'node:path'

import { type Browser, chromium, type Page } from 'playwright-core'

import type { Bridge } from '../../src/renderer/src/lib/bridge.ts'
import type { Result } from '../../src/shared/errors.ts'
import type { Answer, ChannelName, Sent } from '../../src/shared/types/channels.ts'
import { handOver, newAccount, ORDINARY, processesOf } from './account.ts'

const HOST = 'src/main/main.ts'
const NODE = 'node_modules/node/bin/node'
const START_LIMIT_MS = 20_000

/** The program itself, as an account of its own runs it, on a screen that nobody sees. */
export class Program {
  /** The very window that the host opened. */
  readonly page: Page
  readonly account: string
  readonly #host: ChildProcess
  readonly #browser: Browser

  constructor(host: ChildProcess, browser: Browser, page: Page, account: string) {
    this.#host = host
    this.#browser = browser
    this.page = page
    this.account = account
  }

  /** With a `screen`, the window is a real one there, and the account is never root. */
  static async start(account = newAccount(), screen?: string): Promise<Program> {
    const { host, browser } = await connected(join(account, 'Orbelane/window'), () =>
      startHost(account, screen),
    )
    const page = await soon(() => {
      const [context] = browser.contexts()
      const opened = context!.pages().find((one) => one.url().includes('/index.html'))
      if (!opened) throw new Error('the window is not open yet')
      return opened
    })
    await page.waitForFunction(() => 'centre' in globalThis)
    return new Program(host, browser, page, account)
  }

  /** Asks through the page's own bridge. */
  ask<Name extends ChannelName>(channel: Name, input: Sent<Name>): Promise<Result<Answer<Name>>> {
    return this.page.evaluate(
      ([name, sent]) => {
        const { centre } = globalThis as unknown as { centre: Bridge }
        return centre.invoke(name, sent)
      },
      [channel, input] as const,
    ) as Promise<Result<Answer<Name>>>
  }

  /** Starts the program once more for the same account; answers its exit code. */
  async startAgain(): Promise<number> {
    const [code] = await once(startHost(this.account), 'exit')
    return code as number
  }

  /** The host's exit code, once it has ended by itself. */
  async ended(): Promise<number | null> {
    if (this.#host.exitCode === null) await once(this.#host, 'exit')
    return this.#host.exitCode
  }

  /** Ends the host as a crash does, without a chance to clear up. */
  killHost(): void {
    this.#host.kill('SIGKILL')
  }

  processes() {
    return processesOf(this.account)
  }

  /** To the browser that draws what is printed. */
  signalPrinting(signal: NodeJS.Signals): void {
    const lock = readlinkSync(join(this.account, 'Orbelane/printing/SingletonLock'))
    process.kill(Number(lock.split('-').at(-1)), signal)
  }

  async end(): Promise<void> {
    if (this.#host.kill()) await once(this.#host, 'exit')
    await this.#browser.close()
  }

  async close(): Promise<void> {
    await this.end()
    rmSync(this.account, { recursive: true, force: true })
  }
}

/** Starts what opens a browser on that profile, and takes hold of the browser. */
export async function connected(profile: string, start: () => ChildProcess) {
  const file = join(profile, 'DevToolsActivePort')
  rmSync(file, { force: true })
  const host = start()
  const port = await soon(() => {
    const [found] = /^\d+(?=\n)/.exec(readFileSync(file, 'utf8')) ?? []
    if (!found) throw new Error('the browser has no port yet')
    return found
  })
  return { host, browser: await chromium.connectOverCDP(`http://127.0.0.1:${port}`) }
}

function startHost(account: string, screen?: string): ChildProcess {
  const from = screen
    ? handOver(account, [NODE, 'node_modules/zod', 'package.json', 'src', 'dist/window'])
    : join(import.meta.dirname, '../..')
  return spawn(join(from, NODE), [HOST, '--remote-debugging-port=0'], {
    ...(screen && ORDINARY),
    cwd: from,
    stdio: 'ignore',
    env: environment(account, screen),
  })
}

export const environment = (account: string, screen?: string) => ({
  ...process.env,
  HOME: account,
  XDG_CONFIG_HOME: account,
  ORBELANE_HOME: join(account, 'data'),
  ORBELANE_NO_SHOW_TIMER: '1',
  ...(screen ? { DISPLAY: screen } : { ORBELANE_HIDDEN_WINDOW: '1' }),
})

/** Tries again until it works, or until the limit has passed. */
export async function soon<Found>(find: () => Found | Promise<Found>): Promise<Found> {
  const giveUpAt = performance.now() + START_LIMIT_MS
  for (;;) {
    try {
      return await find()
    } catch (failure) {
      if (performance.now() > giveUpAt) throw failure
      await new Promise((later) => setTimeout(later, 50))
    }
  }
}
