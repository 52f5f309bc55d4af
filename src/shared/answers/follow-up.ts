import type { Role } from '../types/access.ts'
import type { ContactHow, ContactOutcome, Language } from '../types/limits.ts'

export interface ContactView {
  id: number
  payerId: number
  how: ContactHow
  outcome: ContactOutcome
  promisedOn: string | null
  atMs: number
  on: string
  by: { name: string; role: Role } | null
}

/** A message ready to be pasted. */
export interface Reminder {
  language: Language
  text: string
}

export interface FollowUpSettings {
  /** How many days after its first day a due is late. */
  graceDays: number
  templates: Record<Language, string>
}
