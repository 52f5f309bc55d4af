import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'

import { barriers, overflow } from './pages.ts'

/** Reaches a control as somebody without a mouse does. */
export async function tabTo(target: Locator, key = 'Tab') {
  await target.waitFor()
  const page = target.page()
  // Found once: looking it up by its name at every stop takes longer than all the rest.
  const control = (await target.elementHandle())!
  for (let stop = 0; stop < 60; stop += 1) {
    if (await control.evaluate((element) => element === document.activeElement)) return
    await page.keyboard.press(key)
  }
  throw new Error(`${key} doesn't reach ${String(target)}`)
}

/** Each click is a fifth of a second after the last by the mouse's clock, however slow the PC is. */
export async function clickInHaste(...targets: Locator[]) {
  const page = targets[0]!.page()
  const mouse = await page.context().newCDPSession(page)
  let timestamp = Date.now() / 1000
  for (const target of targets) {
    await target.hover()
    const { x, y, width, height } = (await target.boundingBox())!
    const click = { x: x + width / 2, y: y + height / 2, button: 'left', clickCount: 1 } as const
    for (const type of ['mousePressed', 'mouseReleased'] as const) {
      await mouse.send('Input.dispatchMouseEvent', { type, timestamp, ...click })
    }
    timestamp += 0.2
  }
}

/** Nobody is barred, also at twice the size in the smallest window. */
export async function expectOpenToAll(page: Page) {
  expect(await barriers(page)).toEqual([])
  const size = page.viewportSize()!
  await page.setViewportSize({ width: 512, height: 320 })
  expect(await overflow(page)).toBe(0)
  await page.setViewportSize(size)
}

/** As a person reads it: without the marks that isolate names and numbers. */
export const textOf = async (place: Locator) =>
  (await place.innerText()).replace(/[\u2066-\u2069]/g, '')
