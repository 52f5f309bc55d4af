import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/catalogue/prices.ts'

export const prices: Arabic<typeof french.prices> = {
  title: 'التعريفات',
  change: 'تغيير التعريفة',
  today: 'تعريفة اليوم',
  none: 'لا توجد',
  readOnly: 'الإدارة هي من يحدد التعريفات.',
  amountField: 'التعريفة الجديدة',
  amountHint: 'مثلا 350 أو 350,50',
  fromField: 'ابتداء من',
  fromYearStart: 'بداية السنة الدراسية',
  fromHint: 'تبقى التعريفة السابقة إلى اليوم الذي قبله.',
  keeps: 'هذه التعريفة للتسجيلات التي تبدأ يوم <date/> أو بعده. يحتفظ التلاميذ المسجلون بثمنهم.',
  save: 'حفظ التعريفة',
  saved: 'تم حفظ التعريفة.',
  history: 'التعريفات عبر الزمن',
  unsaved: 'قبل الحفظ',
  fromDay: 'ابتداء من {{date}}',
  since: 'منذ {{date}}',
  between: 'من {{from}} إلى {{until}}',
  enteredAt: 'تاريخ الإدخال',
  inForce: 'حاليا',
  coming: 'لاحقا',
  past: 'سابقا',
}

export const fees: Arabic<typeof french.fees> = {
  title: 'واجب التسجيل',
  today: 'واجب اليوم',
  none: 'لا يوجد',
  readOnly: 'الإدارة هي من يحدد واجب التسجيل.',
  amountField: 'الواجب الجديد',
  fromHint:
    'يحسب هذا الواجب حالا على كل تلميذ معني. بعد ذلك لا تلغيه إلا الإدارة، واحدا واحدا. مع 0 لا يبقى أي واجب.',
  save: 'حفظ الواجب',
  saved: 'تم حفظ واجب التسجيل.',
  history: 'واجب التسجيل عبر الزمن',
  noFee: 'بدون واجب',
}

export const units: Arabic<typeof french.units> = {
  month: 'درهم في الشهر',
  once: 'درهم مرة واحدة',
  year: 'درهم في السنة',
}
