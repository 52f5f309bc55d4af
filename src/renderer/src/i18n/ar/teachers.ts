/*
 * Gathers the Arabic texts about teachers; terms.ts supplies three groups, which sit side by side
 * here rather than nested.
 */
import type { Arabic } from '../arabic.ts'
import type { teachers as french } from '../fr/teachers.ts'
import { pay } from './teachers/pay.ts'
import { sessions } from './teachers/sessions.ts'
import { statement } from './teachers/statement.ts'
import { modeHints, modes, terms } from './teachers/terms.ts'

export const teachers: Arabic<typeof french> = {
  sessions,
  terms,
  modes,
  modeHints,
  pay,
  statement,
}
