/** The last entry of a list, which creates what is missing, and who does it for somebody who may not. */
export const spot = {
  new: {
    category: 'Nouvelle catégorie…',
    teacher: 'Nouvel enseignant…',
    reason: 'Nouveau motif…',
    bank: 'Nouvelle banque…',
    expenseKind: 'Nouveau type de dépense…',
    offer: 'Nouvelle offre…',
    subject: 'Nouvelle matière…',
    group: 'Nouveau groupe…',
    groupTeacher: 'Indiquer l’enseignant',
    price: 'Indiquer le tarif',
  },
  whoAdds: {
    category: 'La direction ajoute les catégories.',
    teacher: 'La direction ajoute les enseignants.',
    reason: 'La direction ajoute les motifs.',
    bank: 'La direction ajoute les banques.',
    expenseKind: 'La direction ajoute les types de dépense.',
    offer: 'La direction ajoute les offres.',
    subject: 'La direction ajoute les matières.',
    group: 'La direction ajoute les groupes.',
    groupTeacher: 'La direction indique les enseignants.',
    price: 'La direction fixe les tarifs.',
  },
} as const
