/*
 * Sends small lists to a test centre through import.preview and import.run, and checks both the
 * answers and what the centre holds afterwards. A test names only the cells it cares about: listOf
 * fills in the others, saved turns the rows into CSV text, and sent adds the columns and the ids
 * that offer and group names stand for. problemsOf and notesOf then shorten a preview to strings
 * that can be compared row by row. Each test makes its own centre, so it can count on payer ids
 * from 1.
 */
import { expect, test } from 'vitest'

import type { ImportPreview } from '../../shared/answers/import.ts'
import { cellText } from '../../shared/csv.ts'
import type { Sent } from '../../shared/types/channels.ts'
import { IMPORT_FIELDS, type ImportField } from '../../shared/types/limits.ts'
import { owed } from '../dues/testing.ts'
import {
  BIOLOGY,
  CANCEL_REASON,
  COURSE,
  MATHS,
  OTHER_MATHS_GROUP,
  PACK,
  PHYSICS,
  PRICE_REASON,
  teachingCentre,
  TWO_OF_THREE,
} from '../enrolment/testing.ts'
import { codeOf, newId, type TestCentre } from '../testing.ts'

/**
 * A field that is left out becomes an empty cell in the file.
 */
type Row = Partial<Record<ImportField, string>>

/**
 * Gives each field its own index as its column, which holds only because saved writes the cells in
 * the same order.
 */
const columns = Object.fromEntries(IMPORT_FIELDS.map((field, index) => [field, index]))

/** What is sent for a file whose columns stand in the order of the fields. */
const sent = (text: string): Sent<'import.preview'> => ({
  text,
  mapping: columns as Record<ImportField, number>,
  offers: {
    Maths: MATHS,
    Physique: PHYSICS,
    SVT: BIOLOGY,
    Stage: COURSE,
    Pack: PACK,
    'Deux au choix': TWO_OF_THREE,
    Chimie: null,
  },
  groups: {
    'Lundi/Mercredi': MATHS,
    'Maths B': OTHER_MATHS_GROUP,
    'Groupe "soir"': PHYSICS,
    SVT: BIOLOGY,
    Stage: COURSE,
    Ancien: null,
  },
  priceReasonId: PRICE_REASON,
})

/** A file as French Excel saves it, with these cells in otherwise faultless rows, a family each. */
const listOf = (rows: Row[]) =>
  sent(
    saved(
      rows.map((row, index) => ({
        payerName: `Parent ${index}`,
        phone1: `06${10_000_000 + index}`,
        studentName: 'Omar',
        offer: 'Maths',
        groups: 'Maths B',
        startDate: '01/09/2026',
        ...row,
      })),
    ),
  )

function saved(rows: Row[], { separator = ';', lineEnd = '\r\n', mark = '\ufeff' } = {}): string {
  const cells = rows.map((row) => IMPORT_FIELDS.map((field) => row[field] ?? ''))
  const lines = [[...IMPORT_FIELDS], ...cells].map((row) => row.map(cellText).join(separator))
  return mark + lines.join(lineEnd) + lineEnd
}

test('an imported list becomes families, enrolments and dues', async () => {
  const centre = await teachingCentre()
  // Three rows belong to one family, though its name differs in case, accent, spaces and even a
  // line break. Its phone is the same each time too: 612345678 has lost its first 0, the next has
  // +212 and (0), and the last is wrapped in direction marks. The empty row in the middle must be
  // passed over without a fault.
  const list: Row[] = [
    {
      payerName: 'Nadia Bénnani',
      payerNameAlt: 'نادية بناني',
      phone1: '612345678',
      studentName: 'Yasmine',
      offer: 'Maths',
      groups: 'Lundi/Mercredi',
      startDate: '01/09/2026',
    },
    {
      payerName: 'NADIA  BENNANI ',
      phone1: '+212 (0)6 12 34 56 78',
      phone2: '05.22.00.00.01',
      studentName: 'Omar',
      offer: 'Pack',
      groups: 'Maths B + Groupe "soir"',
      startDate: '15/07/2026',
      paidUntil: '14/09/2026',
      amount: '550,5',
    },
    {},
    {
      payerName: 'nadia\nbennani',
      phone1: '\u202a06-12-34-56-78\u202c',
      studentName: 'Yasmine\t',
      studentNameAlt: 'ياسمين',
      studentPhone: '0711 00 00 02',
      offer: 'SVT',
      groups: 'SVT',
      paidUntil: '30/09/2026',
    },
    {
      payerName: 'Salma Tazi',
      payerNameAlt: 'سلمى التازي',
      phone1: '٠٦٦١٠٠٠٠٠٠',
      studentName: 'Salma Tazi',
      offer: 'Stage',
      groups: 'Stage',
      startDate: '١/٩/٢٠٢٦',
      amount: '1\u202f000,00',
    },
  ]
  const byFrenchExcel = sent(saved(list))
  const preview = await centre.call('import.preview', byFrenchExcel)
  // Separator, line end and byte order mark are found out from the text, so none of them may
  // change the preview.
  for (const style of [
    { separator: ',', mark: '' },
    { separator: '\t' },
    { separator: ',', lineEnd: '\n' },
    { lineEnd: '\r' },
  ]) {
    expect(await centre.call('import.preview', sent(saved(list, style)))).toEqual(preview)
  }
  // Yasmine stands in two rows but is one student, which makes three students for four enrolments.
  // The SVT row has no start, so its group starts on 2026-10-01, the day after the 30 September it
  // is paid until.
  expect(preview).toMatchObject({
    offerNames: ['Maths', 'Pack', 'SVT', 'Stage'],
    groupNames: ['Lundi/Mercredi', 'Maths B', 'Groupe "soir"', 'SVT', 'Stage'],
    groupStarts: ['2026-09-01', '2026-07-15', '2026-07-15', '2026-10-01', '2026-09-01'],
    newFamilies: 2,
    newStudents: 3,
    newEnrolments: 4,
    rowsKeptOut: 0,
  })
  expect(preview.rows.map(({ line, notices }) => [line, ...notices])).toEqual([
    [2, 'list_price'],
    [3, 'below_list'],
    [5, 'list_price', 'start_guessed'],
    [6],
  ])

  // A run answers just what the preview told, plus the name of the backup, which is taken off here
  // so that the rest can be compared.
  const { backupFile, ...written } = await centre.write('import.run', byFrenchExcel)
  expect(written).toEqual(preview)
  expect(backupFile).toContain('before_import')
  const nadia = await centre.call('people.getFamily', { payerId: 1 })
  expect(nadia).toMatchObject({
    payer: {
      kind: 'family',
      name: 'Nadia Bénnani',
      nameAlt: 'نادية بناني',
      phone1: '0612345678',
      phone2: '0522000001',
    },
    students: [
      { name: 'Yasmine', nameAlt: 'ياسمين', phone: '0711000002' },
      { name: 'Omar', enrolments: [{ priceC: 550_50, reasonId: PRICE_REASON, origin: 'import' }] },
    ],
  })
  // The pack runs from the 15th and is paid until 14 September, so its first due starts on 15
  // September and not in July.
  expect(await owed(centre, 1)).toEqual([
    '2026-09-01 2026-09-30 300',
    '2026-09-15 2026-10-14 550.5',
  ])

  const salma = await centre.call('people.getFamily', { payerId: 2 })
  const both = { name: 'Salma Tazi', nameAlt: 'سلمى التازي' }
  // Payer and student have the same name, so they become one person who pays for himself, and the
  // payer's phone is the student's too.
  expect(salma).toMatchObject({
    payer: { kind: 'self', ...both, phone1: '0661000000' },
    students: [{ ...both, phone: '0661000000' }],
  })
  expect(await owed(centre, 2)).toEqual(['2026-09-01 once 1000'])
})

/**
 * A faultless row gives an empty string, and a fault that belongs to no single cell ends in
 * "null".
 */
const problemsOf = ({ rows }: ImportPreview) =>
  rows.map(({ problems }) => problems.map(({ problem, field }) => `${problem} ${field}`).join())

test('every fault is told on its own row', async () => {
  const centre = await teachingCentre()
  // The last date itself still counts: a start on 20 September passes below, and one on the 21st
  // doesn't.
  await centre.write('catalogue.setGroupEnd', { groupId: BIOLOGY, lastDate: '2026-09-20' })
  // All these rows go into one file, so none may hold a date that is surely written month first,
  // or the other slashed starts would become problems as well. 31/13/2026 is no such date, since
  // 31 can't be a month either. Many cases stand in pairs around a limit: 80 letters pass and 81
  // don't, and paid until 31 August, the day before the start, is fine while 30 August is too
  // early. 'constructor' is a name that plain objects inherit, so it must not be found among the
  // offers.
  const cases: [Row, string][] = [
    [{ payerName: ' ', studentName: '\n' }, 'missing payerName,missing studentName'],
    [{ payerName: 'x'.repeat(81), studentNameAlt: 'ب'.repeat(80) }, 'bad_name payerName'],
    [{ studentName: 'O\u202emar', payerNameAlt: 'عمر\u200f' }, 'hidden_character studentName'],
    [{ phone1: '', phone2: '12' }, 'missing phone1,bad_phone phone2'],
    [{ phone1: '6,12E+08' }, 'bad_phone phone1'],
    [{ phone1: '06 12 34 56 78 / 05 22 00 00 01' }, 'bad_phone phone1'],
    [{ offer: '' }, 'missing offer'],
    [{ offer: 'Chimie' }, 'unknown_offer offer'],
    [{ offer: 'constructor' }, 'unknown_offer offer'],
    [{ startDate: '31/02/2026' }, 'bad_date startDate'],
    [{ startDate: '01/09/26' }, 'bad_date startDate'],
    [{ startDate: '31/13/2026' }, 'bad_date startDate'],
    [{ startDate: '' }, 'missing startDate'],
    [{ startDate: '', paidUntil: 'août' }, 'bad_date paidUntil'],
    [{ startDate: '', paidUntil: '31/12/2099' }, 'bad_date paidUntil,paid_until_too_far paidUntil'],
    [{ paidUntil: '31/08/2026' }, ''],
    [{ paidUntil: '30/08/2026' }, 'paid_until_before_start paidUntil'],
    [{ paidUntil: '15/09/2027' }, ''],
    [{ paidUntil: '16/09/2027' }, 'paid_until_too_far paidUntil'],
    [{ amount: '100 000,01' }, 'bad_amount amount'],
    [{ amount: '1.250,00' }, 'bad_amount amount'],
    [{ amount: '300 DH' }, 'bad_amount amount'],
    [{ amount: '300,01' }, 'price_above_list amount'],
    [{ startDate: '2025-12-31' }, 'no_list_price null'],
    [{ startDate: '2025-12-31', paidUntil: '2026-01-05' }, ''],
    [{ groups: 'Maths B + Ancien' }, 'unknown_group groups'],
    [{ groups: 'Maths\u0007' }, 'hidden_character groups'],
    [{ groups: '' }, 'group_required groups'],
    [{ offer: 'Pack', groups: '' }, ''],
    [{ groups: 'SVT' }, 'group_not_in_offer groups'],
    [{ offer: 'SVT', groups: 'SVT', startDate: '20/09/2026' }, ''],
    [{ offer: 'SVT', groups: 'SVT', startDate: '21/09/2026' }, 'group_ended groups'],
    [{ offer: 'Deux au choix', groups: 'Maths B+SVT;Groupe "soir"' }, 'too_many_groups groups'],
    [{ offer: 'Pack', groups: 'Maths B+Lundi/Mercredi' }, 'one_group_per_subject groups'],
    [{ groups: 'SVT', amount: '400' }, 'group_not_in_offer groups,price_above_list amount'],
  ]
  const list = listOf(cases.map(([row]) => row))
  // The whole list is compared at once, so a fault that turns up on a neighbour's row fails too.
  expect(problemsOf(await centre.call('import.preview', list))).toEqual(
    cases.map(([, problems]) => problems),
  )

  // The list price is 300, so 299,99 needs a reason. The notice stays beside the problem.
  const belowList = { ...listOf([{ amount: '299,99' }]), priceReasonId: null }
  const withoutReason = await centre.call('import.preview', belowList)
  expect(problemsOf(withoutReason)).toEqual(['reason_required amount'])
  expect(withoutReason.rows[0]!.notices).toEqual(['below_list'])
})

test('one date written month first makes the slashed dates of the file a problem', async () => {
  const centre = await teachingCentre()
  // Only 09/13/2026 is beyond doubt, since no month is the 13th. It makes 01/09/2026 doubtful as
  // well, but not the ISO date.
  const starts = ['01/09/2026', '2026-09-01', '09/13/2026'].map((startDate) => ({ startDate }))
  const preview = await centre.call(
    'import.preview',
    listOf([...starts, { paidUntil: '01/10/2026' }]),
  )
  const monthFirst = 'date_month_first startDate'
  // The last row has the usual start, 01/09/2026, and is told for that alone. Its paidUntil,
  // 01/10/2026, is let through, because each date column is judged by its own cells.
  expect(problemsOf(preview)).toEqual([monthFirst, '', monthFirst, monthFirst])
})

/** The rows of a preview with all that the admin is told beside them. */
const notesOf = ({ rows }: ImportPreview) =>
  rows.map(({ problems, notices }) => [...problems.map(({ problem }) => problem), ...notices])

const backupsOf = ({ events }: TestCentre) =>
  events.filter(({ type }) => type === 'backup_changed').length

/**
 * Reads the newest event, so it has to be called before anything else is written.
 */
const lastDetail = ({ service }: TestCentre) =>
  JSON.parse(
    service.db.get<{ detail: string }>('SELECT detail FROM event ORDER BY seq DESC LIMIT 1')!
      .detail,
  ) as object

test('a family is imported with all its rows or with none', async () => {
  const centre = await teachingCentre()
  const naciri = { payerName: 'Karima Naciri' }
  // Three faults keep out four more rows. Ali's amount holds back Omar's row in the same family.
  // The Karima without a readable phone may be either of the two others, so both stay out. The row
  // without a name has Hind's phone in another spelling. Only Ghita shares nothing with a faulty
  // row.
  const list = listOf([
    { payerName: 'Amina', phone1: '0611111111' },
    { payerName: 'AMINA', phone1: '+212611111111', studentName: 'Ali', amount: 'gratuit' },
    { ...naciri, phone1: '0622222222' },
    { ...naciri, phone1: '0633333333' },
    { ...naciri, phone1: 'voir Nadia' },
    { payerName: 'Hind', phone1: '0644444444' },
    { payerName: '', phone1: '00212644444444' },
    { payerName: 'Ghita', phone1: '0655555555' },
  ])
  const preview = await centre.call('import.preview', list)
  const withFamily = ['family_kept_out', 'list_price']
  expect(notesOf(preview)).toEqual([
    withFamily,
    ['bad_amount'],
    withFamily,
    withFamily,
    ['bad_phone', 'list_price'],
    withFamily,
    ['missing', 'list_price'],
    ['list_price'],
  ])
  expect(preview).toMatchObject({ rowsWithProblems: 3, rowsKeptOut: 7, newFamilies: 1 })

  expect(await codeOf(centre.write('import.run', list))).toBe('import_has_problems')
  // The refusal comes before the backup is made.
  expect(backupsOf(centre)).toBe(0)
  const { backupFile } = await centre.write('import.run', { ...list, keepOut: true })
  // The event keeps the counts of the whole file beside those of what was written: 3 rows with
  // problems and 4 kept out with them make 7 of 8.
  expect(lastDetail(centre)).toEqual({
    by: 'admin',
    backupFile,
    rows: 8,
    rowsWithProblems: 3,
    rowsKeptOut: 7,
    families: 1,
    matchedFamilies: 0,
    firstPayerId: 1,
    students: 1,
    matchedStudents: 0,
    firstStudentId: 1,
    enrolments: 1,
    alreadyEnrolled: 0,
    dues: 1,
  })
  expect((await centre.call('people.search', { query: '06' + '5'.repeat(8) })).length).toBe(1)
  // Ghita's family got id 1, and no second one was written.
  expect(await codeOf(centre.call('people.getFamily', { payerId: 2 }))).toBe('not_found')
})

test('people of the centre are known by any of their names and phones', async () => {
  const centre = await teachingCentre()
  const phones = { phone1: '0522111111', phone2: '+212611111111' }
  const tazi = { name: 'Amina Tazi', nameAlt: 'أمينة التازي' }
  await centre.write('people.saveFamily', { id: null, ...tazi, ...phones })
  const omar = { id: null, payerId: 1, name: 'Omar', nameAlt: 'عمر', phone: null }
  await centre.write('people.saveStudent', omar)
  const physics = { offer: 'Physique', groups: 'Groupe "soir"' }
  // Enrols the saved Omar in Maths B, so the first row of the next file finds him already
  // enrolled.
  await centre.write('import.run', listOf([{ payerName: 'amina tazi', phone1: '0522111111' }]))

  // The name is spelled a little differently from the saved one, and the phone is the family's
  // second, saved with +212.
  const inArabic = { payerName: 'امينه التازي', phone1: '0611111111', studentName: 'عمر' }
  const preview = await centre.call(
    'import.preview',
    listOf([
      inArabic,
      { ...inArabic, ...physics },
      { ...inArabic, ...physics, studentName: 'OMAR' },
      { ...inArabic, payerName: 'Amina' },
    ]),
  )
  const known = ['family_matched', 'student_matched']
  expect(notesOf(preview)).toEqual([
    ['family_kept_out', ...known, 'already_enrolled'],
    ['family_kept_out', 'list_price', ...known],
    ['duplicate_row', 'list_price', ...known],
    ['list_price'],
  ])
  // The known family is kept out, so it isn't counted as matched.
  expect(preview).toMatchObject({ matchedFamilies: 0, newFamilies: 1, newEnrolments: 1 })
})

test('a retried import gets the first one’s answer, and writes nothing', async () => {
  const centre = await teachingCentre()
  await centre.write('import.run', listOf([{ payerName: 'Amina', phone1: '0611111111' }]))
  const amina = { payerName: 'Amina', phone1: '0611111111', amount: '250' }
  // Ghita is new in a known family, and the second row gives the known Omar another subject. The
  // row without a start is kept out, and the last one brings a family of its own: two new students
  // and three enrolments.
  const list = listOf([
    { ...amina, studentName: 'Ghita' },
    { ...amina, offer: 'Physique', groups: 'Groupe "soir"' },
    { startDate: '' },
    {},
  ])
  // The request carries its own clientId, so that the very same one can be sent again.
  const request = { ...list, keepOut: true, clientId: newId() }
  const first = await centre.call('import.run', request)
  expect(first).toMatchObject({
    newFamilies: 1,
    matchedFamilies: 1,
    newStudents: 2,
    newEnrolments: 3,
  })

  const reason = { id: PRICE_REASON, use: 'price', labelFr: 'Motif', labelAr: null } as const
  // The reason that the price of 250 needs is archived, and then the way months are counted is
  // changed. Judged by today's settings the file would read differently, so the retry has to be
  // answered as things stood at the first run.
  await centre.write('catalogue.saveReason', {
    ...reason,
    suggestC: null,
    suggestBp: null,
    archived: true,
  })
  await centre.write('settings.setCalendarMonths', { firstMonth: 'full' })
  // Counted after the two changes above, so that any further entry could only come from the calls
  // below.
  const written = centre.service.verifyChainNow().count
  expect(await centre.call('import.run', request)).toEqual(first)
  const { keepOut: _, ...withoutChoice } = request
  const mapping = { ...request.mapping, phone2: null }
  // The same clientId with any other content is a conflict, even if only a choice, a column or the
  // text differs.
  for (const other of [withoutChoice, { ...request, mapping }, { ...request, text: 'a;b' }]) {
    expect(await codeOf(centre.call('import.run', other))).toBe('conflict')
  }
  expect(centre.service.verifyChainNow()).toMatchObject({ ok: true, count: written })
  // One backup for each of the two runs that wrote; neither the retry nor the conflicts made
  // another.
  expect(backupsOf(centre)).toBe(2)
})

test('imported months and fees follow the centre’s options', async () => {
  const centre = await teachingCentre()
  for (const [offerId, amountC] of [
    [MATHS, 150_00],
    [PHYSICS, 200_00],
  ] as const) {
    await centre.write('catalogue.setOfferFee', { offerId, validFrom: '2026-01-01', amountC })
  }
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  await centre.write('settings.setCalendarMonths', { firstMonth: 'prorata' })
  // Paid until 10 August, yet the first due is for September: a calendar month that is partly paid
  // isn't asked for again.
  const lastYear = {
    payerName: 'Amina',
    phone1: '0611111111',
    startDate: '15/10/2025',
    paidUntil: '10/08/2026',
  }
  const stage = { offer: 'Stage', groups: 'Stage' }
  await centre.write(
    'import.run',
    listOf([
      lastYear,
      { ...lastYear, offer: 'Physique', groups: 'Groupe "soir"' },
      { startDate: '21/09/2026' },
      { ...stage, startDate: '21/12/2026' },
      { ...stage, paidUntil: '01/09/2026' },
    ]),
  )
  const all = await Promise.all([1, 2, 3, 4].map((payerId) => owed(centre, payerId)))
  // Two subjects cost one registration fee a year, the higher one: 200 and not 150 or 350. No fee
  // is expected for the school year an enrolment starts in, so the second family has none. Its
  // first month counts 10 of 30 days, which makes 100 of 300. The course is paid once and never in
  // part, and nothing is owed if it is paid until its first day.
  expect(all).toEqual([
    ['2026-09-01 2026-09-30 300', '2026-09-01 2026-09-30 250', '2026-2027 200'],
    ['2026-09-21 2026-09-30 100'],
    ['2026-12-21 once 1000'],
    [],
  ])
})

test('a file or a choice that makes no sense is refused before anything else', async () => {
  const centre = await teachingCentre()
  const list = listOf([{}])
  // The order of the checks shows in the codes: the same text without any rows is told only once
  // the reason is in order. The file has 12 columns, numbered from 0, so column 12 is the first
  // that doesn't exist.
  const cases: [Partial<Sent<'import.preview'>>, string][] = [
    [{ text: 'Parent;Tél\r\n', priceReasonId: 99 }, 'not_found'],
    [{ text: 'Parent;Tél\r\n', priceReasonId: CANCEL_REASON }, 'invalid_input'],
    [{ text: 'Parent;Tél\r\n' }, 'import_unreadable'],
    [{ mapping: { ...list.mapping, amount: 12 } }, 'invalid_input'],
  ]
  for (const [choice, code] of cases) {
    expect(await codeOf(centre.call('import.preview', { ...list, ...choice }))).toBe(code)
    expect(await codeOf(centre.write('import.run', { ...list, ...choice }))).toBe(code)
  }
  // With no column chosen yet the preview still has to give the titles, as they are what one
  // chooses from. The byte order mark must not stick to the first.
  const nothingChosen = Object.fromEntries(IMPORT_FIELDS.map((field) => [field, null]))
  const mapping = nothingChosen as Record<ImportField, null>
  const { columns: titles } = await centre.call('import.preview', { ...list, mapping })
  expect(titles).toEqual(IMPORT_FIELDS)
  expect(await codeOf(centre.as('secretary').call('import.preview', list))).toBe('forbidden')
})

test('a list imported a second time brings in nothing new', async () => {
  const centre = await teachingCentre()
  const payers = ['Amina Tazi', 'AMINA TAZI', 'Omar', 'عمر', 'Ghita']
  const students = ['Omar', 'عمر', 'Ghita', 'Hind']
  const ways = ['06', '+2126', '6']
  // The cycles have different lengths, so names, spellings and numbers meet in ever new pairs. Row
  // 0 has 0610000050 as its second phone and row 50 has it as its first, written without the 0,
  // which links rows far apart. Every 13th amount can't be read and keeps its family out.
  const rows = Array.from({ length: 600 }, (_, index): Row => {
    const number = (from: number) => `${ways[index % 3]}${10_000_000 + ((from + index) % 101)}`
    return {
      payerName: payers[index % 5]!,
      payerNameAlt: index % 3 ? '' : 'عمر',
      phone1: number(0),
      phone2: index % 2 ? '' : number(50),
      studentName: students[index % 4]!,
      amount: index % 13 ? '' : 'à voir',
    }
  })
  const list = { ...listOf(rows), keepOut: true }
  const first = await centre.write('import.run', list)
  // Makes sure that the first run really wrote a good number of families, or the zeros below would
  // prove nothing.
  expect(first.newFamilies).toBeGreaterThan(100)
  const again = await centre.write('import.run', list)
  expect(again).toMatchObject({ newFamilies: 0, newStudents: 0, newEnrolments: 0 })
})
