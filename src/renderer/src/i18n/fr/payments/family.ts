/** Where a family stands, at the top of its page. */
export const family = {
  title: 'Argent de la famille',
  pay: 'Encaisser',
  today: 'En retard aujourd’hui',
  next: 'À venir',
  receipt: 'Dernier reçu',
  followUp: 'Dernier contact',
  nothingLate: 'Rien en retard',
  lateSince: 'depuis le',
  lateMonths: 'mois :',
  lateFees: 'frais :',
  nothingNext: 'Rien d’autre à payer',
} as const

/** The search that leads to a payment. */
export const find = {
  label: 'Famille, élève ou téléphone',
  placeholder: 'Nom ou téléphone',
  hint: 'Tapez le nom d’une famille ou d’un élève, ou un numéro de téléphone.',
  results: 'Familles trouvées',
  none: 'Aucune famille trouvée',
  late: 'en retard',
  pay: 'encaisser',
} as const
