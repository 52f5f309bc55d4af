/*
 * Checks the real window on a virtual screen of 1600x1000: its place, its size, its keys and how
 * it ends. xdotool plays the person and reports what the screen shows, while Playwright looks
 * inside the page. The shared variables are set anew before each test, and the program is closed
 * before the screen that it draws on.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'

import { Program, soon } from './program.ts'
import { Screen } from './screen.ts'

let screen: Screen
let program: Program
let shown: string
beforeEach(async () => {
  screen = await Screen.open()
  program = await Program.start(undefined, screen.address)
  shown = await screen.window('Halvissa')
  // The tests begin once the page itself knows the full width.
  await program.page.waitForFunction(() => outerWidth === 1366)
})
afterEach(async () => {
  await program.close()
  screen.close()
})

const geometry = () => screen.do('getwindowgeometry', shown)
/**
 * The size is the last thing in xdotool's answer, so the pattern is tied to the end.
 */
const size = () => /\d+x\d+$/.exec(geometry())![0]

test('the window comes into view with its page drawn, in the middle of the screen', async () => {
  // Half of what is left over: (1600 - 1366) / 2 = 117 and (1000 - 768) / 2 = 116.
  await soon(() => expect(geometry()).toContain('Position: 117,116'))
  const drawn = 'performance.getEntriesByName("first-contentful-paint").length'
  expect(await program.page.evaluate(drawn)).toBe(1)
})

test('no bar of the browser takes room from the page, and the sandbox is on', async () => {
  await soon(async () => {
    expect(await program.page.evaluate('[innerWidth, innerHeight]')).toEqual([1366, 768])
  })
  expect(program.processes().filter(({ command }) => command.includes('no-sandbox'))).toEqual([])
})

test('the window opens at its size and grows back when made smaller than its minimum', async () => {
  await soon(() => expect(size()).toBe('1366x768'))
  // The width of 600 is too small and becomes 1024; the height of 900 is above the minimum and
  // stays.
  screen.do('windowsize', shown, '600', '900')
  await soon(() => expect(size()).toBe('1024x900'))
})

test('the browser’s own shortcuts and menu do nothing, those of editing work', async () => {
  // Notes the events that reach the page and whose default action nobody has prevented, so a
  // shortcut that is swallowed earlier leaves no trace.
  await program.page.evaluate(() => {
    const left: string[] = []
    Object.assign(globalThis, { left })
    for (const type of ['keydown', 'contextmenu'] as const) {
      addEventListener(type, (event) => {
        if (!event.defaultPrevented) left.push('key' in event ? event.key : type)
      })
    }
  })
  screen.do('windowfocus', '--sync', shown)
  for (const keys of ['ctrl+n', 'ctrl+t', 'ctrl+shift+n', 'ctrl+h', 'ctrl+u', 'ctrl+p', 'F1']) {
    screen.do('key', keys)
  }
  screen.do('key', 'shift+Escape')
  screen.do('mousemove', '400', '400', 'click', '3')
  // Keys arrive in order, so once these two are noted the ones before them have been dealt with.
  screen.do('key', 'ctrl+c', 'key', 'ctrl+k')
  await soon(async () => {
    const left = (await program.page.evaluate('left')) as string[]
    // Pressing ctrl or shift is a key event of its own and says nothing about the shortcut.
    expect(left.filter((key) => key !== 'Control' && key !== 'Shift')).toEqual(['c', 'k'])
  })
  // The dot fits any title, so a second window would add a line to the answer.
  expect(screen.do('search', '--onlyvisible', '--name', '.')).toBe(shown)
})

test('the browser’s shortcuts do nothing while an open list keeps the keys from the page', async () => {
  await program.page.evaluate(() => {
    const list = `<select style="position: fixed; inset: 0"><option>a<option>b</select>`
    document.body.insertAdjacentHTML('beforeend', list)
  })
  screen.do('windowfocus', '--sync', shown)
  await program.page.locator('body > select').click()
  await program.page.locator('body > select:open').waitFor()
  // Down and Return choose the second option, which shows that the list was still open after
  // ctrl+w and ctrl+p.
  screen.do('key', 'ctrl+w', 'key', 'ctrl+p', 'key', 'Down', 'key', 'Return')
  await soon(async () => expect(await program.page.inputValue('body > select')).toBe('b'))
  expect(screen.do('search', '--onlyvisible', '--name', '.')).toBe(shown)
})

// The ways to close are functions because program and shown have no value until beforeEach has
// run.
test.each([
  ['closing the window', () => program.page.close()],
  ['Alt+F4', () => screen.do('windowfocus', '--sync', shown, 'key', 'alt+F4')],
])('%s ends the program', async (_, close) => {
  await close()
  expect(await program.ended()).toBe(0)
  await soon(() => expect(program.processes()).toEqual([]))
})
