/*
 * Merges four groups of Arabic texts about people into one flat namespace.
 */
import type { Arabic } from '../arabic.ts'
import type { people as french } from '../fr/people.ts'
import { enrolment } from './people/enrolment.ts'
import { families } from './people/families.ts'
import { family } from './people/family.ts'
import { persons } from './people/persons.ts'

/**
 * With spreads, a key present in two groups silently takes the later group's text.
 */
export const people: Arabic<typeof french> = { ...enrolment, ...families, ...family, ...persons }
