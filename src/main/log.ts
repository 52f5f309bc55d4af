/** One line on the error output: a code or a system's message, never what a person typed. */
export const log = (what: string, failure: unknown, area = 'main') =>
  console.error(
    `[${area}] ${what}: ${failure instanceof Error && failure.message ? failure.message : 'unknown error'}`,
  )
