/*
 * Arabic texts for a family's payment summary and for the search that finds the family. Both
 * French types are renamed on import, so they cannot clash with the constants exported here.
 */
import type { Arabic } from '../../arabic.ts'
import type { family as french, find as frenchFind } from '../../fr/payments/family.ts'

/**
 * Labels that end in a colon introduce a list set after them.
 */
export const family: Arabic<typeof french> = {
  title: 'أداءات الأسرة',
  pay: 'تسجيل أداء',
  today: 'المتأخر إلى اليوم',
  next: 'القادم',
  receipt: 'آخر وصل',
  followUp: 'آخر اتصال',
  nothingLate: 'لا شيء متأخر',
  lateSince: 'منذ',
  lateMonths: 'الأشهر:',
  lateFees: 'واجب التسجيل:',
  nothingNext: 'لا شيء آخر للأداء',
}

export const find: Arabic<typeof frenchFind> = {
  label: 'أسرة أو تلميذ أو هاتف',
  placeholder: 'الاسم أو الهاتف',
  hint: 'اكتب اسم أسرة أو تلميذ، أو رقم هاتف.',
  results: 'الأسر الموجودة',
  none: 'لم يتم العثور على أي أسرة',
  late: 'متأخرة',
  pay: 'لتسجيل الأداء',
}
