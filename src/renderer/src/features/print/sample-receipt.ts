/*
 * Makes up a receipt with a chosen number of lines, for trying out a printer without real data.
 * sampleReceipt settles the number of lines, and sampleLine fills each from short lists that it
 * goes round in turn. The output is fixed for a given number, so two trial prints can be compared.
 * The centre is exported apart, as the sheet takes it next to the receipt.
 */
import type { Centre } from '../../../../shared/answers/core.ts'
import type { ReceiptLineView, ReceiptView } from '../../../../shared/answers/receipts.ts'
import { sumC } from '../../../../shared/sums.ts'
import { RECEIPT_LINES_MAX } from '../../../../shared/types/limits.ts'

/** The longest heading and foot that a receipt can have. */
export const SAMPLE_CENTRE: Centre = {
  name: 'Centre Exemple de soutien scolaire',
  address: '12, rue de l’Exemple, 2e étage, quartier Modèle, Casablanca',
  phone: '+212522000000',
  ice: '001234567000089',
  if: '12345678',
  rc: '4321',
  patente: '34567890',
  cnss: '7654321',
  authorisation: '123/2026',
  footerFr: [
    'Tout mois commencé est dû en entier. Il n’est pas remboursé, même en cas d’absence prolongée.',
    'Un cours annulé par le centre est rattrapé dans les quinze jours, à une heure dite aux familles.',
    'Gardez ce reçu : il est demandé pour toute réclamation, pour un changement de groupe, etc.',
  ].join('\n'),
  footerAr: [
    'كل شهر بدأ فهو مستحق كاملا، ولا يسترجع مبلغه ولو في حالة غياب طويل عن الحصص المبرمجة.',
    'كل حصة يلغيها المركز تعوض في أجل خمسة عشر يوما، في وقت يخبر به المركز جميع الأسر المعنية.',
    'المرجو الاحتفاظ بهذا الوصل، فهو مطلوب عند كل شكاية وعند كل طلب لتغيير الفوج أو المادة.',
  ].join('\n'),
}

/** Latin and Arabic letters in turn, short names and names that must wrap. */
const STUDENTS = [
  'Salma Exemple',
  'آدم مثال',
  'Mohamed Amine Exemple',
  'فاطمة الزهراء مثال',
  'Marie-Charlotte Aurélie Inès de la Famille Exemple',
  'عبد الرحمان ياسين بن عبد الله مثال',
  'Lina Exemple Modèle',
]

/**
 * Some have no Arabic name, so that lines with one name and with two both appear, and the last is
 * long enough to try the wrapping.
 */
const OFFERS: [fr: string, ar: string | null][] = [
  ['Mathématiques · 2e Bac', 'الرياضيات · الثانية باكالوريا'],
  ['Physique-chimie · 1re Bac', null],
  ['Français · 3e année collège', 'الفرنسية · الثالثة إعدادي'],
  ['Anglais · Tronc commun', null],
  [
    'Sciences de la vie et de la Terre · 2e Bac sciences expérimentales',
    'علوم الحياة والأرض · الثانية باكالوريا علوم تجريبية',
  ],
]

/**
 * In centimes: 350_00 is 350.00.
 */
const AMOUNTS_C = [350_00, 400_00, 300_00, 250_00, 450_00]

/**
 * In turn a whole month, a range across two months, a month of 31 days and a course without an
 * end, which takes PeriodText through its cases other than the fee.
 */
const PERIODS: [start: string, end: string | null][] = [
  ['2026-11-01', '2026-11-30'],
  ['2026-11-12', '2026-12-11'],
  ['2026-12-01', '2026-12-31'],
  ['2026-11-12', null],
]

/**
 * Months count from 0 in Date.UTC, so 10 is November; the day agrees with the receipt's paidOn.
 */
const PAID_AT_MS = Date.UTC(2026, 10, 12, 13, 30)

/** A receipt that nobody paid, to see on paper what a printer makes of it. */
export function sampleReceipt(askedLines: number): ReceiptView {
  // Zero, 2.5 or a number above the maximum gives one line instead of an error, so something is
  // still printed.
  const count =
    Number.isInteger(askedLines) && askedLines >= 1 && askedLines <= RECEIPT_LINES_MAX
      ? askedLines
      : 1
  // Made before the receipt because the total is summed from these very lines: three of them cost
  // 35000, 40000 and 30000, together 105000.
  const lines = Array.from({ length: count }, (_, at) => sampleLine(at))
  return {
    id: 1,
    year: 2026,
    no: 123,
    number: '2026-000123',
    payer: {
      id: 1,
      kind: 'family',
      name: 'Famille Exemple',
      nameAlt: null,
      phone1: null,
      phone2: null,
    },
    paidOn: '2026-11-12',
    atMs: PAID_AT_MS,
    byName: 'Nadia Exemple',
    cashPeriodId: 1,
    totalC: sumC(lines),
    paper: null,
    method: { kind: 'cash' },
    lines,
    status: 'valid',
    reversal: null,
    checkCode: '7F3A-09BC',
  }
}

function sampleLine(at: number): ReceiptLineView {
  const of = <Item>(list: readonly Item[]) => list[at % list.length]!
  const [offerNameFr, offerNameAr] = of(OFFERS)
  const [startDate, endDate] = of(PERIODS)
  // The due id is the position plus 1, which keeps the ids distinct, as the sheet uses them for
  // its keys. Offers and amounts are both five long, so an offer keeps the same price wherever it
  // comes up again.
  return {
    dueId: at + 1,
    studentName: of(STUDENTS),
    studentNameAlt: null,
    offerNameFr,
    offerNameAr,
    period: 0,
    startDate,
    endDate,
    amountC: of(AMOUNTS_C),
    fee: null,
  }
}
