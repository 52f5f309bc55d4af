import type { Arabic } from '../arabic.ts'
import type { cash as french } from '../fr/cash.ts'
import { kinds } from './cash/kinds.ts'

export const cash: Arabic<typeof french> = { kinds }
