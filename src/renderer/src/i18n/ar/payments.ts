import type { Arabic } from '../arabic.ts'
import type { payments as french } from '../fr/payments.ts'
import { due } from './payments/dues.ts'
import { method } from './payments/method.ts'

export const payments: Arabic<typeof french> = {
  unpaid: { count: 'الأسر المتأخرة:' },
  listSeparator: '، ',
  due,
  method,
}
