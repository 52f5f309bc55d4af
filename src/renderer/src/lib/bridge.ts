import type { Result } from '../../../shared/errors.ts'
import type { AppEvent } from '../../../shared/messages.ts'

/** The page's one way out: what the bridge script puts into it. */
export interface Bridge {
  invoke(channel: string, input: unknown): Promise<Result>
  /** Answers the function that stops the listener. */
  onEvent(listener: (event: AppEvent) => void): () => void
}

declare global {
  var centre: Bridge
}

export const ask = (channel: string, input: unknown) => globalThis.centre.invoke(channel, input)

export const onAppEvent = (listener: (event: AppEvent) => void) =>
  globalThis.centre.onEvent(listener)
