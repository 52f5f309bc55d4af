import type { DataModule } from '../module.ts'
import { cancelExpense, collectCash, recordExpense, startCash } from './box.ts'
import { cashDayView, cashStatusOf, expectedDayView } from './cash-views.ts'
import { closeCashDay, closesOf, closeView } from './close.ts'
import { movementsOf } from './movements.ts'

/** The cash box: each day's movements, and the blind count that ends it. */
export const cashModule = {
  name: 'cash',
  handlers: {
    'cash.status': (_, ctx) => cashStatusOf(ctx),
    'cash.today': (_, ctx) => cashDayView(ctx),
    'cash.expected': (_, ctx) => expectedDayView(ctx),
    'cash.start': startCash,
    'cash.expense': recordExpense,
    'cash.cancelExpense': cancelExpense,
    'cash.collect': collectCash,
    'cash.close': closeCashDay,
    'cash.getClose': ({ closeId }, ctx) => closeView(ctx.db, closeId),
    'cash.closeMovements': ({ closeId }, ctx) =>
      movementsOf(ctx, closeView(ctx.db, closeId).cashPeriodId),
    'cash.closes': (_, ctx) => closesOf(ctx.db),
  },
} satisfies DataModule
