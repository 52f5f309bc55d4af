/*
 * Runs the program on a virtual screen with an owner already set up, and checks what remains after
 * an end, a crash or a dialog. beforeEach fills the shared variables, and startAgain puts a new
 * program for the same account in their place, so afterEach closes the latest one. Real keys go
 * through the screen, requests through the page's bridge.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { afterEach, beforeEach, expect, test } from 'vitest'

import { ORDINARY } from './account.ts'
import { Program, soon } from './program.ts'
import { Screen } from './screen.ts'

/**
 * Random, so that a file that holds it can only have got it from this run.
 */
const PASSWORD = `atlas ${crypto.randomUUID()}`

let screen: Screen
let program: Program
let shown: string
beforeEach(async () => {
  screen = await Screen.open()
  program = await Program.start(undefined, screen.address)
  // The id of the window from this start; startAgain does not renew it.
  shown = await screen.window('Halvissa')
  const owner = { name: 'Hind Berrada', password: PASSWORD, clientId: crypto.randomUUID() }
  await program.ask('setup.createAdmin', owner)
  await program.ask('setup.confirmRecoverySheet', {})
})
afterEach(async () => {
  await program.close()
  screen.close()
})

/**
 * Uses end and not close, as close would remove the account that the second start needs.
 */
async function startAgain(): Promise<void> {
  await program.end()
  program = await Program.start(program.account, screen.address)
}

/** The account's files that hold the text, as it is or two bytes to a letter. */
const filesWith = (text: string) =>
  readdirSync(program.account, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .filter((file) => !file.startsWith(join(program.account, 'program')))
    .filter((file) => {
      const bytes = readFileSync(file)
      return bytes.includes(text) || bytes.includes(text, 0, 'utf16le')
    })

test('a password that was shown is in no file, and what an earlier run left is removed', async () => {
  const { page } = program
  await program.ask('auth.logout', {})
  await page.reload()
  const field = page.getByLabel('Mot de passe', { exact: true })
  await field.fill(PASSWORD)
  await page.getByRole('button', { name: 'Afficher le mot de passe' }).click()
  expect(await field.getAttribute('autocomplete')).toBe('off')
  // A step to another address makes the browser note the state of the fields at once.
  await page.evaluate(() => history.pushState(null, '', '#/elsewhere'))
  // The browser has to be gone before the search, or it could still write the password afterwards.
  await program.end()
  expect(filesWith(PASSWORD)).toEqual([])

  const left = join(program.account, 'Orbelane/window/Default/Sessions')
  // Run with the same options as the host, so that the folders are made by the same user.
  execFileSync('mkdir', ['-p', left], ORDINARY)
  // Not named as the browser names them: it would remove such a file by itself.
  writeFileSync(join(left, 'earlier'), PASSWORD, 'utf16le')
  // Proves that the search finds the planted text; without this, the empty list below would say
  // little.
  expect(filesWith(PASSWORD)).toHaveLength(1)
  await startAgain()
  await program.end()
  expect(filesWith(PASSWORD)).toEqual([])
})

test('a zoom is gone at the next start', async () => {
  await soon(() => expect(screen.do('getwindowgeometry', shown)).toContain('1366x768'))
  // The order --sync waits until the window has the focus, so the zoom keys can't go elsewhere.
  screen.do('windowfocus', '--sync', shown, 'key', 'ctrl+plus')
  await program.page.waitForFunction(() => devicePixelRatio > 1)
  await startAgain()
  await program.page.getByRole('heading').first().waitFor()
  expect(await program.page.evaluate('devicePixelRatio')).toBe(1)
})

test('a page that crashes comes back by itself, locked, and takes the keys', async () => {
  const session = await program.page.context().newCDPSession(program.page)
  // Playwright refuses to work with a page that has crashed, so these questions go through a
  // DevTools session of their own.
  const read = async (expression: string): Promise<unknown> =>
    (await session.send('Runtime.evaluate', { expression })).result.value
  screen.do('windowfocus', '--sync', shown)
  const crashed = program.page.waitForEvent('crash')
  // Not awaited, as a page that crashes may never answer; the listener above is set first so that
  // the event isn't missed.
  session.send('Page.crash').catch(() => {})
  await crashed
  await soon(async () => expect(await read('document.body.innerText')).toContain('Déverrouiller'))
  await soon(async () => {
    // Each try types one more letter, so after three tries the field may hold "aaa", which the
    // pattern accepts.
    screen.do('key', 'a')
    expect(await read('document.activeElement.value')).toMatch(/^a+$/)
  })
})

test('Save as stays in front, adds the ending, notes no recent file and ends with the program', async () => {
  // The answer comes once the dialog is done, so it is awaited after the keys.
  const saving = program.ask('import.saveTemplate', {})
  const dialog = await screen.window('CSV')
  // The window hands the keyboard back to its dialog, from the moment that it is watched.
  await soon(() => {
    screen.do('windowfocus', dialog, 'windowfocus', shown)
    return expect.poll(() => screen.do('getwindowfocus'), { timeout: 3000 }).toBe(dialog)
  })
  // Selects the suggested name first, so that the typed one replaces it; the ending is left out on
  // purpose for the check below.
  screen.do('key', 'ctrl+a', 'type', 'Alaoui')
  screen.do('key', 'Return')
  expect(await saving).toEqual({ ok: true, data: { file: 'saved' } })
  expect(existsSync(join(program.account, 'Halvissa/Alaoui.csv'))).toBe(true)
  expect(existsSync(join(program.account, '.local/share/recently-used.xbel'))).toBe(false)

  // The host dies before it can answer, so the failure of this request is expected.
  program.ask('import.saveTemplate', {}).catch(() => {})
  await screen.window('CSV')
  program.killHost()
  await soon(() => expect(program.processes()).toEqual([]))
})
