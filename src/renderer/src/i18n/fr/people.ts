/*
 * Merges four sets of texts into the people namespace; for a repeated top-level key, the last
 * spread wins.
 */
import { enrolment } from './people/enrolment.ts'
import { families } from './people/families.ts'
import { family } from './people/family.ts'
import { persons } from './people/persons.ts'

export const people = { ...enrolment, ...families, ...family, ...persons } as const
