import { groups } from './catalogue/groups.ts'
import { banks, categories, reasons, teachers } from './catalogue/lists.ts'
import { kinds, kindTags, offers } from './catalogue/offers.ts'
import { fees, prices, units } from './catalogue/prices.ts'
import { spot } from './catalogue/spot.ts'
import { starter } from './catalogue/starter.ts'

export const catalogue = {
  title: 'Catalogue',
  tabs: {
    label: 'Parties du catalogue',
    offers: 'Offres',
    groups: 'Groupes',
    teachers: 'Enseignants',
    reasons: 'Motifs',
    categories: 'Catégories',
    banks: 'Banques',
  },
  showArchived: 'Montrer les archives',
  rights: {
    switch: 'La secrétaire peut modifier',
    switchHint: 'Sans cela, la secrétaire ne change que les groupes qui existent.',
    nowOn: 'La secrétaire peut maintenant modifier le catalogue.',
    nowOff: 'Seule la direction peut maintenant modifier le catalogue.',
    secretaryOn: 'Vous pouvez modifier le catalogue.',
    secretaryOff:
      'La direction tient le catalogue. Vous pouvez changer l’horaire et l’enseignant d’un groupe.',
  },
  actions: 'Actions',
  archived: 'aux archives',
  edit: 'Modifier',
  later: 'Plus tard',
  none: 'aucun',
  noneFeminine: 'aucune',
  optional: 'Facultatif',
  withColon: '{{label}} :',
  weekdays: {
    '1': 'Lundi',
    '2': 'Mardi',
    '3': 'Mercredi',
    '4': 'Jeudi',
    '5': 'Vendredi',
    '6': 'Samedi',
    '7': 'Dimanche',
  },
  weekdaysShort: {
    '1': 'lun.',
    '2': 'mar.',
    '3': 'mer.',
    '4': 'jeu.',
    '5': 'ven.',
    '6': 'sam.',
    '7': 'dim.',
  },
  offers,
  kinds,
  kindTags,
  prices,
  fees,
  units,
  groups,
  teachers,
  reasons,
  categories,
  banks,
  spot,
  starter,
} as const
