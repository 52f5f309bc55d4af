import { execFileSync, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'

import { expect, onTestFinished, test } from 'vitest'

import { handOver, newAccount, ORDINARY, processesOf } from './account.ts'
import { soon } from './program.ts'
import { Screen } from './screen.ts'

const BUILT = ['orbelane', 'node', 'package.json', 'code', 'window'].map((part) => `dist/${part}`)

test('the built program starts, and no variable, switch or signal redirects it or opens a debugger', async () => {
  execFileSync(process.execPath, [join(import.meta.dirname, '../../tools/build.ts')])
  const account = newAccount()
  const program = join(handOver(account, BUILT), 'dist/orbelane')
  const screen = await Screen.open()
  onTestFinished(() => {
    screen.close()
    rmSync(account, { recursive: true })
  })
  const planted = join(account, 'chromium')
  writeFileSync(planted, '#!/bin/sh\nexit 1\n', { mode: 0o755 })
  const env = {
    HOME: account,
    DISPLAY: screen.address,
    PATH: `${account}:/usr/bin:/bin`,
    NODE_OPTIONS: `--require=${planted}`,
    CHROME_EXTRA_FLAGS: '--remote-debugging-port=0',
    ORBELANE_BROWSER: planted,
    ORBELANE_HOME: join(account, 'elsewhere'),
    ORBELANE_HIDDEN_WINDOW: '1',
  }
  const options = { ...ORDINARY, cwd: account, env }

  expect(spawnSync(program, ['--remote-debugging-port=0'], options).status).toBe(1)
  const running = spawn(program, { ...options, stdio: ['ignore', 'ignore', 'pipe'] })
  onTestFinished(() => void running.kill())
  const said = text(running.stderr)
  await screen.window('Halvissa')
  await soon(() => {
    expect(existsSync(join(account, '.config/Orbelane-dev/data/current.json'))).toBe(true)
  })
  expect(existsSync(env.ORBELANE_HOME)).toBe(false)
  expect(readdirSync(join(account, '.config/Orbelane/window'))).not.toContain('DevToolsActivePort')

  // This signal opens the debugger of Node.js, which then says so.
  const data = processesOf(account).find(({ command }) => command.startsWith('Orbelane data'))!
  process.kill(data.pid, 'SIGUSR1')
  running.kill('SIGUSR1')
  running.kill()
  expect(await once(running, 'exit')).toEqual([0, null])
  expect(await said).toBe('')
})
