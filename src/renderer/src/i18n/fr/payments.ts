import { due } from './payments/dues.ts'
import { method } from './payments/method.ts'

export const payments = {
  unpaid: { count: 'Familles en retard :' },
  listSeparator: ', ',
  due,
  method,
} as const
