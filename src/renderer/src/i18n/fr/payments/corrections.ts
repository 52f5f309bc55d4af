/** What the admin alone changes of a family's money. */
export const admin = {
  month: 'Mois ou frais',
  noOpen: 'Cette inscription n’a plus de montant dû.',
  chooseMonth: 'Choisissez un mois ou des frais.',
  reason: 'Motif',
  reasonChoose: 'Choisissez un motif',
  fix: {
    title: 'Corriger un montant dû',
    body: 'Le nouveau montant remplace l’ancien.',
    amount: 'Nouveau montant',
    yes: 'Corriger le montant',
  },
  cancel: {
    title: 'Annuler un montant dû',
    body: 'La famille n’aura plus à le payer. C’est définitif.',
    yes: 'Annuler le montant',
  },
  price: {
    title: 'Changer le prix convenu',
    body: 'Les mois déjà payés ou déjà dus gardent leur prix.',
    from: 'À partir du mois',
    current: 'Prix actuel',
    list: 'Tarif de ce mois',
    amount: 'Nouveau prix par mois',
    reason: 'Motif d’un prix plus bas',
    reasonNone: 'Aucun : prix du tarif',
    yes: 'Changer le prix',
    changed: 'Prix changé',
    changedFrom: '<price/> par mois à partir du <date/>',
  },
} as const
