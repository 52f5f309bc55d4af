/*
 * Arabic texts for the two printers, the one for receipts and the one for the office, and for
 * carrying on the numbers of a paper receipt book.
 */
import type { Arabic } from '../../arabic.ts'
import type {
  printers as frenchPrinters,
  start as frenchStart,
} from '../../fr/settings/receipts.ts'

/**
 * The suffix in a4_two_a5 is not a plural form: the type looks only at the end of a key, so no six
 * forms are asked for. asOffice has texts for the two sheet formats but none for the roll.
 */
export const printers: Arabic<typeof frenchPrinters> = {
  title: 'الطابعات',
  intro: 'طابعتا المركز',
  saved: 'تم حفظ الطابعات.',
  ticket: 'طابعة الوصولات',
  ticketHint: 'الوصولات التي تعطى للأسر',
  office: 'طابعة المكتب',
  officeHint: 'كشوف الحساب والتقارير وأجور الأساتذة',
  printer: 'الطابعة',
  none: 'بدون طابعة',
  missing: 'غير موجودة',
  default: 'الافتراضية',
  paper: 'الورق',
  papers: {
    ticket80: 'لفة من 80 مم',
    a5: 'ورقة A5',
    a4_two_a5: 'نسختان A5 على ورقة A4',
  },
  mode: 'طول الوصل',
  modeHint: 'إذا خرج الورق طويلا جدا أو مقطوعا، فجرب طولا آخر.',
  modes: {
    measured: 'طول الوصل نفسه',
    fixed_80x297: 'دائما 297 مم',
    printer_default: 'الطول المضبوط في الطابعة',
  },
  asOffice: {
    a5: 'هي أيضا طابعة المكتب: تطبع الوصولات على أوراق A5.',
    a4_two_a5: 'هي أيضا طابعة المكتب: تطبع الوصولات على أوراق A4، في نسختين A5.',
  },
  tests: 'تجربة',
  calibration: 'صفحة تجربة',
  sampleShort: 'وصل قصير',
  sampleLong: 'وصل طويل',
  sent: 'تم إرسال التجربة إلى الطابعة.',
}

/**
 * The year is text put into the string, while next is a tag to be replaced. lastNo is typed
 * without its year, and confirmBody spells out the resulting number because the choice can be made
 * once a year.
 */
export const start: Arabic<typeof frenchStart> = {
  title: 'متابعة دفتر الوصولات',
  intro: 'إذا كان المركز يستعمل دفترا ورقيا، فالأرقام تستمر بعد آخر رقم فيه.',
  year: 'السنة',
  lastNo: 'آخر رقم في الدفتر',
  lastNoHint: 'على آخر وصل ورقي لسنة {{year}}، بدون السنة',
  nextUnknown: 'سيظهر هنا رقم الوصل المقبل لسنة {{year}}.',
  next: 'الوصل المقبل: <next/>',
  seal: 'يتم هذا الاختيار مرة واحدة في السنة، ويبقى ظاهرا في صفحة <attention/>.',
  attention: 'للمراجعة',
  nextStep: 'متابعة',
  confirmTitle: 'هل هذا الرقم صحيح؟',
  confirmBody: 'سيحمل الوصل المقبل لسنة {{year}} الرقم <next/>. ولن يتغير ذلك بعد الآن.',
  fix: 'تصحيح',
  confirm: 'متابعة الدفتر',
  saved: 'سيحمل الوصل المقبل لسنة {{year}} الرقم <next/>.',
}
