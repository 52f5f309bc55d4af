import { restore } from './restore.ts'

export const backups = {
  manifest: {
    appVersion: 'Version du programme',
    triggers: {
      startup: 'À l’ouverture du programme',
      close: 'Après la clôture de la caisse',
      manual: 'À la demande',
      before_migration: 'Avant une mise à jour',
      before_restore: 'Avant une restauration',
      before_import: 'Avant un import',
    },
  },
  restore,
} as const
