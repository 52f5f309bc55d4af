import type { Arabic } from '../arabic.ts'
import type { settings as french } from '../fr/settings.ts'

export const settings: Arabic<typeof french> = {}
