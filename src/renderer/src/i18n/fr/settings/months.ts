/** How months and fees are counted. */
export const billing = {
  title: 'Mois et frais d’inscription',
  intro: 'Quand un mois commence, et ce qui est demandé chaque année',
  saved: 'Mois et frais enregistrés.',
  calendar: {
    title: 'Début des mois',
    switch: 'Compter par mois du calendrier',
    how: 'Du 1er au dernier jour. Sinon, les mois partent du jour de l’inscription.',
    firstMonth: 'Le premier mois, déjà commencé',
    prorata: 'Payé selon les jours qui restent',
    full: 'Payé en entier',
    newOnly: 'Ce choix vaut pour les nouvelles inscriptions. Les autres gardent leurs mois.',
  },
  fee: {
    title: 'Frais d’inscription',
    switch: 'Demander des frais chaque année',
    month: 'L’année scolaire commence en',
    how: 'Le montant se fixe pour chaque offre, dans le catalogue.',
    locked: 'Le mois ne change plus dès que des frais sont à payer.',
  },
  ahead: {
    title: 'Mois payés d’avance',
    months: 'Mois d’avance acceptés',
    off: 'Aucun',
    how: 'En plus du mois en cours, quand la famille le demande.',
  },
} as const

/**
 * Heads the part on payments and expenses, while its details are worded in methods and expense,
 * which settings.ts places beside it and not inside it. Neither of those has a "saved" text, and
 * the one here names both subjects. These keys sit under settings.payments and are separate from
 * the payments namespace of texts.ts.
 */
export const payments = {
  title: 'Paiements et dépenses',
  intro: 'Ce que l’accueil peut accepter, et ce que la direction veut voir',
  saved: 'Paiements et dépenses enregistrés.',
} as const

/**
 * Cash has the word "toujours" where cheques and transfers have a hint about the details to note.
 * The texts banksHint and banks are two halves of one sentence: "Les banques se trouvent dans le"
 * runs on into "catalogue", so the second can be drawn as its own element. Changing one half means
 * reading both together, in gender and word order too. The text banksWhenOn is a whole sentence
 * and needs no second half.
 */
export const methods = {
  title: 'Modes de paiement',
  intro: 'Proposés quand une famille paie',
  cash: 'Espèces',
  always: 'toujours',
  cheque: 'Chèques',
  chequeHint: 'Avec la banque et le numéro du chèque',
  transfer: 'Virements',
  transferHint: 'Avec la référence du virement',
  banksHint: 'Les banques se trouvent dans le',
  banks: 'catalogue',
  banksWhenOn: 'Les banques se choisissent ensuite dans le catalogue.',
} as const

/**
 * The label amount runs straight into the figure that follows it, as in "une dépense au-dessus de"
 * 500. The hint states two rules that users rely on: an expense above the limit is still recorded,
 * and an empty field means no signal at all, which is not the same as a limit of 0.
 */
export const expense = {
  title: 'Plafond des dépenses',
  amount: 'Me signaler une dépense au-dessus de',
  hint: 'Elle est notée quand même. Laissez vide pour ne rien signaler.',
} as const

/** When a family counts as late, and what it is told. */
export const followUp = {
  title: 'Retards et rappels',
  intro: 'Quand une famille est en retard, et ce qu’on lui écrit',
  saved: 'Retards et rappels enregistrés.',
  card: 'Rappel de paiement',
  grace: {
    days: 'Délai avant le retard',
    none: 'Un mois est en retard dès son premier jour.',
    some_one: 'Un mois est en retard après {{count}} jour.',
    some_other: 'Un mois est en retard après {{count}} jours.',
    less: 'Un jour de moins',
    more: 'Un jour de plus',
    unit_one: 'jour',
    unit_other: 'jours',
    how: 'Le délai vaut aussi pour les frais d’inscription. Il change tout de suite la liste des impayés.',
  },
  templates: {
    insert: 'Insérer',
    fr: 'Texte en français',
    ar: 'Texte en arabe',
    defaultFr: 'Texte d’origine',
    defaultAr: 'Texte d’origine',
    limits: 'Au plus {{chars}} caractères et {{lines}} lignes',
    tooLong: 'Texte trop long : {{chars}} caractères au plus',
    tooManyLines: 'Trop de lignes : {{lines}} au plus',
  },
  placeholders: {
    famille: 'Nom de la famille',
    eleves: 'Noms des élèves',
    mois: 'Mois et frais à payer, un par ligne',
    montant: 'Total à payer',
    centre: 'Nom du centre',
    telephone_centre: 'Téléphone du centre',
  },
  preview: {
    title: 'Aperçu',
    language: 'Langue de l’aperçu',
    languages: { fr: 'Français', ar: 'العربية' },
    hint: 'Famille inventée. Ce qui est surligné se remplit tout seul.',
    sample: {
      family: 'Mme Bennani',
      student1: 'Yassine',
      student2: 'Salma',
      offer1: 'Mathématiques',
      offer2: 'Français',
    },
  },
} as const
