/** Who the centre is on paper. */
export const centre = {
  title: 'Centre',
  intro: 'Ce qui est imprimé sur les reçus et les documents',
  saved: 'Centre enregistré.',
  identity: {
    title: 'Coordonnées',
    hint: 'En tête des reçus et des documents',
    name: 'Nom',
    address: 'Adresse',
    phone: 'Téléphone',
  },
  logo: {
    title: 'Logo',
    current: 'Logo enregistré',
    chosen: 'Logo choisi',
    none: 'Aucun logo',
    removing: 'Le logo sera retiré.',
    hint: 'Image PNG, JPEG ou WebP, de {{max}} Mo au plus. Les tickets l’impriment en noir, sans gris.',
    choose: 'Choisir une image',
    remove: 'Retirer',
    tooLarge: 'Cette image est trop lourde : {{max}} Mo au plus.',
    notImage: 'Ce fichier n’est pas une image PNG, JPEG ou WebP.',
    unreadable: 'Cette image n’a pas pu être lue. Essayez-en une autre.',
  },
} as const

/** The numbers that the centre is registered under. */
export const ids = {
  title: 'Identifiants',
  aside: 'Seuls ceux qui sont remplis sont imprimés.',
  ice: 'ICE',
  iceHint: '15 chiffres',
  if: 'Identifiant fiscal (IF)',
  rc: 'Registre du commerce (RC)',
  patente: 'Taxe professionnelle',
  cnss: 'CNSS',
  authorisation: 'Autorisation',
} as const

/**
 * The place {{max}} has two meanings here: in the count forms it is the highest number of lines,
 * in hint the highest number of characters, where {{lines}} gives the lines. With count 2 and max
 * 4 the text reads "2 lignes sur 4". French takes the "one" form for 0 as well, so an empty footer
 * reads "0 ligne sur 4". Swapping the two limits in a caller would still give a fluent but false
 * sentence.
 */
export const footer = {
  title: 'Bas du reçu',
  aside: '{{lines}} lignes par langue',
  fr: 'En français',
  ar: 'En arabe',
  count_one: '{{count}} ligne sur {{max}}',
  count_other: '{{count}} lignes sur {{max}}',
  hint: 'Par exemple les horaires. Au plus {{max}} caractères et {{lines}} lignes.',
} as const

/**
 * The paper width is written into the text and takes no value, so it has to be edited here if the
 * preview is ever drawn for another width.
 */
export const preview = {
  title: 'Aperçu',
  paper: 'ticket de 80 mm',
  label: 'Bas d’un reçu avec ces textes',
} as const
