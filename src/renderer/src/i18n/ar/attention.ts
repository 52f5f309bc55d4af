import type { Arabic } from '../arabic.ts'
import type { attention as french } from '../fr/attention.ts'

export const attention: Arabic<typeof french> = { home: { newCount: 'الجديد:' } }
