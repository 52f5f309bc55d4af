import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import type { LedgerRowView } from '../../../../shared/answers/teachers.ts'
import { LANGUAGES } from '../../../../shared/types/limits.ts'
import { formatMoney } from '../../i18n/formats.ts'
import { i18n } from '../../i18n/i18n.ts'
import { rowText } from './row-text.tsx'

/**
 * A full share row, so a case names just the fields that matter to it. The figures read as 12,5 %
 * (rateBp 1250) of 150,00 DH (baseC 15000).
 */
const ROW: LedgerRowView = {
  id: 1,
  month: '2026-11',
  kind: 'share',
  amountC: 18_75,
  onDate: '2026-11-05',
  reversesId: null,
  reversed: false,
  receipt: { id: 4, number: '2026-000088' },
  paysFor: { startDate: '2026-11-01', endDate: '2026-11-30' },
  studentName: 'Salma',
  offerNameFr: 'Maths',
  offerNameAr: 'الرياضيات',
  groupId: 2,
  sessionId: null,
  heldOn: null,
  baseC: 150_00,
  rateBp: 1250,
  parts: 2,
  minutes: null,
  forMonth: null,
}

test.each<[Partial<LedgerRowView>, fr: string, ar: string]>([
  [
    {},
    'Maths, Salma, du 01/11/2026 au 30/11/2026, reçu 2026-000088 : 12,5 % de 150,00 DH (paiement divisé par 2)',
    'الرياضيات، Salma، من 01/11/2026 إلى 30/11/2026، وصل 2026-000088: 12,5 % من 150,00 درهم (الأداء مقسوم على 2)',
  ],
  [
    { parts: 1 },
    'Maths, Salma, du 01/11/2026 au 30/11/2026, reçu 2026-000088 : 12,5 % de 150,00 DH',
    'الرياضيات، Salma، من 01/11/2026 إلى 30/11/2026، وصل 2026-000088: 12,5 % من 150,00 درهم',
  ],
  [
    { baseC: null, paysFor: { startDate: '2026-11-01', endDate: null }, offerNameAr: null },
    'Maths, Salma, formation entière, reçu 2026-000088',
    'Maths، Salma، تكوين كامل، وصل 2026-000088',
  ],
  [
    { kind: 'session', heldOn: '2026-11-03', minutes: 65, baseC: 120_00 },
    'Séance du 03/11/2026, Maths A : 1 h 05 à 120,00 DH l’heure',
    'حصة 03/11/2026، Maths A: 1 س 05 د بسعر 120,00 درهم للساعة',
  ],
  [
    { kind: 'monthly', forMonth: '2026-10', amountC: 3000_00 },
    'Montant fixe (octobre 2026) : 3 000,00 DH',
    'المبلغ الثابت (أكتوبر 2026): 3 000,00 درهم',
  ],
  // What a row takes back is told with its own figures, without their sign.
  [
    { kind: 'session', minutes: null, amountC: -80_00, reversesId: 7 },
    'Annulation : Séance du 05/11/2026, Maths A : 80,00 DH',
    'إلغاء: حصة 05/11/2026، Maths A: 80,00 درهم',
  ],
  [{ kind: 'advance', reversesId: 7 }, 'Annulation : Avance', 'إلغاء: تسبيق'],
])('the pay row %o is worded in both languages', (changes, fr, ar) => {
  // Tags are stripped so that the words alone count, not the elements around them. Non-breaking
  // spaces become plain ones, which lets the expected strings be typed normally.
  const sentences = LANGUAGES.map((language) =>
    renderToStaticMarkup(
      rowText(
        { ...ROW, ...changes },
        {
          t: i18n.getFixedT(language, 'teachers'),
          language,
          money: (centimes) => formatMoney(centimes, language),
          groupLabel: () => 'Maths A',
        },
      ),
    )
      .replace(/<[^>]*>/g, '')
      .replaceAll('\u00a0', ' '),
  )
  // The pair follows the order of LANGUAGES, so French has to come first there and Arabic second.
  expect(sentences).toEqual([fr, ar])
})
