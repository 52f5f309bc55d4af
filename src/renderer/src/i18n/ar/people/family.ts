/*
 * Arabic texts for the page of one family: its state, its students, the parent who pays, and the
 * enrolments of each student. The words for a state depend on what they describe, so late is
 * feminine for the family and masculine for a month. The month names are shared with the common
 * texts instead of being written again.
 */
import type { Arabic } from '../../arabic.ts'
import type { family as french } from '../../fr/people/family.ts'
import { common } from '../common.ts'

/**
 * The statuses ending and ended stop just before a date, which has to follow them. The texts under
 * unknown name a thing by its number when no name is at hand: with id 7, offer reads as offer
 * number 7. monthsShort is the very object common.months, so a change there shows here too.
 */
export const family: Arabic<typeof french> = {
  family: {
    title: 'الأسرة',
    breadcrumb: 'مكانك في البرنامج',
    backToList: 'العودة إلى الأسر',
    badAddress: 'هذا العنوان لا يؤدي إلى أي أسرة.',
    kindSelf: 'راشد يؤدي عن نفسه',
    state: {
      late: 'متأخرة',
      open: 'للأداء',
      clear: 'لا شيء للأداء',
      none: 'لا تسجيل جار',
    },
    students: {
      title: 'التلاميذ',
      add: 'إضافة طفل',
      newTitle: 'طفل جديد',
      save: 'إضافة الطفل',
      none: 'لا يوجد أي تلميذ',
      noneHint: 'أضف طفلا ثم سجله في عرض.',
    },
    payer: {
      title: 'ولي الأمر الذي يؤدي',
      body: 'يظهر اسمه على الوصولات.',
      edit: 'تعديل',
      save: 'حفظ',
      unknown: 'غير مدخل',
    },
  },
  student: {
    enrol: 'تسجيل في عرض',
    more: 'إجراءات أخرى بخصوص {{name}}',
    edit: 'تعديل الاسم والهاتف',
    save: 'حفظ',
    noEnrolments: 'لا يوجد أي تسجيل بعد',
    enrolments: 'التسجيلات',
  },
  enrolment: {
    noGroup: 'بدون فوج بعد',
    groups: 'الأفواج',
    calendarMonths: 'أشهر التقويم',
    since: 'منذ',
    startsOn: 'ابتداء من',
    from: 'ابتداء من',
    until: 'إلى غاية',
    neverAttended: 'أزيل قبل البداية',
    once: 'مرة واحدة',
    perMonth: 'في الشهر',
    insteadOf: 'عوض',
    months: 'الأشهر',
    course: 'التكوين',
    month: { paid: 'مؤدى', late: 'متأخر', open: 'للأداء' },
    status: {
      active: 'جار',
      ending: 'إلى غاية',
      ended: 'انتهى في',
      cancelled: 'ملغى',
    },
    actions: {
      more: 'إجراءات أخرى بخصوص {{name}}',
      changeGroup: 'تغيير الفوج',
      dropSubject: 'إزالة هذه المادة',
      addGroup: 'إضافة فوج',
      end: 'إنهاء التسجيل',
      fixEnd: 'تصحيح تاريخ النهاية',
      cancel: 'إلغاء التسجيل',
      admin: 'الإدارة',
      changePrice: 'تغيير الثمن المتفق عليه',
      fixDue: 'تصحيح مبلغ مستحق',
      cancelDue: 'إلغاء مبلغ مستحق',
    },
  },
  unknown: {
    offer: 'العرض رقم {{id}}',
    group: 'الفوج رقم {{id}}',
    reason: 'السبب رقم {{id}}',
  },
  // Arabic has no short names for its months.
  monthsShort: common.months,
}
