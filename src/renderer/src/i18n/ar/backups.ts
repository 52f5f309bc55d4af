import type { Arabic } from '../arabic.ts'
import type { backups as french } from '../fr/backups.ts'

export const backups: Arabic<typeof french> = {}
