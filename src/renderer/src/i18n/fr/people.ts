import { families } from './people/families.ts'
import { family } from './people/family.ts'
import { persons } from './people/persons.ts'

export const people = { ...families, ...family, ...persons } as const
