import { receiptByNumber, receiptsOfPayer, receiptView } from '../lookup/receipt-views.ts'
import type { DataModule } from '../module.ts'
import { cancelReceipt } from './cancellation.ts'
import { takePayment } from './payment.ts'

/** Payments, each with its receipt. A receipt is never changed: it stands or is cancelled whole. */
export const receiptsModule = {
  name: 'receipts',
  handlers: {
    'pay.create': takePayment,
    'receipt.reverse': cancelReceipt,
    'receipt.get': ({ receiptId }, ctx) => receiptView(ctx.db, receiptId),
    'receipt.find': ({ year, no }, ctx) => receiptByNumber(ctx.db, year, no),
    'receipt.ofPayer': ({ payerId }, ctx) => receiptsOfPayer(ctx.db, payerId),
  },
} satisfies DataModule
