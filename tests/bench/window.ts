import type { Page } from 'playwright-core'

import { Host, Pages } from '../window/pages.ts'
import { print } from './figures.ts'

const ROUNDS = 20

/** What a person feels while writing and clicking. */
export async function measureWindow(): Promise<void> {
  const pages = await Pages.open()
  const kit = await pages.show('kit.html', new Host())
  const empty = await pages.show('kit.html', new Host())
  await empty.evaluate(() => {
    document.documentElement.innerHTML = '<input><button>.</button>'
  })

  print('From a key or a click to its picture, the slowest of a hundred', 'ms', {
    taken: await slowest(kit, {
      field: '[data-slot=input]',
      tick: '[data-slot=tick]',
      menu: '[aria-haspopup=menu]',
    }),
    floor: await slowest(empty, { field: 'input', tick: 'button', menu: 'button' }),
    of: 'an empty page',
  })
  await pages.close()
}

/** Writes into a field, ticks a box, opens a menu and closes it, over and over. */
async function slowest(page: Page, on: { field: string; tick: string; menu: string }) {
  await page.evaluate(() => {
    const times: number[] = []
    Object.assign(globalThis, { times })
    const time = ({ timeStamp }: Event) => {
      const drawn = new MessageChannel()
      drawn.port1.addEventListener('message', () => times.push(performance.now() - timeStamp))
      drawn.port1.start()
      requestAnimationFrame(() => drawn.port2.postMessage(null))
    }
    for (const kind of ['keydown', 'pointerdown']) addEventListener(kind, time, { capture: true })
  })
  for (let round = 0; round < ROUNDS; round += 1) {
    await page.locator(on.field).first().click()
    await page.keyboard.press('a')
    await page.locator(on.tick).first().click()
    await page.locator(on.menu).first().click()
    await page.waitForTimeout(50)
    await page.keyboard.press('Escape')
  }
  return page.evaluate(() => Math.max(...(globalThis as unknown as { times: number[] }).times))
}
