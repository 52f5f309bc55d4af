import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/backups/status.ts'

export const hero: Arabic<typeof french.hero> = {
  none: 'البيانات محفوظة في نسخة احتياطية',
  amber: 'تم الحفظ الاحتياطي، لكن بقي شيء يجب القيام به',
  red: 'لم تعد البيانات محمية كما يجب',
  last: 'آخر نسخة مفحوصة <when/>',
  noneYet: 'لا توجد أي نسخة مفحوصة حتى الآن',
}

export const status: Arabic<typeof french.status> = {
  title: 'حالة النسخ الاحتياطية',
  running: 'هناك حفظ احتياطي جار…',
  runNow: 'إنشاء نسخة الآن',
  runningNow: 'الحفظ الاحتياطي جار…',
  reasons: {
    no_verified_backup_for_two_days: 'لا توجد أي نسخة مفحوصة منذ يومين',
    protected_folder_not_receiving: 'لم يعد المجلد المحمي يستقبل النسخ',
    protected_copy_skipped: 'لم تدخل إحدى النسخ إلى المجلد المحمي',
    away_drive_stale: 'أحد مفاتيح USB لم يستقبل أي نسخة منذ 7 أيام: أعده إلى المركز',
    no_usb_drive_registered: 'لا يوجد أي مفتاح USB يحفظ نسخة خارج المركز',
  },
  done: 'تم إنشاء النسخة وفحصها:',
  copiedToUsb: 'نسخت إلى:',
  notCopiedToUsb: 'لم يستقبلها أي مفتاح USB.',
  encryptedWritten: 'وتم إنشاء النسخة المشفرة أيضا.',

  lastVerified: 'آخر نسخة احتياطية',
  verified: 'مفحوصة',
  noBackup: 'لا توجد أي نسخة بعد',
  none: 'لا شيء',
  lastProtected: 'المجلد المحمي',
  protectedStopped: 'لم يعد يستقبل',
  protectedSkipped: 'رفضت نسخة',
  protectedWaiting: 'نسخة في الانتظار',
  upToDate: 'محين',
  copyOf: 'نسخة',
  heartbeatLine: 'آخر مراقبة: <when/>',
  never: 'أبدا',
  drive: 'مفتاح USB «<label/>»',
  neverCopied: 'لا توجد أي نسخة فيه بعد',
  toAdd: 'يجب إضافته',
  bringBack: 'يجب إعادته',
  otherDrives_zero: 'ولا مفتاح آخر',
  otherDrives_one: 'ومفتاح آخر',
  otherDrives_two: 'ومفتاحان آخران',
  otherDrives_few: 'و{{count}} مفاتيح أخرى',
  otherDrives_many: 'و{{count}} مفتاحا آخر',
  otherDrives_other: 'و{{count}} مفتاح آخر',
}

export const skipped: Arabic<typeof french.skipped> = {
  title: 'نسخ بقيت خارج المجلد المحمي',
  separator: ': ',
  reasons: {
    sparse: 'الملف غير كامل',
    too_large: 'الملف كبير جدا',
    disk_low: 'لم تبق مساحة كافية في القرص',
    dated_ahead: 'تاريخها في المستقبل',
  },
}

export const when: Arabic<typeof french.when> = {
  today: 'اليوم <date/> على الساعة <time/>',
  yesterday: 'أمس <date/> على الساعة <time/>',
  other: 'يوم <date/> على الساعة <time/>',
}

export const day: Arabic<typeof french.day> = {
  today: 'اليوم <date/>',
  yesterday: 'أمس <date/>',
  other: 'يوم <date/>',
}

export const manifest: Arabic<typeof french.manifest> = {
  file: 'الملف',
  appVersion: 'إصدار البرنامج',
  headSeqShort: 'القيد <seq/>',
  triggers: {
    startup: 'عند فتح البرنامج',
    close: 'بعد إغلاق الصندوق',
    manual: 'عند الطلب',
    before_migration: 'قبل تحديث البرنامج',
    before_restore: 'قبل استرجاع',
    before_import: 'قبل استيراد',
  },
}
