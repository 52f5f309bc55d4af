import { type ChildProcess, spawn } from 'node:child_process'
import type { Duplex } from 'node:stream'

import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.d.ts'

type Commands = ProtocolMapping.Commands
type Events = ProtocolMapping.Events

interface Message {
  id?: number
  method?: keyof Events
  params?: unknown
  sessionId?: string
  result?: unknown
  error?: { message: string }
}

export interface BrowserOptions {
  program: string
  /** A folder of its own, prepared. */
  profile: string
  /** Without any window on the screen. */
  hidden: boolean
  language: string
  args: readonly string[]
}

const CLOSE_LIMIT_MS = 3_000
const ENDED = 'the browser has ended'

/**
 * One running browser, spoken to through two pipes of its own: no port is opened, and the browser
 * ends by itself when the pipes do, however this process ended.
 */
export class BrowserProcess {
  /** Settles when the browser is gone, whatever the reason. */
  readonly closed: Promise<void>
  readonly #child: ChildProcess
  readonly #orders: Duplex
  readonly #waiting = new Map<number, PromiseWithResolvers<unknown>>()
  readonly #listeners = new Map<string, (params: never) => void>()
  #lastId = 0
  #ended = false

  constructor({ program, args, ...options }: BrowserOptions) {
    this.#child = spawn(program, [...switches(options), ...args], {
      // Linux takes the language from here, Windows from the switch.
      env: { ...process.env, LANGUAGE: options.language },
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
      // A Ctrl C in the terminal is for the program, which then ends its browsers itself.
      detached: process.platform !== 'win32',
    })
    this.#orders = this.#child.stdio[3] as Duplex
    this.#orders.on('error', () => {})
    readMessages(this.#child.stdio[4] as Duplex, (text) => this.#receive(JSON.parse(text)))
    this.closed = new Promise((resolve) => {
      const end = () => {
        this.#ended = true
        for (const { reject } of this.#waiting.values()) reject(new Error(ENDED))
        this.#waiting.clear()
        resolve()
      }
      this.#child.once('exit', end)
      this.#child.once('error', end)
    })
  }

  get pid(): number | undefined {
    return this.#child.pid
  }

  async close(): Promise<void> {
    const limit = setTimeout(() => this.#child.kill('SIGKILL'), CLOSE_LIMIT_MS)
    this.call('Browser.close').catch(() => {})
    await this.closed
    clearTimeout(limit)
  }

  call<Name extends keyof Commands>(
    method: Name,
    params?: Commands[Name]['paramsType'][0],
    sessionId?: string,
  ): Promise<Commands[Name]['returnType']> {
    if (this.#ended) return Promise.reject(new Error(ENDED))
    const id = (this.#lastId += 1)
    const answer = Promise.withResolvers<unknown>()
    this.#waiting.set(id, answer)
    this.#orders.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
    return answer.promise as Promise<Commands[Name]['returnType']>
  }

  /** One listener for each event of a page, or of the browser itself when no session is named. */
  on<Name extends keyof Events>(
    event: Name,
    listener: (params: Events[Name][0]) => void,
    sessionId = '',
  ): void {
    this.#listeners.set(`${sessionId} ${event}`, listener)
  }

  #receive({ id, method, params, sessionId = '', result, error }: Message): void {
    if (id === undefined) {
      this.#listeners.get(`${sessionId} ${method}`)?.(params as never)
      return
    }
    const answer = this.#waiting.get(id)
    this.#waiting.delete(id)
    if (error) answer?.reject(new Error(error.message))
    else answer?.resolve(result)
  }
}

function switches({
  profile,
  hidden,
  language,
}: Pick<BrowserOptions, 'profile' | 'hidden' | 'language'>): string[] {
  return [
    '--remote-debugging-pipe',
    `--user-data-dir=${profile}`,
    `--lang=${language}`,
    '--no-first-run',
    '--no-default-browser-check',
    '--disable-sync',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-breakpad',
    // Edge would sign the profile in, load what other programs registered, and stay running.
    '--disable-extensions',
    '--disable-background-mode',
    '--disable-features=Translate,MediaRouter,msImplicitSignin,msForceBrowserSignIn,msEdgeStartupBoost',
    // On Windows the browser would start itself anew, and the new one has no pipes.
    '--edge-skip-compat-layer-relaunch',
    '--do-not-de-elevate',
    '--hide-crash-restore-bubble',
    '--password-store=basic',
    '--no-proxy-server',
    ...(hidden ? ['--headless=new', '--disable-background-timer-throttling'] : []),
    // Without it a bar across the window warns of the switch that cuts the network off.
    '--test-type',
    // Chromium refuses its sandbox to this one account.
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ]
}

/** Messages follow one another, each ended by a zero byte. */
function readMessages(pipe: Duplex, receive: (text: string) => void): void {
  let parts: Buffer[] = []
  pipe.on('data', (bytes: Buffer) => {
    let start = 0
    for (let end = bytes.indexOf(0); end !== -1; end = bytes.indexOf(0, start)) {
      parts.push(bytes.subarray(start, end))
      receive(Buffer.concat(parts).toString())
      parts = []
      start = end + 1
    }
    parts.push(bytes.subarray(start))
  })
  pipe.on('error', () => {})
}
