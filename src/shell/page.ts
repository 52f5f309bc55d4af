import type { Protocol } from 'devtools-protocol/types/protocol.d.ts'

import type { BrowserProcess } from './browser-process.ts'
import { type FromPage, openLink, type ToPage } from './in-page/link.ts'
import { guard } from './in-page/shell-scripts.ts'
import type { PageFile, PageLink, PageRequest, Sender } from './shell.ts'

/** What holds for every page that the program opens. */
export interface PageRules {
  bridge: (link: PageLink) => void
  devTools: boolean
  isOwnPage: (url: string) => boolean
  answer: (request: PageRequest) => Promise<PageFile>
  reply: (channel: unknown, input: unknown, from: Sender) => Promise<unknown>
}

/** The world in which the shell's own scripts run beside the page's. */
const SHELL_WORLD = 'shell'
const LINK = 'shellLink'

/**
 * No new windows, no dialogs, no downloads, no other programs. The program's pages come from
 * their own origin, so they keep their storage.
 */
const SANDBOX = 'sandbox allow-scripts allow-same-origin allow-forms'

/** One page under the shell's control: what it loads, where it may go, what it says and hears. */
export class Page {
  readonly id: number
  readonly #browser: BrowserProcess
  readonly #session: string
  readonly #rules: PageRules
  readonly #frames = new Map<string, { url: string; top: boolean }>()
  /** The frame of each of the page's own script worlds. */
  readonly #contexts = new Map<number, string>()
  /** What has to be in force before the page loads anything. */
  readonly #orders: Promise<unknown>[] = []
  readonly #notices = new Map<string, (text: string, context: number) => void>()

  /** The page must not have loaded anything of the program's yet. */
  constructor(browser: BrowserProcess, session: string, id: number, rules: PageRules) {
    this.id = id
    this.#browser = browser
    this.#session = session
    this.#rules = rules
    this.#followFrames()
    this.on('Fetch.requestPaused', (paused) => void this.#load(paused))
    this.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name === LINK) void this.#receive(payload, executionContextId)
      else this.#notices.get(name)?.(payload, executionContextId)
    })
    this.#prepare('Page.enable')
    this.#prepare('Runtime.enable')
    // The browser would otherwise read the scripts once more for the first error that they make.
    this.#prepare('Runtime.setMaxCallStackSizeToCapture', { size: 0 })
    this.#prepare('Fetch.enable')
    this.#prepare('Runtime.addBinding', { name: LINK })
    this.runInEveryDocument(guard, [rules.devTools])
    this.#prepare('Page.addScriptToEvaluateOnNewDocument', {
      source: `(${String(openLink)})(${JSON.stringify(LINK)}, ${String(rules.bridge)})`,
    })
  }

  readonly call: BrowserProcess['call'] = (method, params) =>
    this.#browser.call(method, params, this.#session)

  readonly on: BrowserProcess['on'] = (event, listener) =>
    this.#browser.on(event, listener, this.#session)

  /** Fails when the address does not load. */
  async open(url: string): Promise<void> {
    const { errorText } = await this.call('Page.navigate', { url: addressInBrowser(url) })
    if (errorText) throw new Error(errorText)
  }

  tell(event: unknown): void {
    for (const [context, frame] of this.#contexts) {
      if (this.#frames.get(frame)?.top) this.#say({ event }, context)
    }
  }

  /** Hears what the shell's own scripts say under that name; the page's can't say it. */
  onNotice(name: string, listener: (text: string, context: number) => void): void {
    this.#notices.set(name, listener)
    this.#prepare('Runtime.addBinding', { name, executionContextName: SHELL_WORLD })
  }

  /** `script` travels as text, so it can use its arguments and what a page has, nothing else. */
  runInEveryDocument<Args extends unknown[]>(script: (...args: Args) => void, args: Args): void {
    const source = `(${String(script)})(${args.map((arg) => JSON.stringify(arg)).join(', ')})`
    this.#prepare('Page.addScriptToEvaluateOnNewDocument', { source, worldName: SHELL_WORLD })
  }

  /** The same for one document, by the context of a notice from it; waits until it is done. */
  async run<Args extends unknown[]>(
    executionContextId: number,
    script: (...args: Args) => Promise<void>,
    args: Args,
  ): Promise<void> {
    const { exceptionDetails } = await this.call('Runtime.callFunctionOn', {
      functionDeclaration: String(script),
      arguments: args.map((value) => ({ value })),
      executionContextId,
      awaitPromise: true,
      userGesture: true,
    })
    if (exceptionDetails) {
      throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
    }
  }

  #prepare: (...order: Parameters<BrowserProcess['call']>) => void = (...order) => {
    this.#orders.push(this.call(...order).catch(() => {}))
  }

  #followFrames(): void {
    this.on('Page.frameNavigated', ({ frame }) => {
      const url = fromBrowser(frame.url + (frame.urlFragment ?? ''))
      this.#frames.set(frame.id, { url, top: frame.parentId === undefined })
    })
    this.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      const frame = this.#frames.get(frameId)
      if (frame) frame.url = fromBrowser(url)
    })
    this.on('Page.frameDetached', ({ frameId }) => void this.#frames.delete(frameId))
    this.on('Runtime.executionContextCreated', ({ context }) => {
      const { isDefault, frameId } = context.auxData as { isDefault: boolean; frameId: string }
      if (isDefault) this.#contexts.set(context.id, frameId)
    })
    this.on('Runtime.executionContextDestroyed', ({ executionContextId }) => {
      this.#contexts.delete(executionContextId)
    })
    this.on('Runtime.executionContextsCleared', () => this.#contexts.clear())
  }

  async #load({ requestId, request, resourceType }: Protocol.Fetch.RequestPausedEvent) {
    const url = fromBrowser(request.url)
    const document = resourceType === 'Document'
    const own = this.#rules.isOwnPage(url)
    if (!own && (document || !isPrivate(url))) {
      // A document that is aborted leaves the page where it is.
      const errorReason = document ? 'Aborted' : 'BlockedByClient'
      return this.call('Fetch.failRequest', { requestId, errorReason }).catch(() => {})
    }
    if (!isPrivate(url)) return this.call('Fetch.continueRequest', { requestId }).catch(() => {})

    const { status, headers, body } = await this.#rules.answer({ method: request.method, url })
    if (document) await Promise.all(this.#orders)
    const responseHeaders = Object.entries(headers).map(([name, value]) => ({ name, value }))
    if (document) responseHeaders.push({ name: 'content-security-policy', value: SANDBOX })
    return this.call('Fetch.fulfillRequest', {
      requestId,
      responseCode: status,
      responseHeaders,
      body: Buffer.from(body ?? []).toString('base64'),
    }).catch(() => {})
  }

  async #receive(text: string, context: number): Promise<void> {
    const { id, channel, input } = JSON.parse(text) as FromPage
    const frame = this.#frames.get(this.#contexts.get(context) ?? '')
    const from = { pageId: this.id, topFrame: frame?.top ?? false, url: frame?.url ?? null }
    this.#say({ id, answer: await this.#rules.reply(channel, input, from) }, context)
  }

  /** A page that has gone meanwhile hears nothing. */
  #say(message: ToPage, executionContextId: number): void {
    this.call('Runtime.callFunctionOn', {
      functionDeclaration: `(text) => ${LINK}(text)`,
      arguments: [{ value: JSON.stringify(message) }],
      executionContextId,
      silent: true,
    }).catch(() => {})
  }
}

/**
 * The browser opens no private scheme, but it opens an address that can never exist on a network,
 * and leaves the answer to the shell.
 */
export const addressInBrowser = (url: string) =>
  url.replace(/^app:\/\/([^/?#]+)/, 'https://$1.invalid')
const fromBrowser = (url: string) => url.replace(/^https:\/\/([^/?#]+)\.invalid\b/, 'app://$1')
const isPrivate = (url: string) => url.startsWith('app://')
