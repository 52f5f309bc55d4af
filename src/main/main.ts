/*
 * Brings the program up from top to bottom, in an order that matters. Debugging switches and the
 * claim to be the only instance are settled before a window opens, and the page rules and file
 * server are in place before that window gets its address. The data process then starts without
 * being awaited while the handler modules load, and page requests are connected once both modules
 * are there.
 */
import { fork } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { extname, join } from 'node:path'

import { bridge } from '../bridge/bridge.ts'
import type { InitMessage } from '../shared/messages.ts'
import { openShell } from '../shell/chromium-shell.ts'
import type { MainWindow } from '../shell/shell.ts'
import { DataHost } from './data-host.ts'
import { resolvePaths } from './data-root.ts'
import { startIdleLock } from './idle-lock.ts'
import { Pages, servedFile } from './pages.ts'
import { START_FAILED } from './start-failed.ts'

/** The host: it owns the window and the system around it, and starts the data process. */
const shell = openShell({
  name: 'Orbelane',
  language: 'fr',
  browser: process.env.ORBELANE_BROWSER,
  bridge,
})
const { installed, places } = shell

/** Stands where a build writes its own id. */
const DEVELOPMENT_BUILD = '0'.repeat(40)
const REMOTE_DEBUGGING = [
  'remote-debugging-port',
  'remote-debugging-pipe',
  'remote-debugging-address',
]
// This exit comes before the `exit` listener below is registered, so it ends with code 1 without
// printing the start message.
if (installed && shell.takeSwitches(REMOTE_DEBUGGING).length > 0) process.exit(1)
/**
 * Declared ahead of the claim because its callback reads it later, possibly before the window
 * opens or after it has closed; hence the `?.`.
 */
let window: MainWindow | undefined
if (!(await shell.claimOnlyInstance(() => window?.bringToFront()))) process.exit(0)
process.on('exit', (code) => {
  if (code !== 0) console.error(START_FAILED.join('\n'))
})

// The installed program reads no development switch: nothing on the PC can redirect its data.
const development = installed ? {} : process.env
const pages = new Pages(development.ORBELANE_PAGES_URL)
const builtPages = join(places.resources, installed ? 'window' : 'dist/window')

/**
 * The child keeps this module's own extension: `main.ts` forks `process.ts`, `main.js` forks
 * `process.js`. Advanced serialization lets values such as a `Uint8Array` or a `Map` cross between
 * the processes, which JSON would not.
 */
const host = new DataHost(
  () =>
    fork(join(import.meta.dirname, `../data/process${extname(import.meta.filename)}`), [], {
      serialization: 'advanced',
      execArgv: ['--title=Orbelane data', '--disable-sigusr1'],
    }),
  () => ({ type: 'init', ...program(), ...resolvePaths(shell) }),
)

const isOwnPage = (url: string) => pages.isOwn(url)
shell.mayOpen(isOwnPage)
shell.servePages((request) => servedFile(builtPages, request))
host.onEvent((event) => shell.tellAllPages(event))
shell.onQuitAsked(() => host.stop())

window = shell.openMainWindow(pages.url(), {
  width: 1366,
  height: 768,
  minWidth: 1024,
  minHeight: 640,
  hidden: development.ORBELANE_HIDDEN_WINDOW === '1',
  onlyWhenDrawn: development.ORBELANE_NO_SHOW_TIMER === '1',
  devTools: Boolean(development.ORBELANE_PAGES_URL),
})
void window.closed.then(() => (window = undefined))

// The database opens, and the rules of the channels load, while the browser starts.
void host.start()
const [{ entryPoint }, { mainHandlers }] = await Promise.all([
  import('./ipc.ts'),
  import('./main-handlers.ts'),
])
const pageUrl = (path: string) => pages.url(path)
shell.onAsk(entryPoint({ host, isOwnPage, ...mainHandlers({ shell, pageUrl, development }) }))
startIdleLock(shell, host, { timer: development.ORBELANE_NO_IDLE_TIMER !== '1' })

/**
 * Reads `package.json` synchronously, so a missing or malformed file throws while the init message
 * is being built.
 */
function program(): Pick<InitMessage, 'appVersion' | 'build' | 'shipped'> {
  const { version, build } = JSON.parse(
    readFileSync(join(places.resources, 'package.json'), 'utf8'),
  ) as { version: string; build?: string }
  return { appVersion: version, build: build ?? DEVELOPMENT_BUILD, shipped: installed }
}
