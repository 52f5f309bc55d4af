import type { Arabic } from '../arabic.ts'
import type { auth as french } from '../fr/auth.ts'

export const auth: Arabic<typeof french> = {}
