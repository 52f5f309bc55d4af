/** What was agreed with a teacher about the pay. */
export const terms = {
  title: 'Accords de paie',
  open: 'Accords de paie',
  intro: 'Un accord vaut à partir de son jour, jusqu’au suivant.',
  archivedInForce:
    'Cet enseignant est aux archives, mais un accord est encore en vigueur. Pour l’arrêter, ajoutez un accord sans paie.',
  none: 'Aucun accord pour l’instant.',
  saved: 'Accord enregistré. La paie des mois concernés est à jour.',
  new: 'Nouvel accord',
  for: 'Pour',
  monthly: 'Le mois, tous groupes compris',
  mode: 'Paie',
  value: 'Montant',
  from: 'À partir du',
  state: 'État',
  states: { inForce: 'en vigueur', coming: 'à venir', past: 'passé' },
  form: {
    title: 'Nouvel accord',
    for: 'Pour',
    choose: 'Choisir un groupe ou le mois',
    hisGroups: 'Ses groupes',
    otherGroups: 'Autres groupes',
    mode: 'Mode de paie',
    rate: 'Pourcentage',
    rateHint: 'Par exemple 40 ou 12,5',
    amount: 'Montant en dirhams',
    amountHint: 'Par exemple 120 ou 120,50',
    from: 'À partir du',
    fromYearStart: 'Début de l’année scolaire',
    back: 'Retour',
    save: 'Enregistrer l’accord',
  },
} as const

/**
 * The keys name the ways of paying and must stay the same as those of modeHints. The key none is a
 * choice like the others: an agreement without pay is how a running one is ended, as
 * terms.archivedInForce explains.
 */
export const modes = {
  percent: 'Pourcentage',
  per_student: 'Par élève',
  per_session: 'Par séance',
  per_hour: 'À l’heure',
  monthly: 'Montant fixe',
  none: 'Sans paie',
} as const

/**
 * Completes the amount typed in the form by saying what it is multiplied by. By these words, 120
 * per_student with three paid months gives 360, while 120 monthly stays 120 whatever the groups
 * do. A mode added to modes needs its sentence here too, as "as const" does not compare the two
 * objects.
 */
export const modeHints = {
  percent: 'Une part de chaque mois payé pour un élève du groupe',
  per_student: 'Ce montant pour chaque mois payé pour un élève du groupe',
  per_session: 'Ce montant pour chaque séance notée',
  per_hour: 'Ce montant pour chaque heure des séances notées',
  monthly: 'Ce montant chaque mois, quoi que fassent ses groupes',
  none: 'Plus rien n’est gagné à partir de ce jour.',
} as const
