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

  const beforeMb = process.memoryUsage.rss() / 1e6
  const start = performance.now()
  await runBackup(service, 'manual')
  const tookMs = performance.now() - start
  const peakMb = (process.resourceUsage().maxRSS * 1024) / 1e6
  service.close()
  process.send!({ tookMs, memoryMb: peakMb - beforeMb } satisfies Measured)
  process.disconnect!()
}
