/*
 * Lets the installed program open its window and print although Wine can run neither Edge nor the
 * print program. layStandIns must come after the installation and before the program starts. The
 * false Edge then connects to the server here and sends its arguments as one line; openBrowser
 * starts Chromium with them and joins the pipes. mainWindow reaches that browser through the port
 * it notes in its profile.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, globSync, readFileSync, writeFileSync } from 'node:fs'
import { type AddressInfo, createServer, type Socket } from 'node:net'
import { join, win32 } from 'node:path'
import type { Duplex } from 'node:stream'

import { chromium, type Page } from 'playwright-core'
import { expect, onTestFinished, vi } from 'vitest'

import type { Wine } from './wine.ts'

const EDGE = 'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe'
const START_LIMIT_MS = 120_000

/** Puts stand-ins where Edge lies and where the print program of `program` does. */
export async function layStandIns(wine: Wine, program: string): Promise<void> {
  cpSync(join(import.meta.dirname, 'stand-in.cjs'), wine.path('C:\\stand-in.cjs'))
  const packing = { main: 'C:\\stand-in.cjs', output: 'C:\\stand-in.exe' }
  writeFileSync(wine.path('C:\\stand-in.json'), JSON.stringify(packing))
  // Packed by the Node.js that was installed with the program.
  await wine.succeed([`${program}\\node.exe`, '--build-sea', 'C:\\stand-in.json'])
  const [printProgram] = globSync(`${wine.path(program)}/node_modules/pdf-to-printer/dist/*.exe`)
  // One file serves both places, as it tells by its own name which of the two it is.
  for (const place of [wine.path(EDGE), printProgram!]) cpSync(wine.path(packing.output), place)

  const server = createServer((edge) => void openBrowser(wine, edge)).listen(0, '127.0.0.1')
  await once(server, 'listening')
  onTestFinished(() => void server.close())
  writeFileSync(wine.path('C:\\browser-port.txt'), `${(server.address() as AddressInfo).port}`)
}

/** The program's window in the browser that answers for Edge, once it is open. */
export async function mainWindow(wine: Wine): Promise<Page> {
  // Until the browser has written this file, reading it throws and waitFor tries again. The line
  // end shows that the port is complete; parseInt stops there.
  const port = await vi.waitFor(() => {
    const said = readFileSync(join(profileOf(wine, 'window'), 'DevToolsActivePort'), 'utf8')
    expect(said).toMatch(/^\d+\n/)
    return parseInt(said)
  }, START_LIMIT_MS)
  const [context] = (await chromium.connectOverCDP(`http://127.0.0.1:${port}`)).contexts()
  return vi.waitUntil(
    () => context!.pages().find((page) => page.url().includes('/index.html')),
    START_LIMIT_MS,
  )
}

/** What the print program was last given. */
export const lastPrinted = (wine: Wine) => ({
  args: JSON.parse(readFileSync(wine.path('C:\\printed.json'), 'utf8')) as string[],
  pdf: readFileSync(wine.path('C:\\printed.pdf')),
})

const profileOf = (wine: Wine, name: string) => join(wine.folder, 'profiles', name)

async function openBrowser(wine: Wine, edge: Socket): Promise<void> {
  let heard = ''
  // Read byte by byte: what follows the line end belongs to the browser and must stay in the
  // socket for edge.pipe.
  while (!heard.endsWith('\n')) {
    const byte = edge.read(1) as Buffer | null
    if (byte) heard += byte.toString('latin1')
    else await once(edge, 'readable')
  }
  // A Windows profile ending in \window becomes profiles/window in Wine's folder, where mainWindow
  // looks.
  const args = (JSON.parse(heard) as string[]).map((arg) =>
    arg.replace(/(?<=^--user-data-dir=).*/, (folder) => profileOf(wine, win32.basename(folder))),
  )
  const browser = spawn(
    '/usr/bin/chromium',
    [...args, '--headless=new', '--no-sandbox', '--remote-debugging-port=0'],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] },
  )
  // Descriptors 3 and 4: the browser reads orders from the first and answers on the second.
  const [orders, answers] = browser.stdio.slice(3) as [Duplex, Duplex]
  for (const pipe of [edge, orders, answers]) pipe.on('error', () => orders.destroy())
  edge.pipe(orders)
  answers.pipe(edge)
}
