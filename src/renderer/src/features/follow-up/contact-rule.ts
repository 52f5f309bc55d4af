import { addDays, isIsoDate } from '../../../../shared/dates.ts'
import {
  type ContactHow,
  type ContactOutcome,
  PROMISE_DAYS_MAX,
} from '../../../../shared/types/limits.ts'
import type { Content } from '../../lib/write.ts'

/** A contact as it is noted, whoever it was with. */
export type Contact = Omit<Content<'followUp.note'>, 'payerId'>

export interface TypedContact {
  how: ContactHow | null
  outcome: ContactOutcome | null
  /** Kept while another outcome is chosen, and sent with a promise alone. */
  promisedOn: string
}

export const NOTHING_TYPED: TypedContact = { how: null, outcome: null, promisedOn: '' }

export type ContactProblem =
  | { field: 'how' | 'outcome' }
  | { field: 'promisedOn'; error: 'required' | 'invalid' }

/** The first problem of what was typed, or the contact that it tells of. */
export function checkContact(
  { how, outcome, promisedOn }: TypedContact,
  today: string,
): { problem: ContactProblem } | { contact: Contact } {
  if (!how) return { problem: { field: 'how' } }
  if (!outcome) return { problem: { field: 'outcome' } }
  if (outcome !== 'promised') return { contact: { how, outcome, promisedOn: null } }
  const refuse = (error: 'required' | 'invalid') => ({
    problem: { field: 'promisedOn' as const, error },
  })
  if (promisedOn === '') return refuse('required')
  const fits = isIsoDate(promisedOn) && promisedOn >= today && promisedOn <= lastPromiseDay(today)
  return fits ? { contact: { how, outcome, promisedOn } } : refuse('invalid')
}

export const lastPromiseDay = (today: string) => addDays(today, PROMISE_DAYS_MAX)
