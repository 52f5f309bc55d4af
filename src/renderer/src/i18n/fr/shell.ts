/*
 * Words the frame around the pages in French: navigation, top bar, session buttons, the page that
 * is not found and the alarms. The texts of the home page and of the search palette come from
 * their own modules and are nested as shell.home and shell.palette. The same state is worded more
 * than once for different places, so a change of meaning has to be followed through nav, top and
 * alarms.
 */
import { home } from './shell/home.ts'
import { palette } from './shell/palette.ts'

/**
 * Some keys are states rather than names of screen parts. The backup levels none, amber and red
 * are worded in nav.backupLevel and again in top.backup, which adds running and never; "none"
 * means that nothing is wrong, not that no backup exists. Each alarm has a title and a body, and
 * some add texts of their own: clock_behind has a button to confirm the date and another sentence
 * for the secretary, who cannot confirm it. The body of date_gap stops at "bien le" because a date
 * must follow it.
 */
export const shell = {
  skipToContent: 'Aller au contenu',
  notifications: 'Notifications',
  keys: { enter: 'Entrée', escape: 'Échap', move: 'choisir', close: 'fermer' },
  nav: {
    label: 'Pages',
    home: 'Accueil',
    daily: 'Au quotidien',
    families: 'Familles',
    unpaid: 'Impayés',
    cash: 'Caisse',
    sessions: 'Séances',
    attention: 'À surveiller',
    monthly: 'Chaque mois',
    reports: 'Rapports',
    pay: 'Paie',
    sometimes: 'De temps en temps',
    catalogue: 'Catalogue',
    backups: 'Sauvegardes',
    backupLevel: {
      none: 'à jour',
      amber: 'à vérifier',
      red: 'à faire sans attendre',
    },
    settings: 'Réglages',
  },
  top: {
    search: 'Rechercher une famille, un reçu',
    cash: {
      notStarted: 'Caisse non démarrée',
      closeFirst: 'À clôturer',
      open: 'Caisse ouverte',
      closed: 'Caisse clôturée',
      ready: 'Caisse prête',
    },
    backup: {
      running: 'Sauvegarde en cours',
      never: 'Jamais sauvegardé',
      none: 'Sauvegardé',
      amber: 'Sauvegarde à vérifier',
      red: 'Sauvegarde en retard',
    },
  },
  home,
  palette,
  session: { lockNow: 'Verrouiller', logout: 'Se déconnecter' },
  notFound: {
    title: 'Page introuvable',
    body: 'Cette adresse ne mène à aucune page.',
    home: 'Retour à l’accueil',
  },
  alarms: {
    label: 'Alarmes',
    callAdmin: 'Prévenez la direction.',
    toRestore: 'Restaurer une sauvegarde',
    toHealth: 'Voir l’état du programme',
    chain_broken: {
      title: 'Les données ont été modifiées en dehors du programme',
      body: 'Plus rien ne s’enregistre. Restaurez une sauvegarde, puis appelez votre fournisseur.',
      at: 'Première écriture en cause :',
    },
    schema_changed: {
      title: 'La structure des données a été modifiée',
      body: 'Plus rien ne s’enregistre. Restaurez une sauvegarde, puis appelez votre fournisseur.',
    },
    integrity_failed: {
      title: 'Le fichier des données est abîmé',
      body: 'Plus rien ne s’enregistre. Restaurez une sauvegarde, puis appelez votre fournisseur.',
    },
    logo_damaged: {
      title: 'Le logo du centre est abîmé',
      body: 'Les reçus s’impriment sans lui. Choisissez-le de nouveau ou restaurez une sauvegarde.',
    },
    database_older_than_backup: {
      title: 'Ces données sont plus anciennes qu’une sauvegarde',
      body: 'Des opérations manquent. Restaurez la sauvegarde la plus récente.',
      file: 'Sauvegarde concernée :',
    },
    clock_behind: {
      title: 'La date du PC est revenue en arrière',
      body: 'Corrigez la date et l’heure du PC. Si elles sont justes, confirmez-les.',
      confirm: 'La date est juste',
      secretary: 'Prévenez la direction : elle seule peut confirmer la date.',
    },
    date_gap: {
      title: 'Le programme n’a pas servi depuis longtemps',
      body: 'Vérifiez que nous sommes bien le',
      confirm: 'Confirmer la date',
    },
    protected_folder_unsafe: {
      title: 'Le dossier des sauvegardes n’est pas protégé',
      body: 'Une personne pourrait y effacer les copies. Appelez votre fournisseur.',
    },
  },
} as const
