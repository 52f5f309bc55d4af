/*
 * Runs inputs through checkInput, which picks the rule of the named channel, and looks at what
 * comes out. The constants below are valid inputs or pieces of them, and the tests spread changes
 * over these. The first test compares only result codes, the second shows that a refused character
 * outranks other problems, and the third compares the cleaned data itself. The last covers
 * isChannel, which decides whether a value names a channel at all.
 */
import { expect, test } from 'vitest'

import { type ChannelName, checkInput, isChannel } from './channels.ts'
import { IMPORT_FIELDS } from './limits.ts'

/**
 * Eight characters, the shortest that passes: the cases below refuse seven and accept 64.
 */
const clientId = 'a1b2c3d4'
const teacher = { id: null, name: 'Sara', phone: null, archived: false, clientId }
const group = { id: null, offerId: 1, name: 'A', room: null, slots: [], archived: false, clientId }
const payment = { payerId: 1, dueIds: [1], paper: null, clientId }
const identifiers = { ice: null, if: null, rc: null, patente: null }
const centre = { name: 'Centre', address: null, phone: null, ...identifiers, clientId }
const ahead = { enrolmentId: 1, throughPeriod: 0 }
/**
 * Ends at 1440, which must still pass; a case below moves the end back to the start, 1380, and is
 * refused.
 */
const slot = { weekday: 1, startMin: 1380, endMin: 1440 }
const printer = { name: 'Ticket', paper: 'a5', mode: 'measured' }
/**
 * Holds a key for each import field, so the mapping is complete even though no column is assigned.
 */
const mapping = Object.fromEntries(IMPORT_FIELDS.map((field) => [field, null]))

interface Cases {
  channel: ChannelName
  valid: object
  /** Changes to the valid input. */
  accepted: object[]
  /**
   * Each is tried alone on top of the valid input, so a refusal can be traced to that one entry.
   */
  refused: object[]
}

/**
 * Many entries sit on either side of a limit. A name is measured after trimming and in UTF-16
 * units: 80 letters between spaces pass, and so do 40 emoji of two units each, while 41 make 82
 * and fail. A key of `offers` has more room, as 80 emoji pass there and 81 do not. Some fields
 * depend on another: a cheque needs its number, and a promise its day.
 */
const cases: Cases[] = [
  {
    channel: 'catalogue.saveTeacher',
    valid: teacher,
    accepted: [
      { name: ` ${'x'.repeat(80)} ` },
      { name: '😀'.repeat(40) },
      { phone: '+212612345678' },
      { clientId: 'x'.repeat(64) },
    ],
    refused: [
      { name: 'x'.repeat(81) },
      { name: '😀'.repeat(41) },
      { name: '   ' },
      { phone: '06 12 34 56 78' },
      { phone: '+1234' },
      { id: 0 },
      { id: 1.5 },
      { id: '1' },
      { archived: undefined },
      { clientId: 'x'.repeat(7) },
      { clientId: 'x'.repeat(65) },
      { clientId: 'a1b2.c3d4' },
      { more: 1 },
    ],
  },
  {
    channel: 'catalogue.saveGroup',
    valid: group,
    accepted: [{ slots: Array(14).fill(slot) }],
    refused: [{ slots: Array(15).fill(slot) }, { slots: [{ ...slot, endMin: 1380 }] }],
  },
  {
    channel: 'settings.setCentre',
    valid: centre,
    accepted: [{ ice: '0'.repeat(15), if: ' 12/A ', footerFr: 'a\nb\nc' }],
    refused: [
      { if: undefined },
      { ice: '0'.repeat(14) },
      { footerFr: 'a\nb\nc\nd' },
      { footerFr: '' },
    ],
  },
  {
    channel: 'pay.create',
    valid: payment,
    accepted: [
      { dueIds: [], ahead: [ahead] },
      { method: { kind: 'cheque', bankId: 3, chequeNo: ' AB-12 ' } },
      { paper: { date: '2028-02-29', no: '12/3' } },
    ],
    refused: [
      { dueIds: [] },
      { ahead: [] },
      { dueIds: Array(41).fill(1) },
      { method: { kind: 'cheque', bankId: 3 } },
      { method: { kind: 'cash', bankId: 3 } },
      { paper: { date: '2026-02-29', no: '12/3' } },
    ],
  },
  {
    channel: 'followUp.note',
    valid: { payerId: 1, how: 'phone', outcome: 'promised', promisedOn: '2026-11-12', clientId },
    accepted: [{ outcome: 'no_answer', promisedOn: null }],
    refused: [{ outcome: 'no_answer' }, { promisedOn: null }],
  },
  {
    channel: 'teacherPay.month',
    valid: { month: '2099-12' },
    accepted: [],
    refused: [{ month: '2026-13' }, { month: '1999-12' }],
  },
  {
    channel: 'settings.setLogo',
    valid: { png: null, clientId },
    accepted: [{ png: 'iVBORw0KGg==' }],
    refused: [{ png: '' }, { png: 'iVBO Rw0' }],
  },
  {
    channel: 'print.recoverySheet',
    valid: { printer, code: '0123', issuedAtMs: 0, adminName: 'Salma' },
    accepted: [{ adminName: ` ${'😀'.repeat(40)} ` }],
    refused: [{ adminName: '😀'.repeat(41) }, { adminName: ' ' }],
  },
  {
    channel: 'import.preview',
    valid: { text: 'a', mapping, offers: {}, groups: {}, priceReasonId: null },
    accepted: [{ offers: { '': 1, ['😀'.repeat(80)]: null } }],
    refused: [{ offers: { ['😀'.repeat(81)]: null } }],
  },
  {
    channel: 'print.ready',
    valid: { jobId: '0b7cf4a1-7a0e-4d6a-8f3e-123456789abc', heightMm: 88.4 },
    accepted: [{ heightMm: 3000 }],
    refused: [{ heightMm: 0 }, { heightMm: 3000.5 }, { jobId: '../settings' }],
  },
]

test.each(cases)('$channel judges its input', ({ channel, valid, accepted, refused }) => {
  const codes = (changes: object[]) =>
    changes.map((change) => {
      // The spread is shallow: a changed field replaces the whole old value, and one set to
      // undefined hides the valid value.
      const checked = checkInput(channel, { ...valid, ...change })
      return checked.ok ? 'ok' : checked.error.code
    })
  // The empty change comes first, so the valid input is itself proved to pass; otherwise the
  // refusals below would show nothing.
  expect(codes([{}, ...accepted])).toEqual(['ok', ...accepted.map(() => 'ok')])
  expect(codes(refused)).toEqual(refused.map(() => 'invalid_input'))
})

test('a character that nobody may type is named before any other problem', () => {
  // Gives back the data when the input passes, so a failing test shows what got through.
  const code = (channel: ChannelName, input: object) => {
    const checked = checkInput(channel, input)
    return checked.ok ? checked.data : checked.error.code
  }
  // The last name is also too long and has its refused character at the very end, so neither the
  // length nor the position may hide it.
  for (const name of ['Sara\u202b', 'Sara\tAlami', 'Sara\nAlami', 'x'.repeat(90) + '\u2066']) {
    expect(code('catalogue.saveTeacher', { ...teacher, name, phone: 12, more: 1 })).toBe(
      'hidden_character',
    )
  }
  // The empty footer would be refused by itself as invalid_input; the separator in the address
  // must win.
  expect(code('settings.setCentre', { ...centre, address: 'a\u2028', footerFr: '' })).toBe(
    'hidden_character',
  )
  // A footer may hold line feeds, but a carriage return is refused even there.
  expect(code('settings.setCentre', { ...centre, footerFr: 'a\r\nb' })).toBe('hidden_character')
})

test('an input reaches its handler cleaned, with its defaults', () => {
  const cleaned = (channel: ChannelName, input: object) => checkInput(channel, input)
  const data = (value: object) => ({ ok: true, data: value })

  expect(
    cleaned('catalogue.saveTeacher', {
      ...teacher,
      name: ' \u200fسا\u200dرة\ufeff ',
      phone: '\u202a+212612345678\u202c',
    }),
  ).toStrictEqual(data({ ...teacher, name: 'سا\u200dرة', phone: '+212612345678' }))
  expect(cleaned('people.search', { query: '\u202a06 12\u202c' })).toStrictEqual(
    data({ query: '06 12' }),
  )
  // Each line of the footer is trimmed separately, and optional fields that were not sent come
  // back as null.
  expect(
    cleaned('settings.setCentre', { ...centre, footerFr: ' Merci \n À bientôt ' }),
  ).toStrictEqual(
    data({
      ...centre,
      cnss: null,
      authorisation: null,
      footerFr: 'Merci\nÀ bientôt',
      footerAr: null,
    }),
  )
  // toStrictEqual tells a key holding undefined from an absent one, so this proves that totalC is
  // gone from the result.
  expect(cleaned('pay.create', { ...payment, totalC: undefined })).toStrictEqual(data(payment))
})

test('names that every object has, such as "constructor", are no channels', () => {
  // The check looks at the table's own keys only, so inherited names do not count, and a number
  // fails before any lookup.
  expect(['pay.create', 'constructor', '__proto__', 7].map(isChannel)).toEqual([
    true,
    false,
    false,
    false,
  ])
})
