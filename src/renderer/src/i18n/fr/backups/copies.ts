/** The copies that leave the PC. */
export const usb = {
  title: 'Clés USB',
  add: 'Ajouter une clé',
  intro:
    'Chaque sauvegarde est copiée sur les clés branchées. Gardez-en une hors du centre, et rapportez-la chaque semaine.',
  none: 'Aucune clé USB',
  noneHint: 'Ajoutez-en une : si le PC est volé ou en panne, les données restent.',
  label: 'Nom',
  state: 'État',
  lastCopy: 'Dernière copie',
  action: 'Actions',
  actionsOf: 'Actions pour {{label}}',
  present: 'Branchée',
  absent: 'Pas branchée',
  forget: 'Oublier cette clé',

  addTitle: 'Ajouter une clé USB',
  addIntro: 'Branchez la clé, puis donnez-lui un nom facile à reconnaître.',
  noCandidate: 'Aucune clé trouvée. Branchez-la, puis cherchez de nouveau.',
  find: 'Chercher de nouveau',
  candidate: 'Trouvée dans',
  candidateLabel: 'Nom de la clé',
  register: 'Ajouter',
  added: 'C’est ajouté :',
} as const

export const encrypted = {
  title: 'Copie chiffrée',
  on: 'Activée',
  off: 'Désactivée',
  short: 'Chaque sauvegarde est aussi copiée ici. Seule votre phrase secrète l’ouvre.',
  configure: 'Configurer',
  folder: 'Dossier',
  lastCopy: 'Dernière copie',
  saved: 'C’est enregistré.',
  notSaved: 'Le réglage de la copie chiffrée n’a pas abouti. Recommencez.',

  intro:
    'Une copie de chaque sauvegarde, dans un dossier de votre choix. Personne ne l’ouvre sans la phrase secrète.',
  enabled: 'Faire une copie chiffrée',
  passphrase: 'Phrase secrète',
  passphraseHint: 'Au moins {{min}} caractères. Gardez-la sur papier : elle ne se retrouve pas.',
  passphraseKept: 'Laissez vide pour garder la phrase actuelle.',
  passphraseConfirm: 'La même phrase, encore une fois',
  save: 'Enregistrer',

  check: {
    open: 'Vérifier une copie',
    title: 'Vérifier une copie chiffrée',
    intro: 'Le fichier est ouvert et contrôlé. Vos données ne changent pas.',
    file: 'Emplacement du fichier',
    passphrase: 'Phrase secrète',
    submit: 'Vérifier',
    ok: 'Cette copie s’ouvre, et elle est entière.',
  },
} as const
