import type {
  CashDayView,
  CashStatus,
  CashTotals,
  CloseView,
  MovementView,
} from '../../answers/cash.ts'
import type { ReceiptSummary, ReceiptView } from '../../answers/receipts.ts'
import type { MonthSums, PayerStatement } from '../../answers/reports.ts'
import { ADMIN, answer, BOTH, channel } from '../access.ts'
import { AMOUNT_MAX_C, CASH_MAX_C, RECEIPT_LINES_MAX } from '../limits.ts'
import {
  cashC,
  clientId,
  id,
  listOf,
  month,
  nothing,
  paperReceipt,
  payAhead,
  paymentMethod,
  positiveC,
  strict,
  wholeNumber,
} from '../rules.ts'

/** Payments and their receipts, the cash box, and what the month and the families add up to. */
export const moneyRows = {
  'pay.create': channel(
    'data',
    BOTH,
    strict({
      payerId: id,
      dueIds: listOf(id, RECEIPT_LINES_MAX),
      paper: paperReceipt.nullable(),
      method: paymentMethod.optional(),
      ahead: listOf(payAhead, RECEIPT_LINES_MAX).min(1).optional(),
      totalC: wholeNumber(0, RECEIPT_LINES_MAX * AMOUNT_MAX_C).optional(),
      clientId,
    }).refine(({ dueIds, ahead }) => dueIds.length > 0 || ahead !== undefined),
    answer<ReceiptView>(),
  ),
  'receipt.get': channel('data', BOTH, strict({ receiptId: id }), answer<ReceiptView>()),
  'receipt.find': channel(
    'data',
    BOTH,
    strict({ year: wholeNumber(2000, 2099), no: id }),
    answer<ReceiptView>(),
  ),
  'receipt.ofPayer': channel('data', BOTH, strict({ payerId: id }), answer<ReceiptSummary[]>()),
  'receipt.reverse': channel(
    'data',
    BOTH,
    strict({ receiptId: id, reasonId: id, clientId }),
    answer<ReceiptView>(),
  ),

  'cash.status': channel('data', BOTH, nothing, answer<CashStatus>()),
  'cash.start': channel('data', ADMIN, strict({ openingC: cashC, clientId }), answer<CashStatus>()),
  'cash.today': channel('data', BOTH, nothing, answer<CashDayView>()),
  'cash.expected': channel('data', ADMIN, nothing, answer<CashDayView & CashTotals>()),
  'cash.expense': channel(
    'data',
    BOTH,
    strict({ expenseKindId: id, amountC: positiveC, clientId }),
    answer<MovementView>(),
  ),
  'cash.cancelExpense': channel(
    'data',
    BOTH,
    strict({ movementId: id, reasonId: id, clientId }),
    answer<MovementView>(),
  ),
  'cash.collect': channel(
    'data',
    ADMIN,
    strict({ amountC: wholeNumber(1, CASH_MAX_C), clientId }),
    answer<MovementView>(),
  ),
  'cash.close': channel('data', BOTH, strict({ countedC: cashC, clientId }), answer<CloseView>()),
  'cash.getClose': channel('data', BOTH, strict({ closeId: id }), answer<CloseView>()),
  'cash.closeMovements': channel('data', ADMIN, strict({ closeId: id }), answer<MovementView[]>()),
  'cash.closes': channel('data', ADMIN, nothing, answer<CloseView[]>()),

  'reports.month': channel('data', BOTH, strict({ month }), answer<MonthSums>()),
  'reports.familyStatement': channel(
    'data',
    BOTH,
    strict({ payerId: id }),
    answer<PayerStatement>(),
  ),
}
