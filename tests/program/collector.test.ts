import { execFileSync, fork, spawnSync } from 'node:child_process'
import { chmodSync, chownSync, cpSync, mkdirSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, onTestFinished, test } from 'vitest'

import { DataHost } from '../../src/main/data-host.ts'
import { pathsUnder } from '../../src/main/data-root.ts'
import { buildCode } from '../../tools/code.ts'
import { needsRoot } from '../root.ts'
import { askingThrough, fresh, OWNER, setUpCentre, takePayment } from './first-day.ts'

/** Two accounts that need not exist, with the folders that the installer lets each write. */
const DESK = { uid: 61_001, gid: 61_001, folders: ['data', 'drop', 'licence'] }
const COLLECTOR = { uid: 61_002, gid: 61_002, folders: ['incoming', 'vault', 'status'] }

test('under an account of its own, the collector protects what the desk can only read', async (context) => {
  needsRoot(context, 'to act as two accounts')
  const { root, ask, collect, asSecretary } = await install()
  const inVault = () => readdirSync(join(root, 'vault'))
  await setUpCentre(ask)
  await takePayment(ask)
  const { manifest } = await ask('backup.runNow', {})
  expect(await ask('backup.status', {})).toMatchObject({ lastProtected: null, level: 'red' })

  collect()
  expect(await ask('backup.status', {})).toMatchObject({
    taskSkipped: [],
    lastProtected: manifest,
    reasons: ['no_usb_drive_registered'],
  })
  expect(await ask('app.status', {})).toMatchObject({ alarms: [] })
  expect(readdirSync(join(root, 'drop'))).not.toContain(manifest.file)

  const tries = [
    'touch drop/anything',
    `cat vault/${manifest.file}`,
    `rm -f vault/${manifest.file}`,
    `echo >> vault/${manifest.file}`,
    'echo >> status/heartbeat.json',
    'touch status/forged.ack.json',
  ]
  expect(tries.filter(asSecretary)).toEqual(tries.slice(0, 2))

  const backups = await ask('restore.list', {})
  const chosen = backups.find((backup) => backup.manifest.file === manifest.file)!
  expect(chosen.source).toBe('protected')
  await ask('cash.close', { countedC: 1000_00, ...fresh() })
  await ask('backup.runNow', {})
  collect()
  const { token } = await ask('restore.preview', { candidateId: chosen.id })
  await ask('restore.switch', { token, ...fresh() })
  await ask('auth.login', { userId: 1, password: OWNER.password })
  expect(inVault()).not.toContainEqual(expect.stringMatching(/^ob-aside/))
  collect()
  expect(inVault()).toContainEqual(expect.stringMatching(/^ob-aside/))
  expect(await ask('app.status', {})).toMatchObject({ alarms: [] })
}, 120_000)

/** The built code and a data root, both of root's, and a data process that runs as the desk. */
async function install() {
  // As on the centre's PC, each account may read what the other writes.
  const umask = process.umask(0o022)
  onTestFinished(() => void process.umask(umask))
  const program = mkdtempSync(join(tmpdir(), 'collector-'))
  onTestFinished(() => rmSync(program, { recursive: true }))
  chmodSync(program, 0o755)
  await buildCode(program)
  const node = join(program, 'node')
  cpSync(process.execPath, node)
  chmodSync(node, 0o755)
  const root = join(program, 'root')
  for (const { uid, gid, folders } of [DESK, COLLECTOR]) {
    for (const folder of folders) {
      mkdirSync(join(root, folder), { recursive: true })
      chownSync(join(root, folder), uid, gid)
    }
  }

  const host = new DataHost(
    () =>
      fork(join(program, 'code/data/process.js'), {
        ...DESK,
        cwd: root,
        execPath: node,
        execArgv: [],
        serialization: 'advanced',
      }),
    () => ({
      type: 'init',
      paths: pathsUnder(root),
      appVersion: '1.0.0',
      build: 'test',
      shipped: true,
      createFolders: false,
      collectInProcess: false,
    }),
  )
  onTestFinished(() => host.stop())
  await host.start()
  return {
    root,
    ask: askingThrough((channel, input) => host.request(channel, input)),
    collect: () =>
      execFileSync(node, ['code/collector/collector.js', root], { ...COLLECTOR, cwd: program }),
    asSecretary: (command: string) =>
      spawnSync(command, { ...DESK, cwd: root, shell: true, stdio: 'ignore' }).status === 0,
  }
}
