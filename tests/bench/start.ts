import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { buildPages } from '../../tools/pages.ts'
import { connected, environment, HOST, Program } from '../program/program.ts'
import { middle, print } from './figures.ts'

const RUNS = 7
const FIRST_ANSWER = join(import.meta.dirname, 'first-answer.ts')

/** How soon the program's page knows what to show, beside an empty page of the same browser. */
export async function measureStart(): Promise<void> {
  buildPages()
  const folder = mkdtempSync(join(tmpdir(), 'start-'))
  const account = join(folder, 'program')
  await setUp(account)
  await startBrowser(join(folder, 'browser'))
  const taken: number[] = []
  const floor: number[] = []
  for (let run = 0; run < RUNS; run += 1) {
    taken.push(await startProgram(account))
    floor.push(await startBrowser(join(folder, 'browser')))
  }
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
}

async function startProgram(account: string): Promise<number> {
  const start = Date.now()
  const host = spawn(process.execPath, ['--import', FIRST_ANSWER, HOST], {
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    env: environment(account),
  })
  const [answeredAt] = (await once(host, 'message')) as [number]
  host.kill()
  await once(host, 'exit')
  return answeredAt - start
}

async function startBrowser(profile: string): Promise<number> {
  const start = Date.now()
  const { host, browser } = await connected(profile, () =>
    spawn(
      '/usr/bin/chromium',
      [
        `--user-data-dir=${profile}`,
        '--headless=new',
        '--no-sandbox',
        '--no-first-run',
        '--remote-debugging-port=0',
        '--app=data:text/html,',
      ],
      { stdio: 'ignore' },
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
