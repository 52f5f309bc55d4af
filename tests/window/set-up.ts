import { afterAll, afterEach, beforeAll } from 'vitest'

import { Desk } from './desk.ts'
import { Pages } from './pages.ts'

/**
 * The browser is all that the tests of a file share. Each one opens its own desks and pages, by
 * itself or in a `beforeEach`, and they are closed behind it, however it ends.
 */
export let pages: Pages
const desks: Desk[] = []

/** A program that has just been installed. */
export function openDesk(): Desk {
  const desk = new Desk(pages)
  desks.push(desk)
  return desk
}

beforeAll(async () => {
  pages = await Pages.open()
})
afterEach(async () => {
  await pages.closeShown()
  await Promise.all(desks.splice(0).map((desk) => desk.close()))
})
afterAll(() => pages.close())
