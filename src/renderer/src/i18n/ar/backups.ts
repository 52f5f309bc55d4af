import type { Arabic } from '../arabic.ts'
import type { backups as french } from '../fr/backups.ts'
import { encrypted, usb } from './backups/copies.ts'
import { restore } from './backups/restore.ts'
import { excused, setAside } from './backups/set-aside.ts'
import { day, hero, manifest, skipped, status, when } from './backups/status.ts'

export const backups: Arabic<typeof french> = {
  title: 'النسخ الاحتياطية',
  subtitle: 'نسخ مفحوصة من كل بيانات المركز',
  hero,
  status,
  skipped,
  when,
  day,
  manifest,
  usb,
  encrypted,
  setAside,
  excused,
  restore,
  notFound: {
    folder: 'لم يعثر على هذا المجلد. تحقق من مكانه، أو أنشئه أولا.',
    file: 'لا توجد نسخة مشفرة في هذا المكان. تحقق من المجلد ومن اسم الملف.',
    drive: 'لم يعثر على هذا المفتاح. صله بالحاسوب ثم ابحث من جديد.',
    copy: 'لم يعثر على هذه النسخة. صل مفتاح USB الذي يحملها، أو اختر نسخة أخرى.',
  },
}
