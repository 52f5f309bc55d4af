import type { Arabic } from '../arabic.ts'
import type { cash as french } from '../fr/cash.ts'

export const cash: Arabic<typeof french> = {}
