/*
 * Sends a calibration page through the desk and checks that exactly one print, for the named
 * printer, is recorded.
 */
import { expect, test } from 'vitest'

import { openDesk } from './set-up.ts'

test('a document goes from the host’s handlers to a page of its own and to the printer', async () => {
  const desk = openDesk()
  await desk.call('print.calibration', {
    printer: { name: 'Ticket', paper: 'ticket80', mode: 'measured' },
  })
  expect(desk.printed.map(({ printer }) => printer)).toEqual(['Ticket'])
})
