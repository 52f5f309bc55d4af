/*
 * Holds invented print documents, from plain ones to those that fill several sheets. Small
 * builders make a usual line and let the caller replace fields of it; the documents are put
 * together from such lines and from one shared centre, payer and logo. The long documents copy
 * parts of the plain ones, so a change to a plain one shows up there too. Amounts are whole
 * hundredths, grouped to be read as such: 350_00 is 350.00. The sums are written by hand and have
 * to be kept in step with the lines.
 */
import { crc32, deflateSync } from 'node:zlib'

import type { Centre } from '../../src/shared/answers/core.ts'
import type { PrintDocument } from '../../src/shared/answers/printing.ts'
import type { ReceiptLineView, ReceiptView } from '../../src/shared/answers/receipts.ts'
import type { StatementLine } from '../../src/shared/answers/reports.ts'
import type { LedgerRowView } from '../../src/shared/answers/teachers.ts'

// Eight documents of a centre that doesn't exist, one of each kind.

const CENTRE: Centre = {
  name: 'Centre Al Amal',
  address: '14, rue Ibn Sina, Salé',
  phone: '0537000000',
  ice: '001234567000089',
  if: '12345678',
  rc: '4321',
  patente: '34567890',
  cnss: null,
  authorisation: null,
  footerFr: 'Tout mois commencé est dû.\nGardez ce reçu : il est demandé pour toute réclamation.',
  footerAr: 'كل شهر بدأ فهو مستحق.\nالمرجو الاحتفاظ بهذا الوصل، فهو مطلوب عند كل شكاية.',
}
/**
 * The constant type keeps kind as the literal 'family', which a plain string would not satisfy
 * where a payer is expected.
 */
const PAYER = {
  id: 7,
  kind: 'family',
  name: 'Famille El Idrissi',
  nameAlt: 'عائلة الإدريسي',
  phone1: '+212612345678',
  phone2: null,
} as const
/**
 * Months count from 0 here, so 10 is November: 12 November 2026, 16:42 UTC, the day on which the
 * receipt is paid.
 */
const AT = Date.UTC(2026, 10, 12, 16, 42)
const FEE = { schoolYear: 2026, label: '2026-2027' }

/**
 * The usual line is a month of lessons. The given fields are spread last and therefore win, even
 * with null.
 */
const receiptLine = (dueId: number, line: Partial<ReceiptLineView>): ReceiptLineView => ({
  dueId,
  studentName: 'Yassine El Idrissi',
  studentNameAlt: null,
  offerNameFr: 'Mathématiques · 2e Bac',
  offerNameAr: 'الرياضيات · الثانية باك',
  period: 0,
  startDate: '2026-11-01',
  endDate: '2026-11-30',
  amountC: 350_00,
  fee: null,
  ...line,
})

/**
 * The total is that of the lines: 350_00 + 300_00 + 500_00 = 1150_00. The lines differ on purpose:
 * one has names in both languages, one an offer without an Arabic name, and one is a fee without
 * an end date.
 */
const RECEIPT: ReceiptView = {
  id: 1,
  year: 2026,
  no: 123,
  number: '2026-000123',
  payer: PAYER,
  paidOn: '2026-11-12',
  atMs: AT,
  byName: 'Nadia Berrada',
  cashPeriodId: 3,
  totalC: 1150_00,
  paper: null,
  method: {
    kind: 'cheque',
    number: '8841207',
    bank: { id: 1, labelFr: 'Banque Exemple', labelAr: 'بنك المثال' },
  },
  lines: [
    receiptLine(1, {}),
    receiptLine(2, {
      studentName: 'سلمى الإدريسي',
      offerNameFr: 'Anglais B1',
      offerNameAr: null,
      startDate: '2026-11-12',
      endDate: '2026-12-11',
      amountC: 300_00,
    }),
    receiptLine(3, { studentName: 'سلمى الإدريسي', fee: FEE, endDate: null, amountC: 500_00 }),
  ],
  status: 'valid',
  reversal: null,
  checkCode: '7F3A-09BC',
}

/**
 * The usual line is an amount due for September; payments and cancellations replace the kind, and
 * a payment also the sign.
 */
const statementLine = (line: Partial<StatementLine>): StatementLine => ({
  date: '2026-09-01',
  kind: 'due',
  studentName: 'Yassine El Idrissi',
  offerNameFr: 'Mathématiques · 2e Bac',
  offerNameAr: 'الرياضيات · الثانية باك',
  period: 0,
  startDate: '2026-09-01',
  endDate: '2026-09-30',
  amountC: 350_00,
  receipt: null,
  fee: null,
  ...line,
})

/**
 * The balance runs 500_00, 850_00, 500_00, 850_00, 2150_00. The payment is negative, and its
 * cancellation adds the same amount again under the same receipt.
 */
const STATEMENT_LINES: StatementLine[] = [
  statementLine({ fee: FEE, endDate: null, amountC: 500_00 }),
  statementLine({}),
  statementLine({
    date: '2026-09-03',
    kind: 'payment',
    amountC: -350_00,
    receipt: { id: 4, number: '2026-000088' },
  }),
  statementLine({
    date: '2026-09-04',
    kind: 'cancellation',
    receipt: { id: 4, number: '2026-000088' },
  }),
  statementLine({
    date: '2026-10-12',
    studentName: 'سلمى الإدريسي',
    offerNameFr: 'Anglais B1',
    offerNameAr: null,
    startDate: '2026-10-12',
    endDate: '2026-11-11',
    amountC: 1300_00,
  }),
]

/**
 * The usual row is a share of a payment: a base of 175_00 at a rate of 5000 in 10000 gives 87_50.
 */
const ledgerRow = (id: number, row: Partial<LedgerRowView>): LedgerRowView => ({
  id,
  month: '2026-10',
  kind: 'share',
  amountC: 87_50,
  onDate: '2026-10-05',
  reversesId: null,
  reversed: false,
  receipt: { id: 4, number: '2026-000088' },
  paysFor: { startDate: '2026-10-01', endDate: '2026-10-31' },
  studentName: 'سلمى الإدريسي',
  offerNameFr: 'Mathématiques · 2e Bac',
  offerNameAr: 'الرياضيات · الثانية باك',
  groupId: 2,
  sessionId: null,
  heldOn: null,
  baseC: 175_00,
  rateBp: 5000,
  parts: 2,
  minutes: null,
  forMonth: null,
  ...row,
})

/**
 * One row of each kind used here. The session pays 90 minutes at 120_00 an hour, which is 180_00;
 * the advance is negative. The payout slip leaves out the first row, so its own sums count just
 * the other two: 2500_00 carried + 180_00 - 500_00 = 2180_00.
 */
const LEDGER: LedgerRowView[] = [
  ledgerRow(1, {}),
  ledgerRow(2, {
    kind: 'session',
    onDate: '2026-10-14',
    heldOn: '2026-10-13',
    minutes: 90,
    baseC: 120_00,
    amountC: 180_00,
  }),
  ledgerRow(3, { kind: 'advance', onDate: '2026-10-20', amountC: -500_00 }),
]

/** A hill, a lighter one behind it, and the sun. */
const LOGO = png(600, 180, (x, y) => {
  // y counts from the top. The hill peaks at (240, 20) and widens by 1.1 on both sides with each
  // row; above the peak the right side is not positive, so nothing is drawn. It is tested first
  // and so covers the hill behind it.
  if (Math.abs(x - 240) < (y - 20) * 1.1) return 30
  if (Math.abs(x - 380) < (y - 70) * 1.2) return 110
  // The sun is a disc of radius 30 around (440, 45); 255 is the white ground.
  return Math.hypot(x - 440, y - 45) < 30 ? 170 : 255
})

/**
 * The sums fit together and must go on doing so. Cash: 500_00 + 12_650_00 - 150_00 = 13_000_00
 * expected, 12_987_50 counted, so -12_50. Month: the offers' net 12_250_00 + 3_900_00 + 900_00 and
 * the fees' 2_000_00 make 19_050_00, as do the three methods. The check at the end demands a
 * document for each kind but keeps the exact type of each entry, which lets the long documents
 * reach into a payload by name.
 */
export const DOCUMENTS = {
  receipt: {
    kind: 'receipt',
    payload: { receipt: RECEIPT, centre: CENTRE, logo: LOGO, copy: 'original' },
  },
  sample_receipt: { kind: 'sample_receipt', payload: { lines: 3 } },
  calibration: { kind: 'calibration', payload: {} },
  recovery_sheet: {
    kind: 'recovery_sheet',
    payload: {
      code: '7K3M-Q9ZT-2XWA-BH5C-R8ND',
      adminName: 'Salma Berrada',
      issuedOn: '2026-11-12',
    },
  },
  close_sheet: {
    kind: 'close_sheet',
    payload: {
      centre: CENTRE,
      close: {
        id: 1,
        cashPeriodId: 3,
        bizDate: '2026-11-12',
        openingC: 500_00,
        inC: 12_650_00,
        outC: -150_00,
        expectedC: 13_000_00,
        countedC: 12_987_50,
        differenceC: -12_50,
        receiptCount: 31,
        atMs: AT,
        byName: 'Nadia Berrada',
        headHash: '9f86d081884c7d659a2feaa0c55ad015a3bf4f1b2b0b822cd15d6c15b0f00a08',
        nonCash: {
          chequeC: 0,
          transferC: 1300_00,
          totalC: 1300_00,
          receiptCount: 2,
          lines: [
            nonCash(1, { kind: 'receipt', amountC: 350_00 }),
            nonCash(1, { kind: 'reversal', amountC: -350_00 }),
            nonCash(2, {
              method: 'transfer',
              bank: null,
              ref: 'VIR/2026/1107',
              receiptNumber: '2026-000131',
              amountC: 1300_00,
            }),
          ],
        },
      },
    },
  },
  payout_slip: {
    kind: 'payout_slip',
    payload: {
      centre: CENTRE,
      logo: LOGO,
      groups: [
        {
          id: 2,
          name: 'Maths 2Bac A',
          offerNameFr: 'Mathématiques · 2e Bac',
          offerNameAr: 'الرياضيات · الثانية باك',
        },
      ],
      statement: {
        teacherId: 1,
        teacherName: 'Karim Tazi',
        month: '2026-10',
        rows: LEDGER.slice(1),
        sections: [],
        carriedC: 2500_00,
        earnedC: 180_00,
        advancesC: -500_00,
        balanceC: 2180_00,
        payout: { amountC: -2180_00, atMs: AT, onDate: '2026-11-02' },
        ended: true,
        monthlyDueC: null,
        paid: true,
        monthEarnedC: 180_00,
        fromBeforeC: 2500_00,
        settledC: 0,
        restC: 0,
        toPayC: 0,
      },
    },
  },
  family_statement: {
    kind: 'family_statement',
    payload: {
      centre: CENTRE,
      logo: LOGO,
      statement: { payer: PAYER, lines: STATEMENT_LINES, lateC: 850_00, today: '2026-11-12' },
    },
  },
  month_report: {
    kind: 'month_report',
    payload: {
      centre: CENTRE,
      logo: LOGO,
      upToShown: true,
      report: {
        month: '2026-11',
        upTo: '2026-11-12',
        byOffer: [
          sums(1, 'Mathématiques · 2e Bac', 'الرياضيات · الثانية باك', 12_600_00, -350_00),
          sums(2, 'Anglais B1', null, 3_900_00, 0),
          sums(3, 'Bureautique', 'المعلوميات المكتبية', 900_00, 0),
        ],
        fees: { paidC: 2_500_00, cancelledC: -500_00, netC: 2_000_00 },
        paidC: 19_900_00,
        cancelledC: -850_00,
        netC: 19_050_00,
        byMethod: {
          cash: { paidC: 17_900_00, cancelledC: -500_00, netC: 17_400_00 },
          cheque: { paidC: 700_00, cancelledC: -350_00, netC: 350_00 },
          transfer: { paidC: 1_300_00, cancelledC: 0, netC: 1_300_00 },
        },
        aheadC: 700_00,
        receiptCount: 58,
        expensesC: 1_240_00,
        collectionsC: 10_000_00,
        differencesC: 12_50,
      },
    },
  },
} satisfies { [Kind in PrintDocument['kind']]: Extract<PrintDocument, { kind: Kind }> }

/**
 * The plain receipt once more, now cancelled two days after it was paid and printed as a
 * duplicate, with no logo and no name for who cancelled it.
 */
export const CANCELLED_DUPLICATE: PrintDocument = {
  kind: 'receipt',
  payload: {
    receipt: {
      ...RECEIPT,
      status: 'void',
      reversal: { kind: 'void', atMs: AT, onDate: '2026-11-14', byName: '', reasonId: 1 },
    },
    centre: CENTRE,
    logo: null,
    copy: 'duplicate',
  },
}

/**
 * Has no space, so a sheet can't wrap it between words and must break it inside.
 */
const LONG_NAME = 'AbdelrahmaneMohammedYassineElIdrissiElAlaouiBenjellounTouimi'
const LONG_CENTRE: Centre = {
  ...CENTRE,
  name: 'Centre de soutien scolaire et de formation professionnelle Al Amal du quartier Hay Riad',
  address:
    'Résidence Les Orangers, immeuble B, 3e étage, appartement 12, avenue Annakhil, Hay Riad, Rabat',
}
/**
 * Long in both languages, with spaces, so that it wraps between words.
 */
const LONG_OFFER = {
  offerNameFr: 'Sciences de la vie et de la Terre · 2e Bac sciences expérimentales',
  offerNameAr: 'علوم الحياة والأرض · الثانية باكالوريا علوم تجريبية',
}
/**
 * Repeats the list in turn until there are enough rows: with 3 items, row 39 is a copy of item 0.
 * The change is spread last and wins. It is typed as a mere object, so the compiler doesn't notice
 * a misspelt field. The list must not be empty. Callers that test at % 7 === 0 change rows 0, 7,
 * 14 and so on; for the others the spread of false adds nothing.
 */
const many = <Item>(list: readonly Item[], count: number, change: (at: number) => object) =>
  Array.from({ length: count }, (_, at): Item => ({ ...list[at % list.length]!, ...change(at) }))

/** Documents that run over several sheets, with names that must wrap. */
export const LONG_DOCUMENTS: PrintDocument[] = [
  {
    kind: 'receipt',
    payload: {
      ...DOCUMENTS.receipt.payload,
      centre: LONG_CENTRE,
      receipt: {
        ...RECEIPT,
        payer: { ...PAYER, name: LONG_NAME },
        byName: LONG_NAME,
        lines: many(RECEIPT.lines, 40, (at) => ({
          dueId: at,
          ...(at % 7 === 0 && { studentName: LONG_NAME, ...LONG_OFFER }),
        })),
      },
    },
  },
  {
    kind: 'close_sheet',
    payload: {
      centre: LONG_CENTRE,
      close: {
        ...DOCUMENTS.close_sheet.payload.close,
        expectedC: 1_000_000_000,
        nonCash: {
          ...DOCUMENTS.close_sheet.payload.close.nonCash,
          lines: many(DOCUMENTS.close_sheet.payload.close.nonCash.lines, 40, (at) => ({
            receiptId: at,
            ref: '123456789/123456789/1234567890',
          })),
        },
      },
    },
  },
  {
    kind: 'payout_slip',
    payload: {
      ...DOCUMENTS.payout_slip.payload,
      centre: LONG_CENTRE,
      statement: {
        ...DOCUMENTS.payout_slip.payload.statement,
        teacherName: LONG_NAME,
        rows: many(LEDGER, 40, (id) => ({ id, studentName: LONG_NAME, ...LONG_OFFER })),
      },
    },
  },
  {
    kind: 'family_statement',
    payload: {
      ...DOCUMENTS.family_statement.payload,
      centre: LONG_CENTRE,
      statement: {
        ...DOCUMENTS.family_statement.payload.statement,
        payer: { ...PAYER, name: LONG_NAME },
        lines: many(STATEMENT_LINES, 60, (at) => ({
          amountC: 10_000_000,
          ...(at % 7 === 0 && { studentName: LONG_NAME, ...LONG_OFFER }),
        })),
      },
    },
  },
  {
    kind: 'month_report',
    payload: {
      ...DOCUMENTS.month_report.payload,
      centre: LONG_CENTRE,
      report: {
        ...DOCUMENTS.month_report.payload.report,
        byOffer: many(DOCUMENTS.month_report.payload.report.byOffer, 80, (offerId) => ({
          offerId,
          paidC: 1_000_000_000,
          ...(offerId % 7 === 0 && {
            nameFr: LONG_OFFER.offerNameFr,
            nameAr: LONG_OFFER.offerNameAr,
          }),
        })),
      },
    },
  },
]

/**
 * This and the functions below must stay function declarations: the constants above call them
 * while the module loads, when a const down here would not be set yet.
 */
function sums(
  offerId: number,
  nameFr: string,
  nameAr: string | null,
  paidC: number,
  cancelledC: number,
) {
  // What was cancelled is negative or 0, so the net is a plain sum: 12_600_00 and -350_00 give
  // 12_250_00.
  return { offerId, nameFr, nameAr, paidC, cancelledC, netC: paidC + cancelledC }
}

/**
 * A cheque receipt of 0 unless the line says otherwise. The line is typed as a mere object, so its
 * fields, such as another kind, are not checked by the compiler.
 */
function nonCash(receiptId: number, line: object) {
  return {
    kind: 'receipt' as const,
    method: 'cheque' as const,
    receiptId,
    receiptNumber: '2026-000123',
    bank: { id: 1, labelFr: 'Banque Exemple', labelAr: 'بنك المثال' },
    ref: '8841207',
    amountC: 0,
    atMs: AT,
    byName: 'Nadia Berrada',
    ...line,
  }
}

/** A grey picture, as the base64 text that the program keeps of a logo. */
function png(width: number, height: number, greyAt: (x: number, y: number) => number): string {
  // PNG puts a filter byte before each row, hence the width + 1. It stays 0, which means that the
  // row is stored unfiltered.
  const rows = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y += 1) {
    // With a width of 600, the pixel at x 2, y 1 goes to 1 * 601 + 1 + 2 = 604. The grey must lie
    // within 0 to 255, as a byte keeps no more.
    for (let x = 0; x < width; x += 1) rows[y * (width + 1) + 1 + x] = greyAt(x, y)
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  // Eight bits a pixel, written at offset 8 behind width and height. The four bytes after it stay
  // 0: grey without colour, the standard compression and filtering, not interlaced.
  header.writeUInt8(8, 8)
  const signature = Buffer.from('89504e470d0a1a0a', 'hex')
  // The order is fixed by the format: the header first, then the pixels, and the empty end chunk
  // last.
  const parts = [chunk('IHDR', header), chunk('IDAT', deflateSync(rows)), chunk('IEND')]
  return Buffer.concat([signature, ...parts]).toString('base64')
}

/**
 * Lays out a PNG chunk as length, type, data and checksum. An empty one takes 12 bytes, the header
 * with its 13 bytes of data takes 25.
 */
function chunk(type: string, data = Buffer.alloc(0)): Buffer {
  const length = Buffer.alloc(4)
  // Counts the data alone, without the type or the checksum.
  length.writeUInt32BE(data.length)
  const body = Buffer.concat([Buffer.from(type), data])
  const sum = Buffer.alloc(4)
  // The checksum covers the type and the data but not the length; a reader rejects the chunk if it
  // doesn't fit.
  sum.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, sum])
}
