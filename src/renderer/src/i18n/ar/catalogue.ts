import type { Arabic } from '../arabic.ts'
import type { catalogue as french } from '../fr/catalogue.ts'
import { groups } from './catalogue/groups.ts'
import { banks, categories, reasons, teachers } from './catalogue/lists.ts'
import { kinds, kindTags, offers } from './catalogue/offers.ts'
import { fees, prices, units } from './catalogue/prices.ts'
import { spot } from './catalogue/spot.ts'
import { starter } from './catalogue/starter.ts'

export const catalogue: Arabic<typeof french> = {
  title: 'العروض والأفواج',
  tabs: {
    label: 'أقسام الصفحة',
    offers: 'العروض',
    groups: 'الأفواج',
    teachers: 'الأساتذة',
    reasons: 'الأسباب',
    categories: 'الفئات',
    banks: 'الأبناك',
  },
  showArchived: 'إظهار الأرشيف',
  rights: {
    switch: 'يمكن للكاتبة التعديل',
    switchHint: 'بدون ذلك لا تغير الكاتبة إلا الأفواج الموجودة.',
    nowOn: 'يمكن للكاتبة الآن تعديل العروض والأفواج.',
    nowOff: 'الإدارة وحدها تعدل الآن العروض والأفواج.',
    secretaryOn: 'يمكنك تعديل العروض والأفواج.',
    secretaryOff: 'الإدارة هي من يعدل هذه الصفحة. يمكنك تغيير توقيت الفوج وأستاذه.',
  },
  actions: 'الإجراءات',
  archived: 'في الأرشيف',
  edit: 'تعديل',
  later: 'لاحقا',
  none: 'لا يوجد',
  noneFeminine: 'لا توجد',
  optional: 'اختياري',
  withColon: '{{label}}:',
  weekdays: {
    '1': 'الاثنين',
    '2': 'الثلاثاء',
    '3': 'الأربعاء',
    '4': 'الخميس',
    '5': 'الجمعة',
    '6': 'السبت',
    '7': 'الأحد',
  },
  weekdaysShort: {
    '1': 'الاثنين',
    '2': 'الثلاثاء',
    '3': 'الأربعاء',
    '4': 'الخميس',
    '5': 'الجمعة',
    '6': 'السبت',
    '7': 'الأحد',
  },
  offers,
  kinds,
  kindTags,
  prices,
  fees,
  units,
  groups,
  teachers,
  reasons,
  categories,
  banks,
  spot,
  starter,
}
