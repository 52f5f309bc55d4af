import { afterAll, beforeAll, expect, test } from 'vitest'

import { Desk } from './desk.ts'
import { Pages } from './pages.ts'

let pages: Pages
beforeAll(async () => {
  pages = await Pages.open()
})
afterAll(() => pages.close())

test('a document goes from the host’s handlers to a page of its own and to the printer', async () => {
  const desk = new Desk(pages)
  await desk.call('print.calibration', {
    printer: { name: 'Ticket', paper: 'ticket80', mode: 'measured' },
  })
  expect(desk.printed.map(({ printer }) => printer)).toEqual(['Ticket'])
  await desk.close()
})
