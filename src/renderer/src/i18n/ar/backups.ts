import type { Arabic } from '../arabic.ts'
import type { backups as french } from '../fr/backups.ts'
import { restore } from './restore.ts'

export const backups: Arabic<typeof french> = {
  manifest: {
    appVersion: 'نسخة البرنامج',
    triggers: {
      startup: 'عند فتح البرنامج',
      close: 'بعد إغلاق الصندوق',
      manual: 'عند الطلب',
      before_migration: 'قبل تحديث البرنامج',
      before_restore: 'قبل استرجاع',
      before_import: 'قبل استيراد',
    },
  },
  restore,
}
