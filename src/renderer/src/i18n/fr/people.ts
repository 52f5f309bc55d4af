import { persons } from './people/persons.ts'

export const people = { ...persons } as const
