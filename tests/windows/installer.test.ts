/*
 * Builds the installer once, then runs it silently on a new Wine for each test and judges it by
 * its exit code and by the files on drive C. The first test goes through install, use, update,
 * removal and return, comparing snapshots from contentOf along the way; the second is about which
 * data root is accepted. The helpers all work on the shared `wine`, which is set before and closed
 * after each test.
 */
import { execFileSync } from 'node:child_process'
import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmdirSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'

import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'

import { sha256 } from '../../src/data/fingerprint.ts'
import { version } from '../../tools/code.ts'
import { type Ask, askingThrough, setUpCentre, takePayment } from '../program/first-day.ts'
import { pagesOf } from '../sheets/reading.ts'
import { lastPrinted, layStandIns, mainWindow } from './stand-ins.ts'
import { Wine } from './wine.ts'

// Wine keeps no owners and no rights, runs no task and only pretends to have PowerShell: none of
// these is tested here. docs/windows.md lists what is left to check on a real PC.

const project = join(import.meta.dirname, '../..')
const INSTALLER = 'C:\\Halvissa.exe'
const PROGRAM = 'C:\\Program Files\\Orbelane'
const ROOT = 'C:\\ProgramData\\Orbelane'
/**
 * In alphabetical order, as toEqual also compares the order of the names.
 */
const FOLDERS = ['data', 'drop', 'incoming', 'licence', 'status', 'vault']
const TASK = 'C:\\windows\\system32\\tasks\\Orbelane collector'
const SHORTCUTS = [
  'C:\\users\\Public\\Desktop\\Halvissa.lnk',
  'C:\\ProgramData\\Microsoft\\Windows\\Start Menu\\Programs\\Halvissa.lnk',
]
/**
 * Exit codes. The installer and the uninstaller both answer PROGRAM_RUNNING while the program is
 * open.
 */
const [DONE, STEP_FAILED, PROGRAM_RUNNING, ROOT_REFUSED] = [0, 2, 3, 4]

let wine: Wine
beforeAll(() => void execFileSync(process.execPath, [join(project, 'tools/windows/build.ts')]))
beforeEach(async () => {
  wine = await Wine.start()
  cpSync(join(project, `dist/Halvissa-${version}.exe`), wine.path(INSTALLER))
})
afterEach(() => wine.close())

test('from the installation to the removal, the centre’s data stays byte for byte', async () => {
  expect(await install()).toBe(DONE)
  expect(readdirSync(wine.path(ROOT))).toEqual(FOLDERS)
  expect(readFileSync(wine.path(`${PROGRAM}\\data-root.txt`), 'utf8')).toBe(`${ROOT}\r\n`)
  // Filtering down to what is missing makes a failure name the files.
  expect([TASK, ...SHORTCUTS].filter((file) => !exists(file))).toEqual([])

  await layStandIns(wine, PROGRAM)
  // `ended` is a promise that settles when the program closes, so it is awaited after page.close()
  // and not here.
  const { ask, page, ended } = await start()
  await setUpCentre(ask)
  const receiptId = await takePayment(ask)
  await backUpAndCollect(ask)
  await printReceipt(ask, receiptId)

  const installed = contentOf(PROGRAM)
  // While the program runs, both are refused, and the snapshot shows that neither touched a file.
  expect([await install(), await uninstall()]).toEqual([PROGRAM_RUNNING, PROGRAM_RUNNING])
  expect(contentOf(PROGRAM)).toEqual(installed)
  await page.close()
  expect(await ended).toMatchObject({ code: 0 })

  // Taken after the program has ended, when it no longer writes to its data.
  const data = contentOf(ROOT)
  // A file that the new version doesn't bring must be gone after an update.
  writeFileSync(wine.path(`${PROGRAM}\\code\\of-the-old-version.js`), '')
  expect(await install()).toBe(DONE)
  expect(Object.keys(contentOf(PROGRAM))).toEqual(Object.keys(installed))
  expect(contentOf(ROOT)).toEqual(data)

  expect(await uninstall()).toBe(DONE)
  // The note of the data root outlives the removal, and so does the data.
  expect(readdirSync(wine.path(PROGRAM))).toEqual(['data-root.txt'])
  expect([TASK, ...SHORTCUTS].filter(exists)).toEqual([])
  expect(contentOf(ROOT)).toEqual(data)

  expect(await install()).toBe(DONE)
  expect([TASK, ...SHORTCUTS].filter((file) => !exists(file))).toEqual([])
  expect(contentOf(ROOT)).toEqual(data)
})

test('a data root that was planted is refused, one that an administrator named is taken', async () => {
  // The folder exists but no data-root.txt names it, so the installer refuses it and leaves
  // nothing behind.
  mkdirSync(wine.path(ROOT))
  expect(await install()).toBe(ROOT_REFUSED)
  expect(readdirSync(wine.path(ROOT))).toEqual([])
  expect([PROGRAM, TASK, ...SHORTCUTS].filter(exists)).toEqual([])

  const name = (root: string) => writeFileSync(wine.path(`${PROGRAM}\\data-root.txt`), root)
  mkdirSync(wine.path(PROGRAM))
  name('\\\\server\\share')
  // A share on the network is refused as a root; a drive that doesn't exist is stopped later, when
  // a step fails.
  expect(await install()).toBe(ROOT_REFUSED)
  name('Q:\\No such drive')
  expect(await install()).toBe(STEP_FAILED)

  const named = 'C:\\Centre d’études نسخ'
  // The closing backslash and the line end must not become part of the path, and the name tests
  // spaces, an accent and Arabic letters.
  name(`${named}\\\r\n`)
  // An installation that fails half-way is made good by the next one.
  const inTheWay = wine.path(`${PROGRAM}\\package.json`)
  // A folder where a file has to go makes that step fail.
  mkdirSync(inTheWay)
  expect(await install()).toBe(STEP_FAILED)
  rmdirSync(inTheWay)
  expect(await install()).toBe(DONE)
  await runTask()
  expect(readdirSync(wine.path(named))).toEqual(FOLDERS)
  expect(readdirSync(wine.path(`${named}\\status`))).toEqual(['heartbeat.json'])
})

const install = async () => (await wine.run([INSTALLER, '/S'])).code

/** By itself the uninstaller starts a copy of itself, and ends without waiting for it. */
async function uninstall() {
  // Run from a copy outside the program's folder, where its own file has to be removed too. With
  // `_?=` it doesn't hand over to another copy, so the exit code is that of the real work.
  cpSync(wine.path(`${PROGRAM}\\uninstall.exe`), wine.path('C:\\uninstall.exe'))
  return (await wine.run(['C:\\uninstall.exe', '/S', '_?=C:\\windows'])).code
}

/** Through the starter, for an account whose variables would keep Node.js from starting. */
async function start() {
  const ended = wine.run([`${PROGRAM}\\Halvissa.exe`], { NODE_OPTIONS: '--require=C:\\other.cjs' })
  const page = await mainWindow(wine)
  await page.getByRole('heading').first().waitFor()
  // Requests go through the window's own `centre.invoke`. The pair travels as one array because
  // evaluate passes on a single argument.
  const ask = askingThrough((...request) =>
    page.evaluate(([channel, input]) => centre.invoke(channel, input as never), request),
  )
  return { ask, page, ended }
}

async function backUpAndCollect(ask: Ask): Promise<void> {
  const { manifest } = await ask('backup.runNow', {})
  // A backup that the task has not yet collected doesn't count as protected.
  expect(await ask('backup.status', {})).toMatchObject({ lastProtected: null, level: 'red' })
  await runTask()
  expect(await ask('backup.status', {})).toMatchObject({
    taskSkipped: [],
    lastProtected: manifest,
    reasons: ['no_usb_drive_registered'],
  })
  // The copy in the vault has the very hash that the manifest states.
  expect(contentOf(`${ROOT}\\vault`)[manifest.file]).toBe(manifest.sha256)
}

/** The very command that the installer gave to Windows. */
async function runTask(): Promise<void> {
  const task = readFileSync(wine.path(`${PROGRAM}\\collector-task.xml`), 'utf16le')
  const [, program, args] = /<Command>(.*)<\/Command>\s*<Arguments>(.*)<\/Arguments>/.exec(task)!
  // A batch file keeps the command as one line, with the quotes it was registered with.
  writeFileSync(wine.path('C:\\task.cmd'), `${program} ${args}\r\n`)
  await wine.succeed(['cmd', '/c', 'C:\\task.cmd'])
}

async function printReceipt(ask: Ask, receiptId: number): Promise<void> {
  const ticket = { name: 'Ticket 80', paper: 'ticket80', mode: 'measured' } as const
  await ask('settings.setPrint', { ticket, office: null })
  await ask('print.receipt', {
    receiptId,
    copy: 'original',
    printer: 'ticket',
    destination: 'printer',
  })
  const { args, pdf } = lastPrinted(wine)
  expect(args).toEqual(['-print-to', 'Ticket 80', '-silent', '-print-settings', 'noscale'])
  // A list with a single 80 also says that there is one page.
  expect(pagesOf(pdf).map(({ widthMm }) => Math.round(widthMm))).toEqual([80])
}

const exists = (path: string) => existsSync(wine.path(path))

/** Every file under a folder, with its hash. */
function contentOf(folder: string): Record<string, string> {
  const top = wine.path(folder)
  // Folders are left out, so an empty one makes no difference between two snapshots. Sorting lets
  // their keys be compared in order.
  return Object.fromEntries(
    readdirSync(top, { recursive: true, encoding: 'utf8' })
      .toSorted()
      .filter((name) => statSync(join(top, name)).isFile())
      .map((name) => [name, sha256(readFileSync(join(top, name)))]),
  )
}
