/*
 * Arabic texts for recording a payment, from choosing the months through checking with the family
 * to the receipt. The confirm group says that nothing is recorded yet, and done and already tell a
 * new payment from one that was recorded before.
 */
import type { Arabic } from '../../arabic.ts'
import type { pay as french } from '../../fr/payments/pay.ts'

/**
 * summary.count has six forms: 1 and 2 are spoken by the noun alone, 5 takes the few form and 12
 * the many form, both with the figure. bringsFee exists twice because the one under confirm also
 * names the student. lostAnswer promises that pressing again shows the existing receipt and pays
 * nothing twice, so it holds only while recording can be repeated without effect.
 */
export const pay: Arabic<typeof french> = {
  title: 'تسجيل أداء',
  back: 'العودة إلى الأسرة',
  steps: { label: 'الخطوات', choose: 'الاختيار', check: 'المراجعة', receipt: 'الوصل' },

  months: { title: 'الأشهر والواجبات المستحقة', hint: 'اختر من الأقدم إلى الأحدث.' },
  allLate: 'كل المتأخر',
  ahead: 'أشهر مسبقة',
  aheadMark: 'مسبقا',
  bringsFee: 'يضيف واجب التسجيل <year/>: <amount/>، يؤدى بعد ذلك',
  none: 'لا شيء للأداء',
  noneHint: 'كل شيء مؤدى، ولا يمكن بعد أداء أي شهر مسبقا.',
  keys: '<up/> <down/> للتنقل <space/> للاختيار <enter/> للمتابعة',
  spaceKey: 'المسافة',
  feeHint: 'يختار واجب التسجيل على حدة.',

  paper: 'إدخال وصل ورقي',
  paperRemove: 'إزالة الوصل الورقي',
  paperTitle: 'وصل ورقي',
  paperDate: 'تاريخ الوصل الورقي',
  paperNo: 'الرقم',
  paperHint: 'انقل التاريخ والرقم المكتوبين على وصل الدفتر.',

  summary: {
    title: 'المبلغ المطلوب',
    count_zero: 'لا سطر',
    count_one: 'سطر واحد',
    count_two: 'سطران',
    count_few: '{{count}} أسطر',
    count_many: '{{count}} سطرا',
    count_other: '{{count}} سطر',
    empty: 'اختر ما تؤديه الأسرة.',
  },
  total: 'المجموع',
  next: 'متابعة',
  chooseOne: 'اختر أولا ما سيؤدى.',
  tooMany: 'في الوصل {{max}} سطرا على الأكثر. سجل الباقي في وصل ثان.',

  confirm: {
    title: 'راجع مع الأسرة',
    intro: 'لم يسجل أي شيء بعد.',
    student: 'التلميذ',
    offer: 'العرض',
    month: 'الشهر',
    amount: 'المبلغ',
    bringsFee: 'سيستحق بعد ذلك على <student/> واجب التسجيل <year/>: <amount/>.',
    due: 'المبلغ الذي تتسلمه',
    count: 'احسب المال قبل التأكيد.',
    yes: 'تسجيل الأداء',
    back: 'تعديل',
    lostAnswer:
      'يمكنك أيضا الضغط هنا مرة أخرى: إذا كان الأداء مسجلا من قبل فسيظهر وصله، ولن يؤدى أي شيء مرتين.',
  },

  done: { title: 'تم تسجيل الأداء', finish: 'إنهاء' },
  already: 'كان هذا مؤدى من قبل بهذا الوصل. لم يسجل أي أداء جديد.',
  payer: 'الأسرة:',
}
