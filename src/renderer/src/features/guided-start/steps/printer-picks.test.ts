/*
 * Checks the way from saved printers to picks, which picks still count as open, and the way back
 * from picks to settings.
 */
import { expect, test } from 'vitest'

import type { PrintSettings } from '../../../../../shared/answers/core.ts'
import { firstPicks, printersOf, unanswered } from './printer-picks.ts'

/**
 * The office mode differs on purpose from the one printersOf writes, so the tests can tell a
 * rebuilt office printer from a kept one.
 */
const SAVED: PrintSettings = {
  office: { name: 'Bureau', paper: 'a5', mode: 'measured' },
  ticket: { name: 'Ticket', paper: 'a5', mode: 'fixed_80x297' },
}

test('the paper and the ticket printer count as unanswered until their step was confirmed', () => {
  // The office printer has a name, so its paper matters; a5 and null are the defaults that count
  // as no answer before confirmation.
  const print = { ...SAVED, ticket: null }
  expect(unanswered(firstPicks(print, false))).toEqual({ office: false, paper: true, ticket: true })
  expect(unanswered(firstPicks(print, true))).toEqual({
    office: false,
    paper: false,
    ticket: false,
  })
})

test('a ticket printer keeps its settings until another one takes its place', () => {
  const picks = firstPicks(SAVED, true)
  // The office entry is built anew, so 'measured' turns into 'printer_default' even though name
  // and paper stay.
  const office = { name: 'Bureau', paper: 'a5', mode: 'printer_default' }
  expect(printersOf(picks, SAVED)).toEqual({ office, ticket: SAVED.ticket })
  // A new name must not inherit 'fixed_80x297' from the old ticket printer.
  expect(printersOf({ ...picks, ticket: 'Rouleau' }, SAVED).ticket).toEqual({
    name: 'Rouleau',
    paper: 'ticket80',
    mode: 'measured',
  })
  expect(printersOf({ ...picks, office: null, ticket: null }, SAVED)).toEqual({
    office: null,
    ticket: null,
  })
})
