import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/import/prepare.ts'

export const file: Arabic<typeof french.file> = {
  title: 'الملف',
  save: 'في Excel، احفظ لائحتك بصيغة «CSV UTF-8».',
  rows: 'سطر لكل تسجيل: تلميذ واحد وعرض واحد.',
  header: 'في السطر الأول عناوين الأعمدة.',
  ticks: 'هل تضع علامة على كل شهر مؤدى؟ عوض العلامات بتاريخ «مؤدى إلى غاية».',
  kept: 'ملفك لا يتغير. ولا يسجل أي شيء قبل الخطوة الأخيرة.',
  template: 'حفظ نموذج',
  templateHint: 'ملف جاهز للملء، فيه أربعة أمثلة',
  label: 'اختيار ملف',
  hint: 'ملف CSV لا يتجاوز {{max}} ملايين حرف',
  reading: 'جار قراءة الملف…',
  read_zero: 'تمت قراءة <name/>: بدون أعمدة.',
  read_one: 'تمت قراءة <name/>: عمود واحد.',
  read_two: 'تمت قراءة <name/>: عمودان.',
  read_few: 'تمت قراءة <name/>: <count/> أعمدة.',
  read_many: 'تمت قراءة <name/>: <count/> عمودا.',
  read_other: 'تمت قراءة <name/>: <count/> عمود.',
  tooLarge: 'هذا الملف كبير جدا: {{max}} ملايين حرف على الأكثر. قسم اللائحة إلى ملفين.',
  unreadable: 'تعذر فتح هذا الملف. أغلقه في Excel ثم أعد المحاولة.',
  empty: 'هذا الملف فارغ.',
  notUtf8: 'صيغة هذا الملف غير مناسبة. احفظه في Excel بصيغة «CSV UTF-8».',
  noColumns: 'ليس في هذا الملف عناوين للأعمدة.',
}

export const fields: Arabic<typeof french.fields> = {
  payerName: 'اسم ولي الأمر',
  payerNameAlt: 'اسم ولي الأمر بالعربية',
  phone1: 'الهاتف 1',
  phone2: 'الهاتف 2',
  studentName: 'اسم التلميذ',
  studentNameAlt: 'اسم التلميذ بالعربية',
  studentPhone: 'هاتف التلميذ',
  offer: 'العرض',
  groups: 'الأفواج',
  startDate: 'البداية',
  paidUntil: 'مؤدى إلى غاية',
  amount: 'الثمن المتفق عليه',
}

export const mapping: Arabic<typeof french.mapping> = {
  title: 'الأعمدة',
  intro: 'حدد مكان كل معلومة في ملفك.',
  required: '<field/> (ضروري)',
  guessed: 'مقترح حسب العنوان.',
  oneDate: 'يكفي أحد التاريخين.',
  noColumn: 'بدون عمود',
  column: '{{letter}} – {{name}}',
  untitled: 'بدون عنوان',
  footer: 'يمكنك تغيير أي عمود لاحقا.',
  next: 'متابعة',
}

export const names: Arabic<typeof french.names> = {
  title: 'العروض والأفواج',
  intro: 'حدد ما يقابل كل اسم من الملف في لائحة عروضك.',
  none: 'لا يذكر الملف أي عرض ولا أي فوج.',
  lists: { offer: 'عروض الملف', group: 'أفواج الملف' },
  choose: 'اختر من اللائحة',
  same: 'نفس الاسم في اللائحة',
  created: { offer: 'عرض تم إنشاؤه الآن', group: 'فوج تم إنشاؤه الآن' },
  create: 'إنشاء <name/>',
  footer: 'أسطر كل اسم بقي بدون اختيار ستحتاج إلى تصحيح.',
  check: 'مراجعة اللائحة',
}

export const create: Arabic<typeof french.create> = {
  fromFile: 'في ملفك: <name/>',
  offerNameFr: 'اسم العرض بالفرنسية',
  offerNameAr: 'اسم العرض بالعربية',
  categoryNameFr: 'اسم الفئة بالفرنسية',
  categoryNameAr: 'اسم الفئة بالعربية',
  itemsHint: 'مادتان على الأقل',
  noSubjects: 'لا توجد أي مادة بعد.',
  price: 'التعريفة',
  fromHint: 'لا يتجاوز أول شهر للأداء',
  noTeacher: 'بدون أستاذ حاليا',
  teacherName: 'اسم الأستاذ',
  teacherPhone: 'هاتف الأستاذ',
  teacherFrom: 'يدرس الفوج ابتداء من',
  teacherFromHint: 'لا يتجاوز أول يوم لتلاميذ الفوج',
  made: 'تم حفظه من قبل',
}
