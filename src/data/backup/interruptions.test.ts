/*
 * Plays through an interruption at each watched step of a backup or restore, within one process.
 * For a kill, leftByKills copies the centre's root before the steps, and startFrom later puts each
 * copy in the root's place and opens a centre on it. For a pulled drive, the folder that stands
 * for it is renamed away in the middle of a run. Whatever the moment, the centre has to open with
 * a whole chain and no half backup may be listed.
 */
import { cpSync, existsSync, lstatSync, readdirSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import type { Answer } from '../../shared/types/channels.ts'
import { newId, openCentre, temporaryPaths, type TestCentre } from '../testing.ts'
import { encryptedCopies } from './encrypted-copy.ts'
import { decryptBackup } from './encrypted-file.ts'
import { listPairs } from './pairs.ts'
import {
  atEachStep,
  expectWholePairs,
  openBusyCentre,
  openCentreWithCopies,
  PASSPHRASE,
  writeEntries,
} from './testing.ts'

test('killed at any step of a backup, the centre starts again with all it had', async () => {
  const centre = await openCentreWithCopies()
  // A first backup and a new entry, so that the interrupted run has earlier copies beside it that
  // it could harm.
  await centre.call('backup.runNow', {})
  writeEntries(centre)

  for (const state of await leftByKills(centre, () => centre.call('backup.runNow', {}))) {
    const after = startFrom(centre, state)
    const { root, dropDir, vaultDir } = after.service.paths
    // A backup adds no entry to the chain, so both entries are there wherever the kill fell.
    expect(after.service.chain).toMatchObject({ ok: true, headSeq: 2 })
    expectWholePairs(dropDir, vaultDir, join(root, 'drive', 'Orbelane-backups'))
    for (const { file } of encryptedCopies(after.service)) {
      expect(decryptBackup(file, PASSPHRASE, join(root, 'opened.db')).headSeq).toBeGreaterThan(0)
      rmSync(join(root, 'opened.db'))
    }

    const next = await after.call('backup.runNow', {})
    expect(next).toMatchObject({ copiedToUsb: ['Bleue'], encryptedCopyWritten: true })
    expect((await after.call('backup.status', {})).lastProtected).toEqual(next.manifest)
    // The next backup also clears up after the killed one: no partial file, nothing inside staging
    // and no database still waiting in the drop folder.
    expect(filesOf(root).filter((file) => /\.part$|staging.+|drop.+db$/.test(file))).toEqual([])
    after.service.close()
  }
})

test('killed at any step of a restore, the next start opens one whole database', async () => {
  const centre = openBusyCentre()
  await centre.call('backup.runNow', {})
  writeEntries(centre, 2)
  const [copy] = await centre.call('restore.list', {})
  const prepare = () => centre.call('restore.preview', { candidateId: copy!.id })
  const restore = async () => {
    // The first preview's token is never used, so the kills also fall where a second preview
    // follows an earlier one.
    await prepare()
    const { token } = await prepare()
    await centre.call('restore.switch', { token, clientId: newId() })
  }

  const opened = new Set<string>()
  for (const state of await leftByKills(centre, restore)) {
    const after = startFrom(centre, state)
    const { chain, database, paths } = after.service
    // The restored database has the one entry of the copy, and the restore's own.
    const expected = database.folder === 'db-000001' ? 3 : 2
    expect(chain).toMatchObject({ ok: true, headSeq: expected })
    expect(after.service.alarms()).toEqual([])
    after.service.close()
    opened.add(database.folder)

    // Without the pointer file the start has to find the same database by itself.
    rmSync(join(paths.dataDir, 'current.json'))
    const withoutPointer = openCentre({ paths })
    expect(withoutPointer.service.database.folder).toBe(database.folder)
    withoutPointer.service.close()
  }
  // The states come in the order of the steps, so the old folder turns up first and the restored
  // one after it. Both must occur, or the kills missed one side of the switch.
  expect([...opened]).toEqual(['db-000001', 'db-000002'])
})

test('a drive pulled out in the middle fails alone, and holds no half backup', async () => {
  const centre = await openCentreWithCopies()
  const { root, vaultDir } = centre.service.paths
  const [drive, pulled] = [join(root, 'drive'), join(root, 'pulled')]
  const backups = join(drive, 'Orbelane-backups')
  await centre.call('backup.runNow', {})
  const line = vi.spyOn(console, 'error').mockReturnValue()

  // Round n pulls the drive at the n-th step of copying to it. The loop ends with the first round
  // that has fewer steps than that, where the drive stays and the copy succeeds.
  for (let pulledAt = 1, stillThere = false; !stillThere; pulledAt += 1) {
    const before = new Set(filesOf(backups))
    // Partial files left by an earlier round don't count, only one that this run began.
    const isCopying = () =>
      existsSync(backups) &&
      filesOf(backups).some((file) => file.endsWith('.part') && !before.has(file))
    let stepsOnDrive = 0
    let run: Answer<'backup.runNow'> | undefined
    await atEachStep(
      async () => (run = await centre.call('backup.runNow', {})),
      () => {
        if (isCopying() && (stepsOnDrive += 1) === pulledAt) renameSync(drive, pulled)
      },
    )
    stillThere = existsSync(drive)
    expect(run).toMatchObject({
      copiedToUsb: stillThere ? ['Bleue'] : [],
      encryptedCopyWritten: true,
    })
    if (!stillThere) renameSync(pulled, drive)
    expectWholePairs(backups)
    // One backup from before the loop and one of each round: the protected folder gets its backup
    // even when the drive is gone.
    expect(listPairs(vaultDir)).toHaveLength(pulledAt + 1)
  }
  // The first backup and that of the last round. No round with a pulled drive added one.
  expect(listPairs(backups)).toHaveLength(2)
  expect(line).toHaveBeenCalled()
  line.mockRestore()
})

/** What the disk holds before each step: just that is left when the process is killed there. */
async function leftByKills(centre: TestCentre, work: () => Promise<unknown>): Promise<string[]> {
  const { root } = centre.service.paths
  const states: string[] = []
  let last = ''
  await atEachStep(work, () => {
    const now = contentOf(root)
    // A step that changed nothing visible since the last one would only repeat the same start.
    if (now === last) return
    last = now
    const state = temporaryPaths().root
    cpSync(root, state, { recursive: true, preserveTimestamps: true })
    states.push(state)
  })
  centre.service.close()
  return states
}

function startFrom({ service }: TestCentre, state: string): TestCentre {
  const { paths } = service
  // The state moves to the folder it was copied from, so that absolute paths kept in it still fit.
  // The centre that ran there has to be closed before.
  rmSync(paths.root, { recursive: true })
  renameSync(state, paths.root)
  return openCentre({ paths })
}

const filesOf = (root: string) => readdirSync(root, { recursive: true, encoding: 'utf8' }).sort()

/** Of a file under way it doesn't matter how far it has come. */
const contentOf = (root: string) =>
  filesOf(root)
    .map((file) => {
      if (/\.part$|staging/.test(file)) return file
      const { size, mtimeNs } = lstatSync(join(root, file), { bigint: true })
      return `${file} ${size} ${mtimeNs}`
    })
    .join()
