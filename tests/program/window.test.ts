import { afterEach, beforeEach, expect, test } from 'vitest'

import { Program, soon } from './program.ts'
import { Screen } from './screen.ts'

let screen: Screen
let program: Program
let shown: string
beforeEach(async () => {
  screen = await Screen.open()
  program = await Program.start(undefined, screen.address)
  shown = await soon(() => screen.do('search', '--onlyvisible', '--name', '^Halvissa$'))
})
afterEach(async () => {
  await program.close()
  screen.close()
})

const geometry = () => screen.do('getwindowgeometry', shown)
const size = () => /\d+x\d+$/.exec(geometry())![0]

test('the window comes into view with its page drawn, in the middle of the screen', async () => {
  await soon(() => expect(geometry()).toContain('Position: 117,116'))
  const drawn = 'performance.getEntriesByName("first-contentful-paint").length'
  expect(await program.page.evaluate(drawn)).toBe(1)
})

test('the window opens at its size and becomes no smaller than its pages can bear', async () => {
  expect(size()).toBe('1366x768')
  screen.do('windowsize', shown, '600', '900')
  await soon(() => expect(size()).toBe('1024x900'))
})

test('the browser’s own shortcuts and menu do nothing, those of editing work', async () => {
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
  screen.do('mousemove', '400', '400', 'click', '3')
  screen.do('key', 'ctrl+c', 'key', 'ctrl+k')
  await soon(async () => {
    const left = (await program.page.evaluate('left')) as string[]
    expect(left.filter((key) => key !== 'Control' && key !== 'Shift')).toEqual(['c', 'k'])
  })
  expect(screen.do('search', '--onlyvisible', '--name', '.')).toBe(shown)
})

test('closing the window ends the program', async () => {
  await program.page.close()
  expect(await program.ended()).toBe(0)
  await soon(() => expect(program.processes()).toEqual([]))
})
