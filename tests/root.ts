import { spawnSync } from 'node:child_process'

import type { TestContext } from 'vitest'

/**
 * The first line of a test that only root can run: `needsRoot(context, 'to add a printer')`.
 * Another account skips it and says why. In CI it fails instead, as nobody there would read that.
 */
export function needsRoot(context: TestContext, purpose: string): void {
  if (process.getuid?.() !== 0) skip(context, `needs root ${purpose}`)
}

/** In some containers not even root may mount a disk. */
export function needsToMount(context: TestContext): void {
  needsRoot(context, 'to mount a disk')
  const { status } = spawnSync('unshare', ['--mount', 'mount', '-t', 'tmpfs', 'tmpfs', '/mnt'])
  if (status !== 0) skip(context, 'needs a system that lets root mount a disk')
}

function skip(context: TestContext, reason: string): never {
  if (process.env.CI) throw new Error(`This test ${reason}.`)
  // The report itself gives no reason for a file that has passed.
  console.log(`Skipped: ${reason}`)
  return context.skip(reason)
}
