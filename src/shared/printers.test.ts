/*
 * Pins which of two printer settings lays out a ticket. toBe compares by identity, so the very
 * object passed in must come back, not an equal copy.
 */
import { expect, test } from 'vitest'

import { ticketLayout } from './printers.ts'
import type { PrinterSetting } from './types/rules.ts'

test('a ticket printer that is also the office printer uses the office’s paper, unless that is a roll', () => {
  const ticket: PrinterSetting = { name: 'HP', paper: 'ticket80', mode: 'measured' }
  const office: PrinterSetting = { name: 'HP', paper: 'a5', mode: 'printer_default' }
  const roll: PrinterSetting = { ...office, paper: 'ticket80' }

  expect(ticketLayout(ticket, office)).toBe(office)
  expect(ticketLayout(ticket, roll)).toBe(ticket)
  // Names are compared exactly: a difference in case makes it another printer.
  expect(ticketLayout(ticket, { ...office, name: 'hp' })).toBe(ticket)
  expect(ticketLayout(ticket, null)).toBe(ticket)
  expect(ticketLayout(null, office)).toBeNull()
})
