import { sessions } from './teachers/sessions.ts'
import { modeHints, modes, terms } from './teachers/terms.ts'

export const teachers = {
  sessions,
  terms,
  modes,
  modeHints,
  pay: { fromCatalogue: 'Paie des enseignants' },
  statement: {
    rows: 'Détail du mois',
    noRows: 'Rien ce mois-ci.',
    carried: 'Report des mois passés',
    earned: 'Gagné ce mois-ci',
    advances: 'Avances',
    balance: 'Solde',
    course: 'formation entière',
    paysFor: 'du <start/> au <end/>',
    kinds: {
      share:
        '<offer/>, <student/>, <month/>, reçu <receipt/> : <rate/> de <base/> (paiement divisé par <parts/>)',
      shareShort: '<offer/>, <student/>, <month/>, reçu <receipt/>',
      perStudent: '<offer/>, <student/>, <month/>, reçu <receipt/> : <amount/> par élève',
      session: 'Séance du <date/>, <group/> : <amount/>',
      sessionHour: 'Séance du <date/>, <group/> : <duration/> à <rate/> l’heure',
      sessionHourShort: 'Séance du <date/>, <group/> : <duration/>',
      monthly: 'Montant fixe du mois : <amount/>',
      monthlyFor: 'Montant fixe (<month/>) : <amount/>',
      advance: 'Avance',
      payout: 'Versement',
      reversal: 'Annulation de : <row/>',
    },
  },
} as const
