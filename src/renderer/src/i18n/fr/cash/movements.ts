/** Money in and out of the box, and what is noted by hand. */
export const movements = {
  movements: {
    title: 'Mouvements du jour',
    filter: 'Mouvements affichés',
    all: 'Tous',
    receipts: 'Reçus',
    expenses: 'Dépenses',
    none: 'Aucun mouvement',
    noneShown: 'Aucun mouvement de ce type',
    time: 'Heure',
    what: 'Opération',
    by: 'Par',
    amount: 'Montant',
    actions: 'Actions',
    receipt: 'Reçu',
    reversal: 'Annulation du reçu',
    expense: 'Dépense',
    expense_cancel: 'Annulation de dépense',
    collection: 'Prélèvement',
    cancelled: 'annulée',
    aboveLimit: 'au-dessus du plafond',
    expenseActions: 'Actions de la dépense',
    untilClose: 'Possible jusqu’à la clôture',
  },

  expense: {
    new: 'Noter une dépense',
    description: 'L’argent sort de la caisse.',
    kind: 'Type de dépense',
    kindHint: 'Ce que l’argent a payé',
    choose: 'Choisir',
    amount: 'Montant',
    amountHint: 'Par exemple 85 ou 85,50',
    save: 'Noter la dépense',
    known:
      'Cette dépense était déjà notée, à {{time}}. Appuyez de nouveau seulement s’il y en a une autre.',
  },

  cancel: {
    menu: 'Annuler la dépense',
    title: 'Annuler cette dépense ?',
    reason: 'Motif',
    choose: 'Choisir',
    keep: 'Garder',
    save: 'Annuler la dépense',
  },

  collect: {
    new: 'Prélever',
    title: 'Prélever de l’argent',
    description: 'L’argent sort de la caisse et va à l’abri.',
    amount: 'Montant prélevé',
    next: 'Continuer',
    confirmTitle: 'Ce montant est-il juste ?',
    confirmBody: 'Prenez cet argent dans la caisse. Un prélèvement ne s’annule pas.',
    fix: 'Corriger',
    save: 'Prélever',
    known:
      'Ce prélèvement était déjà noté, à {{time}}. Appuyez de nouveau seulement s’il y en a un autre.',
  },

  notice: {
    expense: 'Dépense notée',
    cancelled: 'Dépense annulée',
    collect: 'Prélèvement noté',
  },
} as const
