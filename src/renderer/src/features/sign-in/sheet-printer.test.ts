/*
 * Checks which printer is offered first for the recovery sheet and which setting a chosen printer
 * gets.
 */
import { expect, test } from 'vitest'

import type { PrinterSetting } from '../../../../shared/types/rules.ts'
import { offeredPrinter, settingFor } from './sheet-printer.ts'

const office: PrinterSetting = { name: 'Bureau', paper: 'a4_two_a5', mode: 'printer_default' }
const ticket: PrinterSetting = { name: 'Ticket', paper: 'ticket80', mode: 'measured' }
/**
 * Only 'PDF' counts as the system's default, so a list without it has no default at all.
 */
const installed = (...names: string[]) =>
  names.map((name) => ({ name, displayName: name, isDefault: name === 'PDF' }))

// In the last case a ticket printer is both installed and saved, yet the offer stays empty: only
// the office printer and the system default are considered.
test.each([
  ['the office printer', ['PDF', 'Bureau'], office, 'Bureau'],
  ['the system’s own once the office printer is gone', ['Ticket', 'PDF'], office, 'PDF'],
  ['the system’s own while none was saved', ['Ticket', 'PDF'], null, 'PDF'],
  ['none when nothing tells which', ['Ticket'], office, ''],
])('%s is offered first', (_, names, saved, offered) => {
  expect(offeredPrinter(installed(...names), { office: saved, ticket })).toBe(offered)
})

test('the sheet prints with a printer’s saved setting, else on A5 with the printer’s default', () => {
  // toBe asks for the saved object itself, toEqual for a newly built one.
  expect(settingFor('Bureau', { office, ticket })).toBe(office)
  expect(settingFor('Ticket', { office, ticket })).toBe(ticket)
  expect(settingFor('PDF', { office, ticket })).toEqual({
    name: 'PDF',
    paper: 'a5',
    mode: 'printer_default',
  })
})
