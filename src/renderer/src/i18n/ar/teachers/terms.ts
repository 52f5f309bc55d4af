/*
 * Arabic texts for the agreements on a teacher's pay: the list, the form for a new one, and the
 * names and explanations of the ways to pay.
 */
import type { Arabic } from '../../arabic.ts'
import type {
  modeHints as frenchModeHints,
  modes as frenchModes,
  terms as french,
} from '../../fr/teachers/terms.ts'

/**
 * intro gives the rule: an agreement holds from its day until a later one follows. So archiving a
 * teacher ends nothing, and archivedInForce advises adding an agreement without pay. The hints
 * show decimals with a comma, as in 12,5.
 */
export const terms: Arabic<typeof french> = {
  title: 'اتفاقات الأجر',
  open: 'اتفاقات الأجر',
  intro: 'يسري كل اتفاق ابتداء من يومه إلى أن يأتي اتفاق بعده.',
  archivedInForce:
    'هذا الأستاذ في الأرشيف، لكن أحد الاتفاقات ما زال ساريا. لإيقافه أضف اتفاقا بدون أجر.',
  none: 'لا يوجد أي اتفاق بعد.',
  saved: 'تم حفظ الاتفاق. أجور الأشهر المعنية محينة.',
  new: 'اتفاق جديد',
  for: 'من أجل',
  monthly: 'الشهر، لكل الأفواج',
  mode: 'الأجر',
  value: 'المبلغ',
  from: 'ابتداء من',
  state: 'الحالة',
  states: { inForce: 'سار', coming: 'قادم', past: 'سابق' },
  form: {
    title: 'اتفاق جديد',
    for: 'من أجل',
    choose: 'اختر فوجا أو الشهر',
    hisGroups: 'أفواجه',
    otherGroups: 'أفواج أخرى',
    mode: 'طريقة أداء الأجر',
    rate: 'النسبة المئوية',
    rateHint: 'مثلا 40 أو 12,5',
    amount: 'المبلغ بالدرهم',
    amountHint: 'مثلا 120 أو 120,50',
    from: 'ابتداء من',
    fromYearStart: 'بداية السنة الدراسية',
    back: 'رجوع',
    save: 'حفظ الاتفاق',
  },
}

/**
 * Keys are shared with modeHints, so one value finds both name and explanation.
 */
export const modes: Arabic<typeof frenchModes> = {
  percent: 'نسبة مئوية',
  per_student: 'عن كل تلميذ',
  per_session: 'عن كل حصة',
  per_hour: 'بالساعة',
  monthly: 'مبلغ ثابت',
  none: 'بدون أجر',
}

export const modeHints: Arabic<typeof frenchModeHints> = {
  percent: 'جزء من كل شهر مؤدى عن تلميذ في الفوج',
  per_student: 'هذا المبلغ عن كل شهر مؤدى لتلميذ في الفوج',
  per_session: 'هذا المبلغ عن كل حصة مسجلة',
  per_hour: 'هذا المبلغ عن كل ساعة من الحصص المسجلة',
  monthly: 'هذا المبلغ كل شهر، كيفما كان عمل أفواجه',
  none: 'لا يكسب شيئا ابتداء من هذا اليوم.',
}
