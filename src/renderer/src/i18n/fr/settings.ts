import { accounts, lock, password, recovery, secretary } from './settings/accounts.ts'
import { centre, footer, ids, preview } from './settings/centre.ts'
import { billing, expense, followUp, methods, payments } from './settings/months.ts'
import { printers, start } from './settings/receipts.ts'

/** What the centre sets once, and changes now and then. */
export const settings = {
  title: 'Réglages',
  subtitle: 'Pour <centre/>',
  thisPost: 'Pour ce PC',
  nav: {
    label: 'Parties des réglages',
    centre: 'Centre',
    receipts: 'Reçus',
    months: 'Mois et paiements',
    accounts: 'Comptes',
    changed: '(à enregistrer)',
    groups: { system: 'Programme' },
    import: 'Importer une liste',
    advanced: 'État du programme',
  },
  save: {
    changed: 'modifié',
    changes_one: '{{count}} modification à enregistrer',
    changes_other: '{{count}} modifications à enregistrer',
    clean: 'Tout est enregistré',
    cancel: 'Annuler',
    save: 'Enregistrer',
  },
  centre,
  receipts: {
    title: 'Reçus',
    intro: 'Où ils sont imprimés, et leurs numéros',
    ids,
    footer,
    preview,
    start,
  },
  printers,
  months: {
    title: 'Mois et paiements',
    intro: 'Ce que les familles doivent, et comment elles paient',
  },
  billing,
  payments,
  methods,
  expense,
  followUp,
  accounts,
  password,
  secretary,
  lock,
  recovery,
} as const
