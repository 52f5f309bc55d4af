import type { Arabic } from '../arabic.ts'
import type { people as french } from '../fr/people.ts'

export const people: Arabic<typeof french> = {}
