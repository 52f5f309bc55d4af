/*
 * Fills a small mounted disk to ten levels and checks what a backup, a restore preview and a check
 * of an encrypted copy answer at each. The centre's own folders lie on that disk, while encrypted
 * copies go to another temporary folder. One backup is made before the rounds, and each round must
 * leave it as it was.
 */
import { rmSync, statfsSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import { needsToMount } from '../../../tests/root.ts'
import type { ChannelTo, Sent } from '../../shared/types/channels.ts'
import { temporaryPaths, type TestCentre } from '../testing.ts'
import { encryptedCopies } from './encrypted-copy.ts'
import { listPairs } from './pairs.ts'
import { backupState } from './state.ts'
import { expectWholePairs, mountDisk, openBusyCentre, PASSPHRASE } from './testing.ts'

test('a full disk fails the backup or restore under way, and harms no earlier backup', async (context) => {
  needsToMount(context)
  const paths = temporaryPaths()
  mountDisk(paths.root, 'size=8m')
  const centre = openBusyCentre({ paths })
  backupState(centre.service).scryptCost = 2
  const folder = temporaryPaths().root
  const choice = { enabled: true, folder, passphrase: PASSPHRASE }
  await centre.call('backup.configureEncryptedCopy', choice)
  const { manifest } = await centre.call('backup.runNow', {})
  const { file } = encryptedCopies(centre.service)[0]!
  const candidateId = (await centre.call('restore.list', {}))[0]!.id
  const line = vi.spyOn(console, 'error').mockReturnValue()

  const outcomes: string[][] = []
  // Free space goes from 0 to 1,800,000 bytes in steps of 200,000, so the first round has no room
  // and the last has enough.
  for (let free = 0; free < 2_000_000; free += 200_000) {
    const filler = fillDisk(paths.root, free)
    outcomes.push([
      // A good copy must not be called damaged: somebody would throw it away.
      await outcomeOf(centre, 'backup.checkEncryptedCopy', { file, passphrase: PASSPHRASE }),
      await outcomeOf(centre, 'restore.preview', { candidateId }),
      await outcomeOf(centre, 'backup.runNow', {}),
    ])
    // The filler has to go before the next round, which measures the free space anew.
    rmSync(filler)
    expectWholePairs(paths.dropDir, paths.vaultDir)
    expect(listPairs(paths.vaultDir)[0]!.manifest).toEqual(manifest)
  }
  line.mockRestore()
  expect(outcomes[0]).toEqual(['backup_failed', 'restore_failed', 'backup_failed'])
  expect(outcomes.at(-1)).toEqual(['ok', 'ok', 'ok'])
  // Three answers in all: 'ok', 'backup_failed' and 'restore_failed'. A fourth would mean that a
  // full disk was reported as something else.
  expect(new Set(outcomes.flat()).size).toBe(3)
})

async function outcomeOf<Name extends ChannelTo<'data'>>(
  { service }: TestCentre,
  name: Name,
  input: Sent<Name>,
): Promise<string> {
  const result = await service.handle(name, input)
  return result.ok ? 'ok' : result.error.code
}

/** Leaves so many bytes on the disk that holds the folder. */
function fillDisk(folder: string, free: number): string {
  const { bavail, bsize } = statfsSync(folder)
  const filler = join(folder, 'filler')
  writeFileSync(filler, Buffer.alloc(Math.max(0, bavail * bsize - free)))
  return filler
}
