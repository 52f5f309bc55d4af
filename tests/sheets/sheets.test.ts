/*
 * Prints sample documents on the papers that suit them and reads the PDFs back to check their
 * wording, page size and margins. `printed` draws a document in the window and answers the PDF
 * with the height that the page reported. `linesOf` and `pagesOf` turn the PDF into lines of text
 * and into words with their places in millimetres, and `strays` holds those places against the
 * margins. The last test goes without `printed` and looks at what the print page asks of its host
 * when it has no job to draw.
 */
import { expect, test } from 'vitest'

import type { PrintDocument, PrintPaper } from '../../src/shared/answers/printing.ts'
import { Host } from '../window/pages.ts'
import { pages } from '../window/set-up.ts'
import { CANCELLED_DUPLICATE, DOCUMENTS, LONG_DOCUMENTS } from './documents.ts'
import { printed } from './press.ts'
import { linesOf, type PageRead, pagesOf, withoutSpaces, type Word } from './reading.ts'

/**
 * The test of long documents runs once for each document and paper paired here. The record's type
 * asks for every kind, so a new kind without papers fails the type check.
 */
const PAPERS: Record<PrintDocument['kind'], PrintPaper[]> = {
  calibration: ['ticket80', 'a5'],
  sample_receipt: ['ticket80', 'a5'],
  receipt: ['ticket80', 'a5', 'a4_two_a5'],
  close_sheet: ['ticket80', 'a5'],
  recovery_sheet: ['ticket80', 'a5'],
  payout_slip: ['a4_two_a5'],
  family_statement: ['a4'],
  month_report: ['a4'],
}
const JOB_ID = '0a1b2c3d-0000-4000-8000-000000000000'

/** The box of a letter is larger than its ink, above all in height. */
const ASIDE_MM = 0.5
/**
 * Taken off the margin at the top and at the bottom: with a ticket's 5 mm, a word's box may begin
 * anywhere below the first 3 mm.
 */
const ABOVE_MM = 2

/** Pieces of lines from the left edge of the paper to the right one. */
const SAID: [PrintDocument, PrintPaper, string[][]][] = [
  [
    DOCUMENTS.receipt,
    'ticket80',
    [
      ['Reçu n°', '2026-000123', 'وصل رقم'],
      ['Date', '12/11/2026 16:42', 'التاريخ'],
      ['2.', 'سلمى الإدريسي', '300,00 DH'],
      ['du 12/11/2026 au 11/12/2026'],
      ['11/12/2026', 'إلى', '12/11/2026', 'من'],
      ['Inscription 2026-2027', '2026-2027', 'تسجيل'],
      ['Total', '1 150,00 DH'],
      ['درهم', '1 150,00', 'المجموع'],
    ],
  ],
  [
    CANCELLED_DUPLICATE,
    'a5',
    [['DUPLICATA', 'نظير'], ['ANNULÉ le 14/11/2026'], ['14/11/2026', 'ملغى بتاريخ']],
  ],
  [
    DOCUMENTS.sample_receipt,
    'ticket80',
    [
      ['SPECIMEN', 'نموذج'],
      ['Total', '1 050,00 DH'],
    ],
  ],
  [
    DOCUMENTS.close_sheet,
    'ticket80',
    [
      ['Sorties', '-150,00', 'المبالغ الخارجة'],
      ['Compté', '12 987,50', 'المعدود'],
      ['Écart', '-12,50', 'الفرق'],
      ['dont autres', '2', 'منها غير ذلك'],
      ['9f86d081 884c7d65 9a2feaa0 c55ad015'],
    ],
  ],
  [
    DOCUMENTS.payout_slip,
    'a4_two_a5',
    [
      ['Exemplaire de l’enseignant', 'نسخة الأستاذ', 'Exemplaire du centre', 'نسخة المركز'],
      ['Montant versé', '2 180,00', 'المبلغ المؤدى'],
      ['Maths 2Bac A – Mathématiques · 2e Bac : 1 h 30 à 120,00 DH l’heure'],
    ],
  ],
  [
    DOCUMENTS.family_statement,
    'a4',
    [
      ['03/09/2026', 'Paiement', 'Yassine El Idrissi'],
      ['-350,00', '500,00', '2026-000088'],
      ['+1 300,00', '2 150,00'],
      ['Solde final', '2 150,00', 'الرصيد النهائي'],
      ['Au 12/11/2026, 850,00 DH sont en retard.'],
    ],
  ],
  [
    DOCUMENTS.month_report,
    'a4',
    [
      ['Rapport du mois – novembre 2026', '2026', 'تقرير الشهر – نونبر'],
      ['Total', '19 900,00', '-850,00', '19 050,00'],
      ['Écarts de caisse', '+12,50', 'فروق الصندوق'],
    ],
  ],
  [
    DOCUMENTS.recovery_sheet,
    'a5',
    [['7K3M-Q9ZT-2XWA-BH5C-R8ND'], ['Compte', 'Salma Berrada', 'الحساب']],
  ],
  [
    DOCUMENTS.calibration,
    'a5',
    [
      ['Taille : 148 × 210 mm'],
      // As the program prints it, and as it would come out without care.
      ['06 12 34 56 78', 'اتصلوا بالرقم'],
      ['78 56 34 12 06', 'اتصلوا بالرقم'],
    ],
  ],
]

test.each(SAID)('a $kind says its figures in both languages, on one page', async (...row) => {
  const [document, paper, said] = row
  // The interface runs right to left; the paper doesn't.
  const { pdf, heightMm } = await printed(pages, document, { paper, language: 'ar' })
  // Line breaks stay while spaces and direction marks go, so the pieces of an entry must stand
  // side by side on one line, in their order. `['Total', '1 150,00 DH']` is looked for as
  // `Total1150,00DH`.
  const text = linesOf(pdf).join('\n')
  for (const pieces of said) expect(text).toContain(withoutSpaces(pieces.join('')))

  const [page, ...more] = pagesOf(pdf)
  expect(more).toEqual([])
  // The sizes read from the PDF are rounded but the reported `heightMm` is not, so a ticket passes
  // only when it reports whole millimetres.
  expect([page!.widthMm, page!.heightMm].map(Math.round)).toEqual(
    { ticket80: [80, heightMm], a5: [148, 210], a4_two_a5: [297, 210], a4: [210, 297] }[paper],
  )
})

test.each([
  ['measured', 'the page is as long as the sheet', (heightMm: number) => heightMm],
  ['fixed_80x297', 'the whole page stands on the longest ticket', () => 297],
] as const)('on a roll that is %s, %s', async (mode, _, expected) => {
  const { pdf, heightMm } = await printed(pages, DOCUMENTS.calibration, { paper: 'ticket80', mode })
  const [page, ...more] = pagesOf(pdf)
  expect(more).toEqual([])
  // A measured roll must match the height that the page reported; a fixed one is 297 mm whatever
  // was reported.
  expect(Math.round(page!.heightMm)).toBe(expected(heightMm))
})

test.each(
  LONG_DOCUMENTS.flatMap((document) =>
    PAPERS[document.kind].map((paper) => ({ kind: document.kind, paper, document })),
  ),
)('a long $kind keeps whole lines inside the margins of $paper', async ({ document, paper }) => {
  const { pdf } = await printed(pages, document, { paper })
  const read = pagesOf(pdf)
  // A roll has one page, however long.
  expect(read.length > 1).toBe(paper !== 'ticket80')
  // `strays` answers the words themselves, so a failure shows which text stands in a margin.
  expect(read.flatMap((page) => strays(page, paper))).toEqual([])
})

test.each([
  ['of ordinary letters', 'No 4/07/1/2021 du 12/09/21', 'CARNET3/2026/0123'],
  ['wider than the paper', 'W'.repeat(30), 'W'.repeat(20)],
])('a long value %s pushes nothing off the roll', async (_, authorisation, no) => {
  // The rest of the sample receipt is kept, so its RC number and its control code can be looked
  // for below, after the long values.
  const { payload } = DOCUMENTS.receipt
  const centre = { ...payload.centre, cnss: '1234567', authorisation }
  const receipt = { ...payload.receipt, paper: { no, date: '2026-11-10' } }
  const document = { kind: 'receipt', payload: { ...payload, centre, receipt } } as const
  const { pdf } = await printed(pages, document, { paper: 'ticket80' })

  expect(strays(pagesOf(pdf)[0]!, 'ticket80')).toEqual([])
  // What lies wholly beyond the edge is not in the file at all.
  const lines = linesOf(pdf)
  // `lines` is an array, so this asks for a whole line equal to the text, with nothing lost at
  // either end.
  expect(lines).toContain(withoutSpaces('RC 4321 السجل التجاري'))
  expect(lines).toContain(withoutSpaces('Contrôle 7F3A-09BC رمز المراقبة'))
  // The long value may break over several lines with Arabic letters between its parts. Joining the
  // lines and dropping those letters brings the parts together again.
  expect(lines.join('').replace(/\p{Script=Arabic}/gu, '')).toContain(withoutSpaces(authorisation))
})

test.each([
  ['without its content', JOB_ID, { kind: 'receipt', paper: 'a5', mode: 'measured', payload: {} }],
  ['that is not the current one', JOB_ID, undefined],
  ['without an id', 'anything', undefined],
])('a job %s is never printed', async (_, id, job) => {
  const host = new Host(job && { 'print.getJob': { id, ...job } as never })
  const page = await pages.show(`#/print/${id}`, host)
  await page.getByRole('alert').waitFor()
  // The alert has been waited for, so the asking is over by now. A well-formed id leads to one
  // question for the job, a malformed one to none, and in no case is `print.ready` sent.
  expect(host.asked.map(({ channel }) => channel)).toEqual(id === JOB_ID ? ['print.getJob'] : [])
})

/** The words that stand in a margin, but for those along the line to cut. */
function strays({ widthMm, heightMm, words }: PageRead, paper: PrintPaper): string[] {
  // With the allowances, a word on an 80 mm ticket must begin beyond 4 mm and end before 76 mm.
  const [side, end] = paper === 'ticket80' ? [4.5, 5] : [10, 10]
  const halves = paper === 'a4_two_a5' ? 2 : 1
  const half = widthMm / halves
  // The remainder measures a word from the edge of its own half. On 297 mm in two halves of 148.5,
  // a word from 140 to 150 mm has the remainders 140 and 1.5 and passes, which is how text along
  // the line to cut is let through.
  const isInside = ({ left, right, top, bottom }: Word) =>
    top > end - ABOVE_MM &&
    bottom < heightMm - end + ABOVE_MM &&
    left % half > side - ASIDE_MM &&
    right % half < half - side + ASIDE_MM
  return words.filter((word) => !isInside(word)).map(({ text }) => text)
}
