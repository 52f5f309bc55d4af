/*
 * Arabic texts for the rules on money: how months and the yearly fee are charged, which ways of
 * paying are accepted, when an expense is reported, and when a family counts as late and what it
 * is then sent. Three of the groups, billing, payments and followUp, carry their own message for a
 * successful save.
 */
import type { Arabic } from '../../arabic.ts'
import type {
  billing as frenchBilling,
  expense as frenchExpense,
  followUp as frenchFollowUp,
  methods as frenchMethods,
  payments as frenchPayments,
} from '../../fr/settings/months.ts'

/**
 * newOnly states the rule a change must respect: switching between calendar months and months
 * counted from the enrolment day touches new enrolments only. fee.locked says likewise that the
 * school year's first month is fixed once a fee has become due.
 */
export const billing: Arabic<typeof frenchBilling> = {
  title: 'الأشهر وواجب التسجيل',
  intro: 'متى يبدأ الشهر، وما يطلب كل سنة',
  saved: 'تم حفظ الأشهر والواجبات.',
  calendar: {
    title: 'بداية الأشهر',
    switch: 'الحساب بأشهر التقويم',
    how: 'من اليوم الأول إلى آخر يوم في الشهر. وإلا تبدأ الأشهر من يوم التسجيل.',
    firstMonth: 'الشهر الأول إذا كان قد بدأ',
    prorata: 'يؤدى حسب الأيام الباقية',
    full: 'يؤدى كاملا',
    newOnly: 'يسري هذا الاختيار على التسجيلات الجديدة. وتحتفظ الأخرى بأشهرها.',
  },
  fee: {
    title: 'واجب التسجيل',
    switch: 'طلب واجب التسجيل كل سنة',
    month: 'تبدأ السنة الدراسية في',
    how: 'يحدد المبلغ لكل عرض في صفحة العروض.',
    locked: 'لا يتغير الشهر بعد أن يصبح واجب مستحقا.',
  },
  ahead: {
    title: 'الأشهر المؤداة مسبقا',
    months: 'عدد الأشهر المقبولة مسبقا',
    off: 'لا شيء',
    how: 'زيادة على الشهر الجاري، عندما تطلب الأسرة ذلك.',
  },
}

export const payments: Arabic<typeof frenchPayments> = {
  title: 'الأداءات والمصاريف',
  intro: 'ما يمكن قبوله في الاستقبال، وما تريد الإدارة أن تراه',
  saved: 'تم حفظ الأداءات والمصاريف.',
}

/**
 * banksHint breaks off where the words in banks complete the sentence, so the two must be shown
 * together and in that order; banksWhenOn is a full sentence.
 */
export const methods: Arabic<typeof frenchMethods> = {
  title: 'طرق الأداء',
  intro: 'تقترح عندما تؤدي الأسرة',
  cash: 'نقدا',
  always: 'دائما',
  cheque: 'الشيكات',
  chequeHint: 'مع البنك ورقم الشيك',
  transfer: 'التحويلات البنكية',
  transferHint: 'مع مرجع التحويل',
  banksHint: 'توجد الأبناك في',
  banks: 'صفحة العروض',
  banksWhenOn: 'تختار الأبناك بعد ذلك في صفحة العروض.',
}

/**
 * The ceiling only triggers a report, it does not block the expense; an empty field means no
 * report.
 */
export const expense: Arabic<typeof frenchExpense> = {
  title: 'سقف المصاريف',
  amount: 'أخبرني بكل مصروف يتجاوز',
  hint: 'يسجل المصروف على كل حال. اترك الخانة فارغة إذا كنت لا تريد أي إخبار.',
}

/**
 * grace.some_zero repeats none, so zero days reads the same through either key. With 3 days the
 * few form is used, with 15 the many form, where the noun changes. The keys under placeholders
 * keep their French spelling, as the type demands, and only their descriptions are Arabic. The two
 * entries under languages each stay in their own language.
 */
export const followUp: Arabic<typeof frenchFollowUp> = {
  title: 'التأخر والتذكير',
  intro: 'متى تعتبر الأسرة متأخرة، وما يكتب لها',
  saved: 'تم حفظ التأخر والتذكير.',
  card: 'التذكير بالأداء',
  grace: {
    days: 'المهلة قبل التأخر',
    none: 'يعتبر الشهر متأخرا من يومه الأول.',
    some_zero: 'يعتبر الشهر متأخرا من يومه الأول.',
    some_one: 'يعتبر الشهر متأخرا بعد يوم واحد.',
    some_two: 'يعتبر الشهر متأخرا بعد يومين.',
    some_few: 'يعتبر الشهر متأخرا بعد {{count}} أيام.',
    some_many: 'يعتبر الشهر متأخرا بعد {{count}} يوما.',
    some_other: 'يعتبر الشهر متأخرا بعد {{count}} يوم.',
    less: 'إنقاص يوم',
    more: 'إضافة يوم',
    unit_zero: 'يوم',
    unit_one: 'يوم',
    unit_two: 'يومان',
    unit_few: 'أيام',
    unit_many: 'يوما',
    unit_other: 'يوم',
    how: 'تسري المهلة على واجب التسجيل أيضا، وتغير لائحة المتأخرات حالا.',
  },
  templates: {
    insert: 'إدراج',
    fr: 'النص بالفرنسية',
    ar: 'النص بالعربية',
    defaultFr: 'النص الأصلي',
    defaultAr: 'النص الأصلي',
    limits: '{{chars}} حرف و{{lines}} أسطر على الأكثر',
    tooLong: 'النص طويل جدا: {{chars}} حرف على الأكثر',
    tooManyLines: 'الأسطر كثيرة: {{lines}} على الأكثر',
  },
  placeholders: {
    famille: 'اسم الأسرة',
    eleves: 'أسماء التلاميذ',
    mois: 'الأشهر والواجبات المستحقة، واحد في كل سطر',
    montant: 'المجموع المستحق',
    centre: 'اسم المركز',
    telephone_centre: 'هاتف المركز',
  },
  preview: {
    title: 'معاينة',
    language: 'لغة المعاينة',
    languages: { fr: 'Français', ar: 'العربية' },
    hint: 'أسرة خيالية. ما هو ملون يملأ تلقائيا.',
    sample: {
      family: 'السيدة بناني',
      student1: 'ياسين',
      student2: 'سلمى',
      offer1: 'الرياضيات',
      offer2: 'الفرنسية',
    },
  },
}
