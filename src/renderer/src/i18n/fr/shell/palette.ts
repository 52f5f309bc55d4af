/**
 * Words the search palette in French; none and noneWithReceipts are its two empty results, the
 * second also ruling out receipts.
 */
export const palette = {
  hint: 'Nom, téléphone ou numéro de reçu',
  open: 'ouvrir',
  results: 'Résultats',
  receipts: 'Reçus',
  families: 'Familles',
  students: 'Élèves',
  actions: 'Actions',
  none: 'Aucune famille trouvée',
  noneWithReceipts: 'Ni famille ni reçu trouvé',
  newFamily: 'Nouvelle famille',
  closeDay: 'Clôturer la caisse',
  session: 'Noter une séance',
} as const
