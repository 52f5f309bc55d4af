/*
 * Watches how a PersonWatch learns that somebody is back, with a real hidden browser. The test
 * joins a BrowserProcess, an AppWindow and a Page by hand, with rules that answer with an empty
 * page. DevTools emulation sets the idle state, then a key or mouse event goes to the page, and
 * idleFor must change to active.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, onTestFinished, test } from 'vitest'

import { BrowserProcess } from '../../src/shell/browser-process.ts'
import { AppWindow } from '../../src/shell/main-window.ts'
import { Page, type PageRules } from '../../src/shell/page.ts'
import { PersonWatch } from '../../src/shell/person-watch.ts'
import { findBrowser } from '../../src/shell/system.ts'
import { soon } from './program.ts'

const EMPTY_PAGE: PageRules = {
  bridge: () => {},
  devTools: false,
  isOwnPage: () => true,
  answer: async () => ({ status: 200, headers: { 'content-type': 'text/html' }, body: null }),
  reply: async () => null,
}

test('a key or a click ends the idle state at once, without waiting for the browser’s detector', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'person-'))
  const program = findBrowser(process.env.ORBELANE_BROWSER, process.env)!
  const args = ['--app=data:,']
  const browser = new BrowserProcess({ program, profile, hidden: true, language: 'fr', args })
  const person = new PersonWatch()
  let page!: Page
  const window = new AppWindow({
    url: 'app://local/index.html',
    look: { width: 9, height: 9, minWidth: 9, minHeight: 9, hidden: true, devTools: false },
    person,
    start: async () => browser,
    // Keeps the page made for the window's session, as the test sends its DevTools commands
    // through it.
    takePage: (_, session) => (page = new Page(browser, session, 1, EMPTY_PAGE)),
  })
  onTestFinished(async () => {
    // The profile can go once the browser and the window have ended, as a running browser still
    // uses that folder.
    await browser.close()
    await window.closed
    rmSync(profile, { recursive: true })
  })
  const becomes = (state: string) => soon(() => expect(person.idleFor(60)).toBe(state))
  await soon(() => expect(person.idleFor(60)).not.toBe('unknown'))

  // This override is not lifted before the key is sent, so the emulated detector still says idle
  // when the state becomes active.
  await page.call('Emulation.setIdleOverride', { isUserActive: false, isScreenUnlocked: true })
  await becomes('idle')
  await page.call('Input.dispatchKeyEvent', { type: 'keyDown', key: 'a' })
  await becomes('active')

  await page.call('Emulation.setIdleOverride', { isUserActive: false, isScreenUnlocked: false })
  await becomes('locked')
  await page.call('Input.dispatchMouseEvent', { type: 'mousePressed', button: 'left', x: 1, y: 1 })
  await becomes('active')
})
