import { admin } from './payments/corrections.ts'
import { due } from './payments/dues.ts'
import { family, find } from './payments/family.ts'
import { method } from './payments/method.ts'
import { pay } from './payments/pay.ts'
import { receipt, receipts } from './payments/receipt.ts'
import { unpaid } from './payments/unpaid.ts'

export const payments = {
  due,
  method,
  pay,
  receipt,
  receipts,
  family,
  find,
  admin,
  unpaid,
} as const
