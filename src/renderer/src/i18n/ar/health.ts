import type { Arabic } from '../arabic.ts'
import type { health as french } from '../fr/health.ts'

export const health: Arabic<typeof french> = {}
