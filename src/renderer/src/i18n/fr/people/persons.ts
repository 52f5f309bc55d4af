/**
 * Gives the French labels for a person's names and phones, and the warning shown when someone
 * similar may already be recorded. It is spread into people beside three other sets, so a
 * top-level key here must not repeat one of theirs.
 */
export const persons = {
  person: {
    parentName: 'Nom du parent',
    studentName: 'Nom de l’élève',
    nameAlt: 'Nom dans l’autre écriture',
    nameAltHint: 'En arabe ou en lettres latines. On le retrouve avec l’un ou l’autre.',
    phone: 'Téléphone',
    phone1: 'Téléphone',
    phone2: 'Second téléphone',
    phoneHint: 'Par exemple 06 12 34 56 78',
  },
  similar: {
    title: 'Cette personne existe peut-être déjà',
    body: 'Ouvrez la fiche si c’est la même personne. Sinon, enregistrez quand même.',
    samePhone: 'Même téléphone',
    closeName: 'Nom semblable',
    student: 'Élève :',
    open: 'Ouvrir la fiche',
    here: 'Dans cette famille',
    saveAnyway: 'Enregistrer quand même',
  },
  adult: 'Adulte',
} as const
