export const teachers = {
  new: 'Nouvel enseignant',
  none: 'Aucun enseignant pour l’instant',
  name: 'Enseignant',
  phone: 'Téléphone',
  groups: 'Groupes',
  form: {
    newTitle: 'Nouvel enseignant',
    editTitle: 'Modifier l’enseignant',
    name: 'Nom',
    phone: 'Téléphone',
    phoneHint: 'Facultatif',
    archived: 'Aux archives : il garde ses groupes, on n’en ajoute plus',
    create: 'Ajouter l’enseignant',
    saved: 'Enseignant enregistré.',
  },
} as const

export const reasons = {
  new: 'Nouveau motif',
  none: 'Aucun motif pour l’instant',
  label: 'Motif',
  suggestion: 'Réduction proposée',
  uses: {
    price: 'Prix sous le tarif',
    due: 'Montant dû corrigé',
    receipt: 'Annulation',
  },
  usesHint: {
    price: 'Quand un élève paie moins que le tarif',
    due: 'Quand la direction corrige ou annule un montant dû',
    receipt: 'Quand on annule un reçu, une inscription, une dépense ou une séance',
  },
  form: {
    newTitle: 'Nouveau motif',
    editTitle: 'Modifier le motif',
    use: 'Utilisation',
    useFixed: 'Elle ne change plus. Pour une autre, ajoutez un motif.',
    labelFr: 'Motif en français',
    labelAr: 'Motif en arabe',
    suggestion: 'Réduction proposée',
    suggestionHint: 'Le prix convenu se remplit avec elle à l’inscription.',
    suggestions: { none: 'Aucune', amount: 'Un montant', percent: 'Un pourcentage' },
    amountField: 'Montant de la réduction',
    amountHint: 'En dirhams, par exemple 50',
    percentField: 'Pourcentage de la réduction',
    percentHint: 'Par exemple 10 ou 12,5',
    archived: 'Aux archives : on ne peut plus le choisir',
    create: 'Ajouter le motif',
    saved: 'Motif enregistré.',
  },
} as const

export const categories = {
  new: 'Nouvelle catégorie',
  none: 'Aucune catégorie pour l’instant',
  name: 'Catégorie',
  offers: 'Offres',
  form: {
    newTitle: 'Nouvelle catégorie',
    editTitle: 'Modifier la catégorie',
    nameFr: 'Nom en français',
    nameAr: 'Nom en arabe',
    archived: 'Aux archives : ses offres ne sont plus proposées à l’inscription',
    create: 'Créer la catégorie',
    saved: 'Catégorie enregistrée.',
  },
} as const

export const banks = {
  new: 'Nouvelle banque',
  none: 'Aucune banque pour l’instant',
  name: 'Banque',
  hint: 'On choisit la banque quand une famille paie par chèque.',
  form: {
    newTitle: 'Nouvelle banque',
    editTitle: 'Modifier la banque',
    nameFr: 'Nom en français',
    nameAr: 'Nom en arabe',
    archived: 'Aux archives : on ne peut plus la choisir',
    create: 'Ajouter la banque',
    saved: 'Banque enregistrée.',
  },
} as const
