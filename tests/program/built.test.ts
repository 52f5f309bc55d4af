import { execFileSync, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, test } from 'vitest'

import { soon } from './program.ts'
import { Screen } from './screen.ts'

const project = join(import.meta.dirname, '../..')
const program = join(project, 'dist/orbelane')

test('what is handed out starts by itself and follows no switch of a developer', async () => {
  execFileSync(process.execPath, [join(project, 'tools/build.ts')], { stdio: 'ignore' })
  const account = mkdtempSync(join(tmpdir(), 'built-'))
  const screen = await Screen.open()
  const env = {
    HOME: account,
    DISPLAY: screen.address,
    PATH: '/usr/bin:/bin',
    ORBELANE_HOME: join(account, 'elsewhere'),
    ORBELANE_HIDDEN_WINDOW: '1',
  }

  expect(spawnSync(program, ['--remote-debugging-port=0'], { env }).status).toBe(1)
  const running = spawn(program, { env, stdio: ['ignore', 'ignore', 'inherit'] })
  await soon(() => screen.do('search', '--onlyvisible', '--name', '^Halvissa$'))
  await soon(() => {
    expect(existsSync(join(account, '.config/Orbelane-dev/data/current.json'))).toBe(true)
  })
  expect(existsSync(env.ORBELANE_HOME)).toBe(false)

  running.kill()
  expect(await once(running, 'exit')).toEqual([0, null])
  screen.close()
  rmSync(account, { recursive: true })
})
