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
  notFound: {
    folder: 'Ce dossier est introuvable. Vérifiez son emplacement, ou créez-le d’abord.',
    file: 'Aucune copie chiffrée à cet emplacement. Vérifiez le dossier et le nom du fichier.',
    drive: 'Cette clé est introuvable. Rebranchez-la, puis cherchez de nouveau.',
    copy: 'Cette copie est introuvable. Rebranchez sa clé USB, ou choisissez-en une autre.',
  },
} as const
