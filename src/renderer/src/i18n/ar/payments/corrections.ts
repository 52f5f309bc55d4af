/*
 * Arabic texts for correcting an amount due, cancelling it, or changing an agreed price. The fix
 * and cancel groups word the two acts apart: one replaces the amount, the other is announced as
 * impossible to undo.
 */
import type { Arabic } from '../../arabic.ts'
import type { admin as french } from '../../fr/payments/corrections.ts'

/**
 * In changedFrom the price and date tags mark where values go. The type accepts whatever string
 * stands here, so a misspelt tag still compiles.
 */
export const admin: Arabic<typeof french> = {
  month: 'شهر أو واجب تسجيل',
  noOpen: 'لم يعد لهذا التسجيل أي مبلغ مستحق.',
  chooseMonth: 'اختر شهرا أو واجب تسجيل.',
  reason: 'السبب',
  reasonChoose: 'اختر سببا',
  fix: {
    title: 'تصحيح مبلغ مستحق',
    body: 'يحل المبلغ الجديد محل القديم.',
    amount: 'المبلغ الجديد',
    yes: 'تصحيح المبلغ',
  },
  cancel: {
    title: 'إلغاء مبلغ مستحق',
    body: 'لن تؤديه الأسرة بعد الآن، ولا يمكن التراجع عن ذلك.',
    yes: 'إلغاء المبلغ',
  },
  price: {
    title: 'تغيير الثمن المتفق عليه',
    body: 'تحتفظ الأشهر المؤداة أو المستحقة بثمنها.',
    from: 'ابتداء من شهر',
    current: 'الثمن الحالي',
    list: 'تعريفة هذا الشهر',
    amount: 'الثمن الجديد في الشهر',
    reason: 'سبب ثمن أقل',
    reasonNone: 'بدون: ثمن التعريفة',
    yes: 'تغيير الثمن',
    changed: 'تم تغيير الثمن',
    changedFrom: '<price/> في الشهر ابتداء من <date/>',
  },
}
