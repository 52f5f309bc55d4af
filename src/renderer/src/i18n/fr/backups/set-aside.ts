/** The protected backups that the data don't hold, or are no longer compared with. */
export const setAside = {
  title: 'Des sauvegardes contiennent plus que ces données',
  intro:
    'Si elles viennent de ce centre, restaurez la plus récente. Écartez seulement une sauvegarde venue d’ailleurs.',
  action: 'Écarter',
  done: 'La sauvegarde est écartée.',
  confirm: {
    title: 'Écarter cette sauvegarde ?',
    body: 'Les données ne seront plus comparées à elle. Ce qu’elle contient de plus restera absent.',
    yes: 'Écarter la sauvegarde',
  },
} as const

export const excused = {
  title: 'Sauvegardes écartées',
  intro:
    'Les données ne leur sont plus comparées. Si vous n’en reconnaissez pas une, quelqu’un a changé les données.',
  none: 'Aucune sauvegarde écartée',
  how: 'Raison',
  hows: { restore: 'Restauration', set_aside: 'Écartée par la direction' },
  when: 'Écartée le',
  noteAt: 'Note protégée le',
  noteWaiting: 'en attente',
} as const
