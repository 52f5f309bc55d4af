/** The dialog that takes a payment, step by step. */
export const pay = {
  title: 'Encaisser',
  back: 'Retour à la famille',
  steps: { label: 'Étapes', choose: 'Choisir', check: 'Vérifier', receipt: 'Reçu' },

  months: { title: 'Mois et frais à payer', hint: 'Cochez du plus ancien au plus récent.' },
  allLate: 'Tout le retard',
  ahead: 'Mois d’avance',
  aheadMark: 'd’avance',
  bringsFee: 'Ajoutera les frais d’inscription <year/> : <amount/>, à payer ensuite',
  none: 'Rien à payer',
  noneHint: 'Tout est payé, et aucun mois ne peut encore être payé d’avance.',
  keys: '<up/> <down/> se déplacer <space/> cocher <enter/> continuer',
  spaceKey: 'Espace',
  feeHint: 'Les frais d’inscription se cochent à part.',

  paper: 'Saisir un reçu papier',
  paperRemove: 'Retirer le reçu papier',
  paperTitle: 'Reçu papier',
  paperDate: 'Date du reçu papier',
  paperNo: 'Numéro',
  paperHint: 'Recopiez la date et le numéro écrits sur le reçu du carnet.',

  summary: {
    title: 'À encaisser',
    count_one: '{{count}} ligne',
    count_other: '{{count}} lignes',
    empty: 'Cochez ce que la famille paie.',
  },
  total: 'Total',
  next: 'Continuer',
  chooseOne: 'Cochez d’abord ce qui est payé.',
  tooMany: 'Un reçu a {{max}} lignes au plus. Encaissez le reste sur un second reçu.',

  confirm: {
    title: 'Vérifiez avec la famille',
    intro: 'Rien n’est encore enregistré.',
    student: 'Élève',
    offer: 'Offre',
    month: 'Mois',
    amount: 'Montant',
    bringsFee: '<student/> devra ensuite les frais d’inscription <year/> : <amount/>.',
    due: 'À recevoir',
    count: 'Comptez l’argent avant de confirmer.',
    yes: 'Encaisser',
    back: 'Modifier',
    lostAnswer:
      'Vous pouvez aussi appuyer de nouveau ici : si le paiement est déjà enregistré, son reçu s’affiche et rien n’est payé deux fois.',
  },

  done: { title: 'Paiement enregistré', finish: 'Terminer' },
  already: 'C’était déjà payé par ce reçu. Rien n’a été encaissé de nouveau.',
  payer: 'Famille :',
} as const
