/*
 * Arabic words for one amount due; those before a date, such as lateSince, hold no placeholder, so
 * the date goes beside them.
 */
import type { Arabic } from '../../arabic.ts'
import type { due as french } from '../../fr/payments/dues.ts'

export const due: Arabic<typeof french> = {
  fee: 'واجب التسجيل',
  course: 'تكوين كامل',
  from: 'من',
  to: 'إلى',
  lateSince: 'متأخر منذ',
  lateFrom: 'يصير متأخرا ابتداء من',
  startsOn: 'يبدأ في',
  paid: 'مؤدى',
  paidBy: 'مؤدى بالوصل',
}
