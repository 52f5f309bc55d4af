import { due } from './payments/dues.ts'
import { family, find } from './payments/family.ts'
import { method } from './payments/method.ts'
import { pay } from './payments/pay.ts'
import { receipt, receipts } from './payments/receipt.ts'

export const payments = {
  unpaid: { count: 'Familles en retard :' },
  listSeparator: ', ',
  due,
  method,
  pay,
  receipt,
  receipts,
  family,
  find,
} as const
