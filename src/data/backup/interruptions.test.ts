import { fork } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, existsSync, lstatSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import type { RestoreCandidate, RestorePreview } from '../../shared/answers/backup.ts'
import type { DataMessage, InitMessage } from '../../shared/messages.ts'
import type { Answer } from '../../shared/types/channels.ts'
import { newId, openCentre, temporaryPaths, type TestCentre } from '../testing.ts'
import { encryptedCopies } from './encrypted-copy.ts'
import { decryptBackup } from './encrypted-file.ts'
import { atEachStep } from './interruptions.ts'
import { listPairs } from './pairs.ts'
import { runBackup } from './run-backup.ts'
import { backupState } from './state.ts'
import { expectWholePairs, openBusyCentre, withoutDrives, writeEntries } from './testing.ts'

const PASSPHRASE = 'douze caractères'
/** Each test looks at dozens of states, and waits for the disk in all of them. */
const SLOW = { timeout: 30_000 }

test('killed at any step of a backup, the centre starts again with all it had', SLOW, async () => {
  const centre = await openCentreWithCopies()
  await centre.call('backup.runNow', {})
  writeEntries(centre)

  for (const state of await leftByKills(centre, () => centre.call('backup.runNow', {}))) {
    const after = startFrom(centre, state)
    const { root, dropDir, vaultDir } = after.service.paths
    expect(after.service.chain).toMatchObject({ ok: true, headSeq: 2 })
    expectWholePairs(dropDir, vaultDir, join(root, 'drive', 'Orbelane-backups'))
    for (const { file } of encryptedCopies(after.service)) {
      expect(decryptBackup(file, PASSPHRASE, join(root, 'opened.db')).headSeq).toBeGreaterThan(0)
      rmSync(join(root, 'opened.db'))
    }

    const next = await after.call('backup.runNow', {})
    expect(next).toMatchObject({ copiedToUsb: ['Bleue'], encryptedCopyWritten: true })
    expect((await after.call('backup.status', {})).lastProtected).toEqual(next.manifest)
    expect(filesOf(root).filter((file) => /\.part$|staging.+|drop.+db$/.test(file))).toEqual([])
    after.service.close()
  }
})

test('killed at any step of a restore, the next start opens one whole database', SLOW, async () => {
  const centre = openBusyCentre()
  await centre.call('backup.runNow', {})
  writeEntries(centre, 2)
  const [copy] = await centre.call('restore.list', {})
  const prepare = () => centre.call('restore.preview', { candidateId: copy!.id })
  const restore = async () => {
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

    rmSync(join(paths.dataDir, 'current.json'))
    const withoutPointer = openCentre({ paths })
    expect(withoutPointer.service.database.folder).toBe(database.folder)
    withoutPointer.service.close()
  }
  expect([...opened]).toEqual(['db-000001', 'db-000002'])
})

test(
  'the data process itself bears kill -9 at any moment of a restore and its backup',
  SLOW,
  async () => {
    const centre = openCentre()
    const { service } = centre
    centre.nowMs = Date.now()
    // Before there is an admin, whoever sets the program up may restore.
    service.setSession(null)
    service.db.exec('DELETE FROM app_user')
    writeEntries(centre)
    // A database of some weight, so that a kill finds SQLite at work.
    service.setSetting('weight', 'x'.repeat(10_000_000))
    await runBackup(service, 'manual')
    service.close()

    const opened = [0, 40, 80, 120, 160, 10_000].map(async (afterMs) => {
      const paths = temporaryPaths()
      cpSync(service.paths.root, paths.root, { recursive: true })
      await restoreAndDie({ ...service.options, paths }, afterMs)
      const after = openCentre({ paths }).service
      expectWholePairs(paths.dropDir, paths.vaultDir)
      expect(after.chain).toMatchObject({
        ok: true,
        headSeq: after.database.folder === 'db-000001' ? 1 : 2,
      })
      return after.database.folder
    })
    expect((await Promise.all(opened)).at(-1)).toBe('db-000002')
  },
)

test('a drive pulled out in the middle fails alone, and holds no half backup', SLOW, async () => {
  const centre = await openCentreWithCopies()
  const { root, vaultDir } = centre.service.paths
  const [drive, pulled] = [join(root, 'drive'), join(root, 'pulled')]
  const backups = join(drive, 'Orbelane-backups')
  await centre.call('backup.runNow', {})
  const line = vi.spyOn(console, 'error').mockReturnValue()

  for (let pulledAt = 1, stillThere = false; !stillThere; pulledAt += 1) {
    const before = new Set(filesOf(backups))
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
    expect(listPairs(vaultDir)).toHaveLength(pulledAt + 1)
  }
  expect(listPairs(backups)).toHaveLength(2)
  expect(line).toHaveBeenCalled()
  line.mockRestore()
})

/** Has a data process of its own restore the newest backup, and kills it meanwhile or when done. */
async function restoreAndDie(options: Omit<InitMessage, 'type'>, afterMs: number): Promise<void> {
  const child = fork(join(import.meta.dirname, '../process.ts'))
  const ask = (channel: string, input: object) =>
    child.send({ type: 'request', id: 1, channel, input })
  child.on('message', (message: DataMessage) => {
    if (message.type === 'ready') {
      setTimeout(() => child.kill('SIGKILL'), afterMs).unref()
      ask('restore.list', {})
    }
    if (message.type !== 'response' || !message.result.ok) return
    const answer = message.result.data as RestoreCandidate[] | RestorePreview | {}
    if (Array.isArray(answer)) ask('restore.preview', { candidateId: answer[0].id })
    else if ('token' in answer) ask('restore.switch', { token: answer.token, clientId: newId() })
    else child.kill('SIGKILL')
  })
  child.send({ type: 'init', ...options })
  await once(child, 'exit')
}

/** Its backups go everywhere: the drive and the folder of the encrypted copies lie in its own root. */
async function openCentreWithCopies(): Promise<TestCentre> {
  const centre = openBusyCentre()
  backupState(centre.service).scryptCost = 2
  const { root } = centre.service.paths
  const [drive, folder] = [join(root, 'drive'), join(root, 'away')]
  mkdirSync(drive)
  mkdirSync(folder)
  await centre.call('backup.registerUsbDrive', { root: drive, label: 'Bleue' })
  const choice = { enabled: true, folder, passphrase: PASSPHRASE }
  await centre.call('backup.configureEncryptedCopy', choice)
  return centre
}

/** What the disk holds before each step: just that is left when the process is killed there. */
async function leftByKills(centre: TestCentre, work: () => Promise<unknown>): Promise<string[]> {
  const { root } = centre.service.paths
  const states: string[] = []
  let last = ''
  await atEachStep(work, () => {
    const now = contentOf(root)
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
  rmSync(paths.root, { recursive: true })
  renameSync(state, paths.root)
  return withoutDrives(openCentre({ paths }))
}

const filesOf = (root: string) => readdirSync(root, { recursive: true, encoding: 'utf8' }).sort()

function contentOf(root: string): string {
  return filesOf(root)
    .map((file) => {
      const { size, mtimeNs } = lstatSync(join(root, file), { bigint: true })
      return `${file} ${size} ${mtimeNs}`
    })
    .join()
}
