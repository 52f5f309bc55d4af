/** One line on the error output: a code or a system's message, never a name, an amount or a secret. */
export const log = (what: string, failure: unknown) =>
  console.error(`[data] ${what}: ${messageOf(failure)}`)

export const messageOf = (failure: unknown) =>
  failure instanceof Error && failure.message ? failure.message : 'unknown error'
