export const prices = {
  title: 'Tarifs',
  change: 'Changer le tarif',
  today: 'Tarif du jour',
  none: 'aucun',
  readOnly: 'Les tarifs sont fixés par la direction.',
  amountField: 'Nouveau tarif',
  amountHint: 'Par exemple 350 ou 350,50',
  fromField: 'À partir du',
  fromYearStart: 'Début de l’année scolaire',
  fromHint: 'Le tarif d’avant vaut jusqu’à la veille.',
  keeps:
    'Ce tarif vaut pour les inscriptions qui commencent le <date/> ou après. Les élèves déjà inscrits gardent leur prix.',
  save: 'Enregistrer le tarif',
  saved: 'Tarif enregistré.',
  history: 'Tarifs dans le temps',
  unsaved: 'pas encore enregistré',
  fromDay: 'À partir du {{date}}',
  since: 'Depuis le {{date}}',
  between: 'Du {{from}} au {{until}}',
  enteredAt: 'Saisi',
  inForce: 'en vigueur',
  coming: 'à venir',
  past: 'passé',
} as const

export const fees = {
  title: 'Frais d’inscription',
  today: 'Frais du jour',
  none: 'aucun',
  readOnly: 'Les frais d’inscription sont fixés par la direction.',
  amountField: 'Nouveaux frais',
  fromHint:
    'Ces frais sont comptés tout de suite à chaque élève concerné. Ensuite, seule la direction peut les annuler, un par un. Avec 0, il n’y a plus de frais.',
  save: 'Enregistrer les frais',
  saved: 'Frais enregistrés.',
  history: 'Frais dans le temps',
  noFee: 'sans frais',
} as const

export const units = {
  month: 'DH par mois',
  once: 'DH en une fois',
  year: 'DH par an',
} as const
