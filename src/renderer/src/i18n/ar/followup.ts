import type { Arabic } from '../arabic.ts'
import type { followup as french } from '../fr/followup.ts'

export const followup: Arabic<typeof french> = {}
