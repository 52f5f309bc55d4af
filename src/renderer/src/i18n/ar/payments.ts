/*
 * Assembles the Arabic payments texts from the parts beside it and adds two of its own;
 * listSeparator joins names with the Arabic comma and a space.
 */
import type { Arabic } from '../arabic.ts'
import type { payments as french } from '../fr/payments.ts'
import { due } from './payments/dues.ts'
import { family, find } from './payments/family.ts'
import { method } from './payments/method.ts'
import { pay } from './payments/pay.ts'
import { receipt, receipts } from './payments/receipt.ts'

export const payments: Arabic<typeof french> = {
  unpaid: { count: 'الأسر المتأخرة:' },
  listSeparator: '، ',
  due,
  method,
  pay,
  receipt,
  receipts,
  family,
  find,
}
