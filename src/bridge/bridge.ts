import type { PageLink } from '../shell/shell.ts'

/**
 * Gives the page its two functions and nothing else of the host. It reaches the page as text, so
 * everything it uses stands inside it.
 */
export function bridge(link: PageLink): void {
  const centre = Object.freeze({
    invoke: (channel: string, input: unknown) => link.ask(channel, input),
    onEvent: (listener: (event: unknown) => void) => link.listen(listener),
  })
  Object.defineProperty(globalThis, 'centre', { value: centre, enumerable: true })
}
