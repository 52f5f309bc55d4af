import type { Arabic } from '../arabic.ts'
import type { payments as french } from '../fr/payments.ts'

export const payments: Arabic<typeof french> = { unpaid: { count: 'الأسر المتأخرة:' } }
