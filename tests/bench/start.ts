import { execFileSync, spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { mkdtempSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { connected, environment, Program } from '../program/program.ts'
import { Screen } from '../program/screen.ts'
import { middle, print } from './figures.ts'
import { FIRST_ANSWER } from './first-answer.ts'

const RUNS = 7
const project = join(import.meta.dirname, '../..')

/**
 * How soon the page of the program as it is handed out knows what to show, beside an empty page of
 * the same browser. Both open a real window.
 */
export async function measureStart(): Promise<void> {
  execFileSync(process.execPath, [join(project, 'tools/build.ts')])
  const screen = await Screen.open()
  const folder = mkdtempSync(join(tmpdir(), 'start-'))
  const account = join(folder, 'program')
  await setUp(account)
  await startBrowser(join(folder, 'browser'), screen)
  const taken: number[] = []
  const floor: number[] = []
  for (let run = 0; run < RUNS; run += 1) {
    taken.push(await startProgram(account, screen))
    floor.push(await startBrowser(join(folder, 'browser'), screen))
  }
  screen.close()
  rmSync(folder, { recursive: true })
  print('from the start of the program to its page’s first answer', 'ms', {
    taken: middle(taken),
    floor: middle(floor),
    of: 'the bare browser to an empty page',
  })
}

async function setUp(account: string): Promise<void> {
  const program = await Program.start(account)
  const admin = { name: 'Hind Berrada', password: 'atlas 1998', clientId: randomUUID() }
  await program.ask('setup.createAdmin', admin)
  await program.ask('setup.confirmRecoverySheet', {})
  await program.end()
  renameSync(join(account, 'data'), join(account, 'Orbelane-dev'))
}

async function startProgram(account: string, screen: Screen): Promise<number> {
  const start = Date.now()
  const host = spawn(join(project, 'dist/node'), ['--import', FIRST_ANSWER, 'code/main/main.js'], {
    cwd: join(project, 'dist'),
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    env: environment(account, screen.address),
  })
  const [answeredAt] = (await once(host, 'message')) as [number]
  host.kill()
  await once(host, 'exit')
  return answeredAt - start
}

async function startBrowser(profile: string, screen: Screen): Promise<number> {
  const start = Date.now()
  const { host, browser } = await connected(profile, () =>
    spawn(
      '/usr/bin/chromium',
      [
        `--user-data-dir=${profile}`,
        '--window-size=1366,768',
        ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
        '--no-first-run',
        '--remote-debugging-port=0',
        '--app=data:text/html,',
      ],
      { stdio: 'ignore', env: environment(profile, screen.address) },
    ),
  )
  const shownAt = await browser
    .contexts()[0]!
    .pages()[0]!
    .evaluate(() => {
      const [page] = performance.getEntriesByType('navigation')
      return performance.timeOrigin + (page as PerformanceNavigationTiming).loadEventEnd
    })
  host.kill()
  await once(host, 'exit')
  await browser.close()
  return shownAt - start
}
