export const preview = {
  title: 'L’aperçu',
  intro: 'Voici ce que l’import fera. Rien n’est encore écrit.',
  counts: 'La liste en chiffres',
  count: {
    rows: 'Lignes du fichier',
    newFamilies: 'Nouvelles familles',
    matchedFamilies: 'Familles déjà connues',
    newStudents: 'Nouveaux élèves',
    matchedStudents: 'Élèves déjà connus',
    newEnrolments: 'Inscriptions',
    rowsWithProblems: 'Lignes à corriger',
  },

  keptOut_one:
    '<count/> ligne ne sera pas importée. Corrigez-la ici si possible, sinon dans Excel.',
  keptOut_other:
    '<count/> lignes ne seront pas importées. Corrigez ici ce qui peut l’être, et le reste dans Excel.',
  prices: {
    title: 'Des offres n’ont pas encore de tarif',
    line: '<offer/> : à partir du <date/>',
    set: 'Indiquer le tarif',
  },
  reason: {
    none: 'Des prix sont sous le tarif, et il n’existe pas encore de motif pour cela.',
    create: 'Créer un motif',
    label: 'Motif des prix sous le tarif',
    hint: 'Il vaut pour toutes les lignes de la liste.',
    choose: 'Choisir un motif',
  },
  calendarMonths: 'Le centre compte les mois du 1er au dernier jour.',

  rowsTitle: 'Les lignes',
  rowsHint: 'Celles à corriger viennent en premier.',
  filter: {
    label: 'Lignes affichées',
    all: 'Toutes',
    problems: 'Laissées de côté',
    ready: 'À importer',
  },
  none: {
    all: 'Le fichier n’a aucune ligne',
    problems: 'Aucune ligne n’est laissée de côté',
    ready: 'Aucune ligne ne peut être importée',
  },
  shownFirst: 'Les {{max}} premières lignes sont affichées.',
  table: 'Lignes du fichier',
  line: 'Ligne',
  studentPayer: 'Élève et parent',
  offer: 'Offre et groupes',
  start: 'Début',
  paidUntil: 'Payé jusqu’au',
  firstDue: 'Premier mois à payer',
  amount: 'Prix',
  remarks: 'Remarques',
  prorata: 'au prorata',
  state: {
    review: 'à corriger',
    keptOut: 'en attente',
    skipped: 'déjà inscrit',
    ready: 'prête',
  },
} as const

export const problems = {
  hidden_character: '{{field}} : un caractère invisible est à effacer',
  missing: '{{field}} : à remplir',
  bad_name: '{{field}} : {{max}} caractères au plus',
  bad_phone: '{{field}} : ce n’est pas un numéro',
  bad_date: '{{field}} : ce n’est pas une date comme 15/09/2026',
  // One such date is enough for the whole column.
  date_month_first:
    '{{field}} : la colonne a des dates mois/jour, comme 09/25/2026. Mettez le jour d’abord.',
  unknown_offer: 'Offre à choisir à l’étape des noms',
  paid_until_before_start: 'Payé jusqu’à un jour d’avant le début',
  paid_until_too_far: 'Payé plus de 12 mois d’avance',
  bad_amount: '{{field}} : ce n’est pas un montant',
  duplicate_row: 'Le même élève a déjà une ligne pour cette offre',
  unknown_group: 'Groupe à choisir à l’étape des noms',
  group_not_in_offer: 'Ce groupe n’est pas un groupe de l’offre',
  group_ended: 'Ce groupe est terminé à cette date',
  group_required: 'Il manque un groupe',
  too_many_groups: 'Trop de groupes pour cette offre',
  one_group_per_subject: 'Un seul groupe par matière',
  no_list_price: 'L’offre n’a pas de tarif à cette date',
  price_above_list: 'Prix au-dessus du tarif',
  reason_required: 'Motif du prix à choisir plus haut',
} as const

export const notices = {
  family_kept_out: 'Une autre ligne de la famille est à corriger',
  list_price: 'Sans prix : c’est le tarif',
  below_list: 'Prix sous le tarif',
  start_guessed: 'Début : le lendemain du dernier jour payé',
  family_matched: 'Famille déjà connue',
  student_matched: 'Élève déjà connu',
  already_enrolled: 'Rien à écrire : l’inscription existe',
} as const
