/*
 * Arabic texts for the search palette, its results and its quick actions.
 */
import type { Arabic } from '../../arabic.ts'
import type { palette as french } from '../../fr/shell/palette.ts'

/**
 * noneWithReceipts also mentions receipts, so it fits only a search that covered them.
 */
export const palette: Arabic<typeof french> = {
  hint: 'الاسم أو الهاتف أو رقم الوصل',
  open: 'للفتح',
  results: 'النتائج',
  receipts: 'الوصولات',
  families: 'الأسر',
  students: 'التلاميذ',
  actions: 'الإجراءات',
  none: 'لم يتم العثور على أي أسرة',
  noneWithReceipts: 'لم يتم العثور على أي أسرة أو وصل',
  newFamily: 'أسرة جديدة',
  closeDay: 'إغلاق الصندوق',
  session: 'تسجيل حصة',
}
