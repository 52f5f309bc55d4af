import { afterAll, beforeAll, expect, test } from 'vitest'

import { Desk } from './desk.ts'
import { Pages } from './pages.ts'

let pages: Pages
beforeAll(async () => {
  pages = await Pages.open()
})
afterAll(() => pages.close())

test('a page asks the real host, and what it prints is drawn by a page of its own', async () => {
  const desk = new Desk(pages)
  const page = await pages.show('index.html', desk)
  await page.close()
  await desk.call('print.calibration', {
    printer: { name: 'Ticket', paper: 'ticket80', mode: 'measured' },
  })
  expect(desk.printed.map(({ printer }) => printer)).toEqual(['Ticket'])
  await desk.close()
})
