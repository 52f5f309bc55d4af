/*
 * Builds the Arabic settings texts out of the groups kept in four files, with the page's
 * navigation and save bar written here. The grouping follows the French shape, not the files: ids,
 * footer and preview come from centre.ts but belong under receipts, while printers stays at the
 * top level beside it.
 */
import type { Arabic } from '../arabic.ts'
import type { settings as french } from '../fr/settings.ts'
import { accounts, lock, password, recovery, secretary } from './settings/accounts.ts'
import { centre, footer, ids, preview } from './settings/centre.ts'
import { billing, expense, followUp, methods, payments } from './settings/months.ts'
import { printers, start } from './settings/receipts.ts'

/**
 * The save.changes forms count unsaved changes: 2 uses the dual noun without a figure, 4 reads
 * with the figure in the few form.
 */
export const settings: Arabic<typeof french> = {
  title: 'الإعدادات',
  subtitle: 'في <centre/>',
  thisPost: 'في هذا الحاسوب',
  nav: {
    label: 'أقسام الإعدادات',
    centre: 'المركز',
    receipts: 'الوصولات',
    months: 'الأشهر والأداءات',
    accounts: 'الحسابات',
    changed: '(لم يحفظ بعد)',
    groups: { system: 'البرنامج' },
    import: 'استيراد لائحة',
    advanced: 'حالة البرنامج',
  },
  save: {
    changed: 'معدل',
    changes_zero: 'لا تغيير',
    changes_one: 'تغيير واحد غير محفوظ',
    changes_two: 'تغييران غير محفوظين',
    changes_few: '{{count}} تغييرات غير محفوظة',
    changes_many: '{{count}} تغييرا غير محفوظ',
    changes_other: '{{count}} تغيير غير محفوظ',
    clean: 'كل شيء محفوظ',
    cancel: 'إلغاء',
    save: 'حفظ',
  },
  centre,
  receipts: {
    title: 'الوصولات',
    intro: 'أين تطبع، وأرقامها',
    ids,
    footer,
    preview,
    start,
  },
  printers,
  months: {
    title: 'الأشهر والأداءات',
    intro: 'ما على الأسر، وكيف تؤديه',
  },
  billing,
  payments,
  methods,
  expense,
  followUp,
  accounts,
  password,
  secretary,
  lock,
  recovery,
}
