export const kinds = {
  tab: 'Types de dépense',
  new: 'Nouveau type de dépense',
  none: 'Aucun type de dépense pour l’instant',
  name: 'Type de dépense',
  hint: 'On choisit le type quand de l’argent sort de la caisse.',
  form: {
    newTitle: 'Nouveau type de dépense',
    editTitle: 'Modifier le type de dépense',
    nameFr: 'Nom en français',
    nameAr: 'Nom en arabe',
    archived: 'Aux archives : on ne peut plus le choisir',
    create: 'Ajouter le type',
    saved: 'Type de dépense enregistré.',
  },
} as const
