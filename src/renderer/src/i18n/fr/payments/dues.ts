/** What is owed, in the words that every money screen uses. */
export const due = {
  fee: 'Frais d’inscription',
  course: 'Formation entière',
  from: 'du',
  to: 'au',
  lateSince: 'en retard depuis le',
  lateFrom: 'en retard à partir du',
  startsOn: 'commence le',
  paid: 'payé',
  paidBy: 'payé par',
} as const
