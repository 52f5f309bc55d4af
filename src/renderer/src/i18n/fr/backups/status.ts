/** Whether the centre's data are safe, and since when. */
export const hero = {
  none: 'Les données sont sauvegardées',
  amber: 'Sauvegardé, mais il reste quelque chose à faire',
  red: 'Les données ne sont plus bien protégées',
  last: 'Dernière sauvegarde vérifiée <when/>',
  noneYet: 'Aucune sauvegarde vérifiée pour le moment',
} as const

export const status = {
  title: 'État des sauvegardes',
  running: 'Une sauvegarde est en cours…',
  runNow: 'Sauvegarder maintenant',
  runningNow: 'Sauvegarde en cours…',
  reasons: {
    no_verified_backup_for_two_days: 'Aucune sauvegarde vérifiée depuis deux jours',
    protected_folder_not_receiving: 'Le dossier protégé ne reçoit plus les sauvegardes',
    protected_copy_skipped: 'Une sauvegarde n’a pas pu entrer dans le dossier protégé',
    away_drive_stale: 'Une clé USB n’a rien reçu depuis 7 jours : rapportez-la',
    no_usb_drive_registered: 'Aucune clé USB ne garde une copie hors du centre',
  },
  done: 'Sauvegarde faite et vérifiée :',
  copiedToUsb: 'Copiée sur :',
  notCopiedToUsb: 'Aucune clé USB n’en a reçu de copie.',
  encryptedWritten: 'La copie chiffrée est faite aussi.',

  lastVerified: 'Dernière sauvegarde',
  verified: 'Vérifiée',
  noBackup: 'Pas encore de sauvegarde',
  none: 'Aucune',
  lastProtected: 'Dossier protégé',
  protectedStopped: 'Ne reçoit plus',
  protectedSkipped: 'Copie refusée',
  protectedWaiting: 'Copie en attente',
  upToDate: 'À jour',
  copyOf: 'Copie de',
  heartbeatLine: 'Dernier contrôle : <when/>',
  never: 'jamais',
  drive: 'Clé USB « <label/> »',
  neverCopied: 'Pas encore de copie',
  toAdd: 'À ajouter',
  bringBack: 'À rapporter',
  otherDrives_one: 'et {{count}} autre clé',
  otherDrives_other: 'et {{count}} autres clés',
} as const

export const skipped = {
  title: 'Restées hors du dossier protégé',
  separator: ' : ',
  reasons: {
    sparse: 'le fichier est incomplet',
    too_large: 'le fichier est trop grand',
    disk_low: 'il reste trop peu de place sur le disque',
    dated_ahead: 'sa date est dans le futur',
  },
} as const

/** An instant inside a sentence. */
export const when = {
  today: 'aujourd’hui <date/> à <time/>',
  yesterday: 'hier <date/> à <time/>',
  other: 'le <date/> à <time/>',
} as const

/** The day of an instant whose time stands before it. */
export const day = {
  today: 'aujourd’hui <date/>',
  yesterday: 'hier <date/>',
  other: 'le <date/>',
} as const

export const manifest = {
  file: 'Fichier',
  appVersion: 'Version du programme',
  headSeqShort: 'écriture <seq/>',
  triggers: {
    startup: 'À l’ouverture du programme',
    close: 'Après la clôture de la caisse',
    manual: 'À la demande',
    before_migration: 'Avant une mise à jour',
    before_restore: 'Avant une restauration',
    before_import: 'Avant un import',
  },
} as const
