/*
 * Runs one backup for the process that forked it: the first message brings the paths, and the
 * answer carries the time and the memory that the backup added. It then lets go of the channel, so
 * that it can end.
 */
import { readFileSync } from 'node:fs'

import { backupModule } from '../../src/data/backup/backup.ts'
import { runBackup } from '../../src/data/backup/run-backup.ts'
import { backupState } from '../../src/data/backup/state.ts'
import type { Paths } from '../../src/shared/messages.ts'
import { openService } from './centre.ts'

export interface Measured {
  tookMs: number
  memoryMb: number
}

process.once('message', (paths) => void measure(paths as Paths))

async function measure(paths: Paths): Promise<void> {
  const service = openService(paths, [backupModule])
  backupState(service).driveRoots = () => []

  // Taken with the service already open, so that only the growth during the backup counts.
  const beforeMb = process.memoryUsage.rss() / 1e6
  const start = performance.now()
  await runBackup(service, 'manual')
  const tookMs = performance.now() - start
  // Kilobytes of 1024 bytes become megabytes of a million: 100,000 gives 102.4.
  const peakMb = (peakKb() * 1024) / 1e6
  service.close()
  process.send!({ tookMs, memoryMb: peakMb - beforeMb } satisfies Measured)
  // An open channel would keep this process alive, and the parent waits for its exit.
  process.disconnect!()
}

/** On Linux `maxRSS` begins at the size of the process that started this one. */
function peakKb(): number {
  if (process.platform !== 'linux') return process.resourceUsage().maxRSS
  return Number(/VmHWM:\s*(\d+)/.exec(readFileSync('/proc/self/status', 'utf8'))![1])
}
