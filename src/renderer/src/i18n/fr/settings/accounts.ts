/**
 * Words the parts of the settings that concern who may open the program: passwords, the
 * secretary's account, the screen lock and the recovery sheet. Each export becomes a direct child
 * of the settings namespace, so its name is part of the key, as in settings.lock.hint. The exports
 * share no values, and a wording repeated in two of them has to be changed in both.
 */
export const accounts = {
  title: 'Comptes',
  introAdmin: 'Qui ouvre le programme, et avec quel mot de passe',
  intro: 'Votre mot de passe',
} as const

export const password = {
  title: 'Mon mot de passe',
  intro: 'Personne d’autre ne doit le connaître.',
  current: 'Mot de passe actuel',
  new: 'Nouveau mot de passe',
  confirm: 'Le même, encore une fois',
  submit: 'Changer mon mot de passe',
  done: 'Mot de passe changé.',
} as const

/**
 * Serves two situations: createIntro, name, password and create word a new account, while
 * resetIntro, account, newPassword, reset and resetDone word a new password for an existing one.
 */
export const secretary = {
  title: 'Compte de la secrétaire',
  createIntro: 'Elle encaisse et inscrit sous son propre nom.',
  resetIntro: 'Elle a oublié son mot de passe ? Donnez-lui-en un nouveau.',
  name: 'Son nom',
  password: 'Son mot de passe',
  create: 'Créer son compte',
  account: 'Compte',
  newPassword: 'Nouveau mot de passe',
  reset: 'Changer son mot de passe',
  resetDone: 'Mot de passe changé. Dites-le-lui.',
} as const

/**
 * The unit stands apart from its number, yet still needs the count to pick a form: 1 gives
 * "minute", 5 gives "minutes". The place <keys/> is filled by an element, not by a value.
 */
export const lock = {
  section: 'Verrouillage',
  intro: 'Quand personne n’est à l’accueil',
  title: 'Verrouillage de l’écran',
  minutes: 'Verrouiller sans activité après',
  unit_one: 'minute',
  unit_other: 'minutes',
  hint: 'De {{min}} à {{max}} minutes',
  now: 'Pour verrouiller tout de suite : <keys/>',
  saved: 'Délai enregistré.',
} as const

/**
 * The confirm texts must keep saying that the old code stops working, since a printed sheet
 * becomes useless once a new one is made.
 */
export const recovery = {
  title: 'Feuille de secours',
  intro:
    'Son code est le seul moyen de revenir si vous oubliez votre mot de passe. Demandez une nouvelle feuille si l’ancienne est perdue ou a été vue.',
  open: 'Nouvelle feuille',
  confirm: {
    title: 'Créer une nouvelle feuille ?',
    body: 'L’ancien code ne marchera plus.',
    next: 'Vous imprimerez la nouvelle feuille tout de suite, avant de continuer.',
    go: 'Créer la feuille',
  },
} as const
