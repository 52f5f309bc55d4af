import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/import/preview.ts'

export const preview: Arabic<typeof french.preview> = {
  title: 'المعاينة',
  intro: 'هذا ما سيقوم به الاستيراد. لم يسجل أي شيء بعد.',
  counts: 'اللائحة بالأرقام',
  count: {
    rows: 'أسطر الملف',
    newFamilies: 'أسر جديدة',
    matchedFamilies: 'أسر معروفة من قبل',
    newStudents: 'تلاميذ جدد',
    matchedStudents: 'تلاميذ معروفون من قبل',
    newEnrolments: 'التسجيلات',
    rowsWithProblems: 'أسطر تحتاج إلى تصحيح',
  },

  keptOut_zero: 'كل الأسطر ستستورد.',
  keptOut_one: 'سطر واحد لن يستورد. صححه هنا إن أمكن، وإلا ففي Excel.',
  keptOut_two: 'سطران لن يستوردا. صحح هنا ما يمكن، والباقي في Excel.',
  keptOut_few: '<count/> أسطر لن تستورد. صحح هنا ما يمكن، والباقي في Excel.',
  keptOut_many: '<count/> سطرا لن تستورد. صحح هنا ما يمكن، والباقي في Excel.',
  keptOut_other: '<count/> سطر لن تستورد. صحح هنا ما يمكن، والباقي في Excel.',
  prices: {
    title: 'عروض بدون تعريفة حتى الآن',
    line: '<offer/>: ابتداء من <date/>',
    set: 'تحديد التعريفة',
  },
  reason: {
    none: 'هناك أثمنة أقل من التعريفة، ولا يوجد بعد أي سبب لذلك.',
    create: 'إنشاء سبب',
    label: 'سبب الأثمنة الأقل من التعريفة',
    hint: 'يطبق على كل أسطر اللائحة.',
    choose: 'اختر سببا',
  },
  calendarMonths: 'يحسب المركز الأشهر من اليوم الأول إلى اليوم الأخير.',

  rowsTitle: 'الأسطر',
  rowsHint: 'الأسطر التي تحتاج إلى تصحيح تأتي أولا.',
  filter: {
    label: 'الأسطر المعروضة',
    all: 'الكل',
    problems: 'متروكة جانبا',
    ready: 'ستستورد',
  },
  none: {
    all: 'ليس في الملف أي سطر',
    problems: 'لا يوجد أي سطر متروك جانبا',
    ready: 'لا يوجد أي سطر يمكن استيراده',
  },
  shownFirst: 'تعرض الأسطر {{max}} الأولى.',
  table: 'أسطر الملف',
  line: 'السطر',
  studentPayer: 'التلميذ وولي الأمر',
  offer: 'العرض والأفواج',
  start: 'البداية',
  paidUntil: 'مؤدى إلى غاية',
  firstDue: 'أول شهر للأداء',
  amount: 'الثمن',
  remarks: 'ملاحظات',
  prorata: 'حسب الأيام',
  state: {
    review: 'للتصحيح',
    keptOut: 'في الانتظار',
    skipped: 'مسجل من قبل',
    ready: 'جاهز',
  },
}

export const problems: Arabic<typeof french.problems> = {
  hidden_character: '{{field}}: يجب مسح حرف خفي',
  missing: '{{field}}: يجب ملء هذه الخانة',
  bad_name: '{{field}}: {{max}} حرفا على الأكثر',
  bad_phone: '{{field}}: ليس رقم هاتف',
  bad_date: '{{field}}: ليس تاريخا مثل \u206615/09/2026\u2069',
  date_month_first:
    '{{field}}: في العمود تواريخ تبدأ بالشهر، مثل \u206609/25/2026\u2069. اكتب اليوم أولا.',
  unknown_offer: 'اختر العرض في خطوة الأسماء',
  paid_until_before_start: 'مؤدى إلى يوم قبل البداية',
  paid_until_too_far: 'مؤدى مسبقا لأكثر من 12 شهرا',
  bad_amount: '{{field}}: ليس مبلغا',
  duplicate_row: 'لنفس التلميذ سطر آخر في هذا العرض',
  unknown_group: 'اختر الفوج في خطوة الأسماء',
  group_not_in_offer: 'هذا الفوج ليس من أفواج العرض',
  group_ended: 'انتهى هذا الفوج في هذا التاريخ',
  group_required: 'ينقص فوج',
  too_many_groups: 'عدد الأفواج كبير لهذا العرض',
  one_group_per_subject: 'فوج واحد فقط لكل مادة',
  no_list_price: 'ليس للعرض تعريفة في هذا التاريخ',
  price_above_list: 'الثمن أكبر من التعريفة',
  reason_required: 'اختر سبب الثمن أعلاه',
}

export const notices: Arabic<typeof french.notices> = {
  family_kept_out: 'سطر آخر من نفس الأسرة يحتاج إلى تصحيح',
  list_price: 'بدون ثمن: تطبق التعريفة',
  below_list: 'الثمن أقل من التعريفة',
  start_guessed: 'البداية: اليوم الموالي لآخر يوم مؤدى',
  family_matched: 'أسرة معروفة من قبل',
  student_matched: 'تلميذ معروف من قبل',
  already_enrolled: 'لا شيء للتسجيل: التسجيل موجود',
}
