import { encrypted, usb } from './backups/copies.ts'
import { restore } from './backups/restore.ts'
import { excused, setAside } from './backups/set-aside.ts'
import { day, hero, manifest, skipped, status, when } from './backups/status.ts'

export const backups = {
  title: 'Sauvegardes',
  subtitle: 'Des copies vérifiées de toutes les données du centre',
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
} as const
