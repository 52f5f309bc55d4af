import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/import/outcome.ts'

export const run: Arabic<typeof french.run> = {
  open: 'استيراد اللائحة',
  openPartial: 'استيراد باقي الأسطر',
  backupFirst: 'تنشأ نسخة احتياطية قبل ذلك مباشرة.',
  states: {
    blocked: 'صحح أولا الأسطر الحمراء.',
    partial: 'الأسطر التي تحتاج إلى تصحيح تبقى جانبا.',
    ready: 'كل الأسطر جاهزة.',
    nothingNew: 'كل شيء مسجل من قبل.',
  },
  title: 'هل تريد استيراد هذه اللائحة؟',
  backup: 'تنشأ أولا نسخة احتياطية: يمكنك العودة إليها.',
  adds: 'ما سيضاف',
  kept: 'ما هو مسجل من قبل لا يتغير.',
  keptOut_zero: 'لن يترك أي سطر جانبا.',
  keptOut_one: 'سيبقى سطر واحد جانبا.',
  keptOut_two: 'سيبقى سطران جانبا.',
  keptOut_few: 'ستبقى <count/> أسطر جانبا.',
  keptOut_many: 'سيبقى <count/> سطرا جانبا.',
  keptOut_other: 'سيبقى <count/> سطر جانبا.',
  back: 'رجوع',
  confirm: 'استيراد',
}

export const result: Arabic<typeof french.result> = {
  title: 'تم استيراد اللائحة',
  intro: 'الأسر مسجلة مع أشهرها المستحقة.',
  counts: 'ما تم استيراده',
  backup: 'النسخة الاحتياطية التي سبقت الاستيراد',
  keptOut_zero: 'لم يبق أي سطر جانبا',
  keptOut_one: 'بقي سطر واحد جانبا',
  keptOut_two: 'بقي سطران جانبا',
  keptOut_few: 'بقيت <count/> أسطر جانبا',
  keptOut_many: 'بقي <count/> سطرا جانبا',
  keptOut_other: 'بقي <count/> سطر جانبا',
  fixHow: 'احفظها، ثم صححها في Excel، ثم استورد ذلك الملف: لن يتكرر أي شيء.',
  families: 'عرض الأسر',
  unpaid: 'عرض المتأخرات',
  again: 'استيراد ملف آخر',
}

export const rowsToFix: Arabic<typeof french.rowsToFix> = {
  save: 'حفظ الأسطر التي تحتاج إلى تصحيح',
}

export const saved: Arabic<typeof french.saved> = {
  saved: 'تم حفظ الملف.',
  cancelled: 'لم يحفظ أي شيء.',
}
