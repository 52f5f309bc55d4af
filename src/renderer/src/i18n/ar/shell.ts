/*
 * Arabic texts for the frame around the pages: navigation, top bar, session, the page that is not
 * found, and the alarms. The home page and the search palette bring their own groups. In nav,
 * daily, monthly and sometimes are headings that sort the pages by how often they are used.
 */
import type { Arabic } from '../arabic.ts'
import type { shell as french } from '../fr/shell.ts'
import { home } from './shell/home.ts'
import { palette } from './shell/palette.ts'

/**
 * For backups, none is the good state, meaning no warning: it reads as up to date in nav and as
 * saved in top, where never stands for having no backup. The first three alarms share one body
 * because each stops all recording and asks for a restore; a damaged logo does not stop the
 * receipts. clock_behind has a text for the secretary in place of the confirmation, which is kept
 * for the admin. The body of date_gap ends where today's date must follow.
 */
export const shell: Arabic<typeof french> = {
  skipToContent: 'الانتقال إلى المحتوى',
  notifications: 'الإشعارات',
  keys: { enter: 'Enter', escape: 'Esc', move: 'للاختيار', close: 'للإغلاق' },
  nav: {
    label: 'الصفحات',
    home: 'الرئيسية',
    daily: 'كل يوم',
    families: 'الأسر',
    unpaid: 'المتأخرات',
    cash: 'الصندوق',
    sessions: 'الحصص',
    attention: 'للمراجعة',
    monthly: 'كل شهر',
    reports: 'التقارير',
    pay: 'أجور الأساتذة',
    sometimes: 'من حين لآخر',
    catalogue: 'العروض والأفواج',
    backups: 'النسخ الاحتياطية',
    backupLevel: {
      none: 'محينة',
      amber: 'تحتاج إلى مراجعة',
      red: 'يجب إنجازها حالا',
    },
    settings: 'الإعدادات',
  },
  top: {
    search: 'ابحث عن أسرة أو وصل',
    cash: {
      notStarted: 'الصندوق لم يبدأ بعد',
      closeFirst: 'يجب إغلاقه',
      open: 'الصندوق مفتوح',
      closed: 'الصندوق مغلق',
      ready: 'الصندوق جاهز',
    },
    backup: {
      running: 'الحفظ الاحتياطي جار',
      never: 'لا نسخة احتياطية',
      none: 'تم الحفظ الاحتياطي',
      amber: 'راجع الحفظ الاحتياطي',
      red: 'الحفظ الاحتياطي متأخر',
    },
  },
  home,
  palette,
  session: { lockNow: 'قفل الشاشة', logout: 'تسجيل الخروج' },
  notFound: {
    title: 'الصفحة غير موجودة',
    body: 'هذا العنوان لا يؤدي إلى أي صفحة.',
    home: 'العودة إلى الرئيسية',
  },
  alarms: {
    label: 'التنبيهات',
    callAdmin: 'أخبر الإدارة.',
    toRestore: 'استرجاع نسخة احتياطية',
    toHealth: 'عرض حالة البرنامج',
    chain_broken: {
      title: 'تم تغيير البيانات من خارج البرنامج',
      body: 'لم يعد يسجل أي شيء. استرجع نسخة احتياطية ثم اتصل بالمزود.',
      at: 'أول قيد معني:',
    },
    schema_changed: {
      title: 'تم تغيير بنية البيانات',
      body: 'لم يعد يسجل أي شيء. استرجع نسخة احتياطية ثم اتصل بالمزود.',
    },
    integrity_failed: {
      title: 'ملف البيانات تالف',
      body: 'لم يعد يسجل أي شيء. استرجع نسخة احتياطية ثم اتصل بالمزود.',
    },
    logo_damaged: {
      title: 'شعار المركز تالف',
      body: 'تطبع الوصولات بدونه. اختره من جديد أو استرجع نسخة احتياطية.',
    },
    database_older_than_backup: {
      title: 'هذه البيانات أقدم من نسخة احتياطية',
      body: 'تنقصها بعض العمليات. استرجع أحدث نسخة احتياطية.',
      file: 'النسخة المعنية:',
    },
    clock_behind: {
      title: 'رجع تاريخ الحاسوب إلى الوراء',
      body: 'صحح تاريخ الحاسوب وساعته. إذا كانا صحيحين فأكدهما.',
      confirm: 'التاريخ صحيح',
      secretary: 'أخبر الإدارة: هي وحدها من يؤكد التاريخ.',
    },
    date_gap: {
      title: 'لم يستعمل البرنامج منذ مدة طويلة',
      body: 'تأكد من أن تاريخ اليوم هو',
      confirm: 'تأكيد التاريخ',
    },
    protected_folder_unsafe: {
      title: 'مجلد النسخ الاحتياطية غير محمي',
      body: 'يمكن لأي شخص أن يمحو النسخ. اتصل بالمزود.',
    },
  },
}
