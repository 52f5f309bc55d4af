export const file = {
  title: 'Le fichier',
  save: 'Dans Excel, enregistrez votre liste au format « CSV UTF-8 ».',
  rows: 'Une ligne par inscription : un élève et une offre.',
  header: 'La première ligne porte les titres des colonnes.',
  ticks: 'Vous cochez les mois payés ? Remplacez les coches par une date « Payé jusqu’au ».',
  kept: 'Votre fichier ne change pas. Rien n’est écrit avant la dernière étape.',
  template: 'Enregistrer un modèle',
  templateHint: 'Un fichier à remplir, avec quatre exemples',
  label: 'Choisir un fichier',
  hint: 'Fichier CSV, {{max}} millions de caractères au plus',
  reading: 'Lecture du fichier…',
  read_one: '<name/> est lu : <count/> colonne.',
  read_other: '<name/> est lu : <count/> colonnes.',
  tooLarge:
    'Ce fichier est trop grand : {{max}} millions de caractères au plus. Partagez la liste en deux.',
  unreadable: 'Ce fichier n’a pas pu être ouvert. Fermez-le dans Excel, puis réessayez.',
  empty: 'Ce fichier est vide.',
  notUtf8: 'Ce fichier n’est pas au bon format. Dans Excel, enregistrez-le en « CSV UTF-8 ».',
  noColumns: 'Ce fichier n’a pas de titres de colonnes.',
} as const

/** What a column can hold. These titles are the first by which a file's own columns are guessed. */
export const fields = {
  payerName: 'Nom du parent',
  payerNameAlt: 'Nom du parent en arabe',
  phone1: 'Téléphone 1',
  phone2: 'Téléphone 2',
  studentName: 'Nom de l’élève',
  studentNameAlt: 'Nom de l’élève en arabe',
  studentPhone: 'Téléphone de l’élève',
  offer: 'Offre',
  groups: 'Groupes',
  startDate: 'Début',
  paidUntil: 'Payé jusqu’au',
  amount: 'Prix convenu',
} as const

export const mapping = {
  title: 'Les colonnes',
  intro: 'Dites où se trouve chaque information dans votre fichier.',
  required: '<field/> (obligatoire)',
  guessed: 'Proposé d’après le titre.',
  oneDate: 'Une des deux dates suffit.',
  noColumn: 'Aucune colonne',
  column: '{{letter}} – {{name}}',
  untitled: 'sans titre',
  footer: 'Vous pourrez encore changer une colonne ensuite.',
  next: 'Continuer',
} as const

export const names = {
  title: 'Les offres et les groupes',
  intro: 'Dites à quoi chaque nom du fichier correspond dans votre catalogue.',
  none: 'Le fichier ne nomme ni offre ni groupe.',
  lists: { offer: 'Offres du fichier', group: 'Groupes du fichier' },
  choose: 'Choisir dans le catalogue',
  same: 'Même nom dans le catalogue',
  created: { offer: 'Offre créée à l’instant', group: 'Groupe créé à l’instant' },
  create: 'Créer <name/>',
  footer: 'Les lignes d’un nom laissé sans choix seront à corriger.',
  check: 'Vérifier la liste',
} as const

/** The form that creates a missing offer or group; most of its words are the catalogue's. */
export const create = {
  fromFile: 'Dans votre fichier : <name/>',
  offerNameFr: 'Nom de l’offre en français',
  offerNameAr: 'Nom de l’offre en arabe',
  categoryNameFr: 'Nom de la catégorie en français',
  categoryNameAr: 'Nom de la catégorie en arabe',
  itemsHint: 'Deux matières au moins',
  noSubjects: 'Le catalogue n’a pas encore de matière.',
  price: 'Tarif',
  fromHint: 'Au plus tard le premier mois à payer',
  noTeacher: 'Pas encore d’enseignant',
  teacherName: 'Nom de l’enseignant',
  teacherPhone: 'Téléphone de l’enseignant',
  teacherFrom: 'Enseigne à partir du',
  teacherFromHint: 'Au plus tard le premier jour de ses élèves',
  made: 'Déjà dans le catalogue',
} as const
