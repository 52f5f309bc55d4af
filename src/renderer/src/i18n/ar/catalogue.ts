import type { Arabic } from '../arabic.ts'
import type { catalogue as french } from '../fr/catalogue.ts'

export const catalogue: Arabic<typeof french> = {}
