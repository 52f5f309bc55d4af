/** What a page and the shell say to each other. */
export type FromPage = { id: number; channel: unknown; input: unknown }
export type ToPage = { id: number; answer: unknown } | { event: unknown }

/**
 * Runs in every page before the page's own scripts, sent there as text, so everything it uses
 * stands inside it. `name` is where the browser put the raw way out; from here on the shell finds
 * the way in there, and only the bridge holds the way out.
 */
export function openLink(name: string, bridge: (link: object) => void): void {
  const page = globalThis as unknown as Record<string, (text: string) => void>
  const send = page[name]!
  const waiting = new Map<number, (answer: unknown) => void>()
  const listeners = new Set<(event: unknown) => void>()
  let lastId = 0

  const receive = (text: string) => {
    const message = JSON.parse(text) as ToPage
    if ('event' in message) {
      for (const listener of listeners) listener(message.event)
      return
    }
    waiting.get(message.id)?.(message.answer)
    waiting.delete(message.id)
  }
  Object.defineProperty(page, name, { value: receive, configurable: false, writable: false })

  bridge({
    ask: (channel: unknown, input: unknown) =>
      new Promise((resolve) => {
        const id = (lastId += 1)
        send(JSON.stringify({ id, channel, input } satisfies FromPage))
        waiting.set(id, resolve)
      }),
    listen: (listener: (event: unknown) => void) => {
      // A listener of its own for each call, so that stopping one never stops its twin.
      const own = (event: unknown) => listener(event)
      listeners.add(own)
      return () => void listeners.delete(own)
    },
  })
}
