import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/backups/copies.ts'

export const usb: Arabic<typeof french.usb> = {
  title: 'مفاتيح USB',
  add: 'إضافة مفتاح',
  intro:
    'تنسخ كل نسخة احتياطية إلى المفاتيح الموصولة. احتفظ بمفتاح خارج المركز، وأعده إليه كل أسبوع.',
  none: 'لا يوجد أي مفتاح USB',
  noneHint: 'أضف مفتاحا: إذا سرق الحاسوب أو تعطل، تبقى البيانات.',
  label: 'الاسم',
  state: 'الحالة',
  lastCopy: 'آخر نسخة',
  action: 'الإجراءات',
  actionsOf: 'إجراءات {{label}}',
  present: 'موصول',
  absent: 'غير موصول',
  forget: 'نسيان هذا المفتاح',

  addTitle: 'إضافة مفتاح USB',
  addIntro: 'صل المفتاح بالحاسوب، ثم أعطه اسما تتعرف عليه بسهولة.',
  noCandidate: 'لم يعثر على أي مفتاح. صله بالحاسوب ثم ابحث من جديد.',
  find: 'البحث من جديد',
  candidate: 'وجد في',
  candidateLabel: 'اسم المفتاح',
  register: 'إضافة',
  added: 'تمت الإضافة:',
}

export const encrypted: Arabic<typeof french.encrypted> = {
  title: 'النسخة المشفرة',
  on: 'مفعلة',
  off: 'غير مفعلة',
  short: 'تنسخ كل نسخة احتياطية إلى هنا أيضا. لا تفتحها إلا عبارتك السرية.',
  configure: 'الضبط',
  folder: 'المجلد',
  lastCopy: 'آخر نسخة',
  saved: 'تم الحفظ.',
  notSaved: 'لم يكتمل ضبط النسخة المشفرة. أعد المحاولة.',

  intro: 'نسخة من كل نسخة احتياطية، في مجلد تختاره. لا يفتحها أحد بدون العبارة السرية.',
  enabled: 'إنشاء نسخة مشفرة',
  passphrase: 'العبارة السرية',
  passphraseHint: '{{min}} حرفا على الأقل. احتفظ بها على ورق: لا يمكن استعادتها.',
  passphraseKept: 'اترك الخانة فارغة للاحتفاظ بالعبارة الحالية.',
  passphraseConfirm: 'نفس العبارة مرة أخرى',
  save: 'حفظ',

  check: {
    open: 'فحص نسخة',
    title: 'فحص نسخة مشفرة',
    intro: 'يفتح الملف ويفحص. بياناتك لا تتغير.',
    file: 'مكان الملف',
    passphrase: 'العبارة السرية',
    submit: 'فحص',
    ok: 'هذه النسخة تفتح، وهي كاملة.',
  },
}
