/*
 * Kills a real data process with SIGKILL during a restore, where no cleanup of its own can run.
 * One prepared centre with a single backup is copied once for each delay, and each copy gets its
 * own child process. Afterwards the test opens a centre on what the child left behind and checks
 * the chain and the backups.
 */
import { fork } from 'node:child_process'
import { once } from 'node:events'
import { cpSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test } from 'vitest'

import type { RestoreCandidate, RestorePreview } from '../../shared/answers/backup.ts'
import type { DataMessage, InitMessage } from '../../shared/messages.ts'
import { newId, openCentre, temporaryPaths } from '../testing.ts'
import { runBackup } from './run-backup.ts'
import { expectWholePairs, writeEntries } from './testing.ts'

const FOR_TESTS = new URL('../../../tests/data-process.ts', import.meta.url).href

test('the data process itself bears kill -9 at any moment of a restore and its backup', async () => {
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

  // Milliseconds from the child's ready message to the kill. Null sets no timer, so that child
  // dies only after its last answer.
  const opened = [0, 40, 80, 120, 160, null].map(async (afterMs) => {
    const paths = temporaryPaths()
    cpSync(service.paths.root, paths.root, { recursive: true })
    await restoreAndDie({ ...service.options, paths }, afterMs)
    const after = openCentre({ paths }).service
    expectWholePairs(paths.dropDir, paths.vaultDir)
    // The old database has its one entry, the restored one also the entry of the restore.
    expect(after.chain).toMatchObject({
      ok: true,
      headSeq: after.database.folder === 'db-000001' ? 1 : 2,
    })
    return after.database.folder
  })
  // The last run was never cut short, so it must have switched.
  expect((await Promise.all(opened)).at(-1)).toBe('db-000002')
})

/** Has a data process of its own restore the newest backup, and kills it meanwhile or when done. */
async function restoreAndDie(
  options: Omit<InitMessage, 'type'>,
  afterMs: number | null,
): Promise<void> {
  const child = fork(join(import.meta.dirname, '../process.ts'), {
    execArgv: ['--import', FOR_TESTS],
  })
  // One id is enough, since each request waits for the answer to the one before.
  const ask = (channel: string, input: object) =>
    child.send({ type: 'request', id: 1, channel, input })
  child.on('message', (message: DataMessage) => {
    if (message.type === 'ready') {
      if (afterMs !== null) setTimeout(() => child.kill('SIGKILL'), afterMs).unref()
      ask('restore.list', {})
    }
    if (message.type !== 'response') return
    // A refused request ends the child too, or the wait for its exit would hang.
    if (!message.result.ok) return void child.kill('SIGKILL')
    const answer = message.result.data as RestoreCandidate[] | RestorePreview | {}
    if (Array.isArray(answer)) ask('restore.preview', { candidateId: answer[0].id })
    else if ('token' in answer) ask('restore.switch', { token: answer.token, clientId: newId() })
    else child.kill('SIGKILL')
  })
  child.send({ type: 'init', ...options })
  await once(child, 'exit')
}
