/*
 * Gathers the teachers namespace from four modules, with modes and modeHints as siblings of terms.
 */
import { pay } from './teachers/pay.ts'
import { sessions } from './teachers/sessions.ts'
import { statement } from './teachers/statement.ts'
import { modeHints, modes, terms } from './teachers/terms.ts'

export const teachers = {
  sessions,
  terms,
  modes,
  modeHints,
  pay,
  statement,
} as const
