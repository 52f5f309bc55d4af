export const run = {
  open: 'Importer la liste',
  openPartial: 'Importer les autres lignes',
  backupFirst: 'Une sauvegarde est faite juste avant.',
  states: {
    blocked: 'Corrigez d’abord les lignes en rouge.',
    partial: 'Les lignes à corriger restent de côté.',
    ready: 'Toutes les lignes sont prêtes.',
    nothingNew: 'Tout est déjà enregistré.',
  },
  title: 'Importer cette liste ?',
  backup: 'Une sauvegarde est faite d’abord : vous pourrez revenir en arrière.',
  adds: 'Ce qui sera ajouté',
  kept: 'Ce qui est déjà enregistré ne change pas.',
  keptOut_one: '<count/> ligne restera de côté.',
  keptOut_other: '<count/> lignes resteront de côté.',
  back: 'Revenir',
  confirm: 'Importer',
} as const

export const result = {
  title: 'La liste est importée',
  intro: 'Les familles sont enregistrées, avec leurs mois à payer.',
  counts: 'Ce qui a été importé',
  backup: 'Sauvegarde faite juste avant',
  keptOut_one: '<count/> ligne est restée de côté',
  keptOut_other: '<count/> lignes sont restées de côté',
  fixHow:
    'Enregistrez-les, corrigez-les dans Excel, puis importez ce fichier : rien n’est en double.',
  families: 'Voir les familles',
  unpaid: 'Voir les impayés',
  again: 'Importer un autre fichier',
} as const

export const rowsToFix = { save: 'Enregistrer les lignes à corriger' } as const

export const saved = {
  saved: 'Fichier enregistré.',
  cancelled: 'Rien n’a été enregistré.',
} as const
