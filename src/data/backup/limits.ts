import { statfsSync } from 'node:fs'

import type { ServiceOptions } from '../service.ts'

/** What the protected folder takes in, so that backups never fill the disk of the centre's PC. */
export interface CollectLimits {
  largestDbBytes: number
  /** What has to stay free after a copy. */
  keepFreeBytes: number
  /** Undefined when the system doesn't say. */
  freeBytesOf: (folder: string) => number | undefined
}

const GB = 1_073_741_824
const COLLECT_LIMITS: CollectLimits = {
  largestDbBytes: 2 * GB,
  keepFreeBytes: 10 * GB,
  freeBytesOf,
}

export const limitsFor = ({ shipped }: Pick<ServiceOptions, 'shipped'>): CollectLimits =>
  shipped ? COLLECT_LIMITS : { ...COLLECT_LIMITS, keepFreeBytes: 0 }

function freeBytesOf(folder: string): number | undefined {
  try {
    const { bavail, bsize } = statfsSync(folder)
    return bavail * bsize
  } catch {
    return undefined
  }
}
