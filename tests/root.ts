import type { TestContext } from 'vitest'

/**
 * The first line of a test that only root can run: `needsRoot(context, 'to add a printer')`.
 * Another account skips it and says why. In CI it fails instead, as nobody there would read that.
 */
export function needsRoot({ skip }: TestContext, purpose: string): void {
  if (process.getuid?.() === 0) return
  const reason = `needs root ${purpose}`
  if (process.env.CI) throw new Error(`This test ${reason}.`)
  skip(reason)
}
