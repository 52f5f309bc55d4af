import type { Arabic } from '../arabic.ts'
import type { setup as french } from '../fr/setup.ts'

export const setup: Arabic<typeof french> = {}
