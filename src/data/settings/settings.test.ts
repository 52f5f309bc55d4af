/*
 * Drives the settings channels, the centre shown on a document and the end of the guided start
 * through centre.call, with each test opening a centre of its own. Answers are checked along with
 * what the calls leave behind: the newest event's detail, the length of the chain, the alarms.
 * Rows such as fees, receipts and reasons go in by SQL, and service.write lends an event number
 * where a row needs one. Within a test the calls build on each other, so their order matters.
 */
import { expect, test, vi } from 'vitest'

import type { DatedCentre, Settings } from '../../shared/answers/core.ts'
import type { ChannelTo, Sent } from '../../shared/types/channels.ts'
import { newId, openCentre, type TestCentre } from '../testing.ts'

const CENTRE = {
  name: 'Centre Al Amal',
  address: null,
  phone: '0522000000',
  ice: null,
  if: null,
  rc: null,
  patente: null,
}

/**
 * Puts the eight-byte PNG signature before any text. The result is no drawable image, yet setLogo
 * accepts it, so the tests can tell logos apart by their content alone.
 */
const png = (content: string) =>
  Buffer.concat([Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]), Buffer.from(content)]).toString(
    'base64',
  )

/**
 * A new clientId makes each call a request of its own; with a repeated one it would count as the
 * same request sent again.
 */
const setCentre = (centre: TestCentre, changes: Partial<Sent<'settings.setCentre'>> = {}) =>
  centre.call('settings.setCentre', { ...CENTRE, ...changes, clientId: newId() })

const setLogo = (centre: TestCentre, logo: string | null) =>
  centre.call('settings.setLogo', { png: logo, clientId: newId() })

/**
 * Reads the event with the highest seq, so it has to be called before anything else writes an
 * event.
 */
const lastDetail = ({ service }: TestCentre) =>
  JSON.parse(
    service.db.get<{ detail: string }>('SELECT detail FROM event ORDER BY seq DESC LIMIT 1')!
      .detail,
  ) as unknown

type Setter = Extract<ChannelTo<'data'>, `settings.set${string}`>
/**
 * Ties the input's type to the channel's name, so a row with the wrong fields fails to compile,
 * then widens it to one tuple type that the array can hold.
 */
const change = <Name extends Setter>(
  name: Name,
  input: Omit<Sent<Name>, 'clientId'>,
  settings: Partial<Settings>,
  detail: object,
): [Setter, object, Partial<Settings>, object] => [name, input, settings, detail]

// The rows run in order on one centre, and each expects what earlier rows left: the three months
// paid ahead reappear in the row for payment methods, and the wordings in the row for grace days.
// Moving a row means adapting its neighbours.
test('each setting changes by one entry, which tells what it was', async () => {
  const centre = openCentre()
  const billing = (await centre.call('settings.get', {})).billing
  const full = { firstMonth: 'full' as const }
  const both = { cheque: true, transfer: true }
  const wordings = { fr: 'Bonjour {famille}', ar: 'السلام عليكم {famille}' }
  const supplier = { name: null, phone: '0600000000' }
  const changes = [
    change(
      'settings.setCalendarMonths',
      full,
      { billing: { ...billing, calendarMonths: full } },
      { before: null, after: full },
    ),
    change(
      'settings.setCalendarMonths',
      { firstMonth: null },
      { billing },
      { before: full, after: null },
    ),
    change(
      'settings.setPayAhead',
      { months: 3 },
      { billing: { ...billing, payAheadMonths: 3 } },
      { before: 0, after: 3 },
    ),
    change(
      'settings.setPaymentMethods',
      both,
      { billing: { ...billing, payAheadMonths: 3, methods: both } },
      { before: { cheque: false, transfer: false }, after: both },
    ),
    change(
      'settings.setReminderTemplates',
      wordings,
      { followUp: { graceDays: 0, templates: wordings } },
      { changed: ['fr', 'ar'] },
    ),
    change(
      'settings.setGraceDays',
      { days: 5 },
      { followUp: { graceDays: 5, templates: wordings } },
      { before: 0, after: 5 },
    ),
    change(
      'settings.setExpenseLimit',
      { amountC: 500_00 },
      { expenseLimitC: 500_00 },
      { amountC: 500_00, previousC: null },
    ),
    change('settings.setSupplier', supplier, { supplier }, { changed: ['phone'] }),
    change(
      'settings.setSupplier',
      { name: null, phone: null },
      { supplier: null },
      { changed: ['phone'] },
    ),
  ]
  for (const [name, input, settings, detail] of changes) {
    // Both calls below share this request and its clientId, which makes the second a repeat and
    // not a new change.
    const request = { ...input, clientId: newId() } as Sent<typeof name>
    const answer = await centre.call(name, request)
    expect(answer).toMatchObject(settings)
    expect(lastDetail(centre)).toEqual({ by: 'admin', ...detail })
    expect(await centre.call(name, request)).toEqual(answer)
  }
  // The count held in chain is still 0 after all these writes; verifyChainNow does the counting.
  // Nine rows, each sent twice, must give nine entries, which proves that a repeat writes none.
  expect(centre.service.chain.count).toBe(0)
  expect(centre.service.verifyChainNow()).toMatchObject({ ok: true, count: changes.length })

  // The limit of 500_00 set above is still stored, so null here comes from the role and not from a
  // missing value.
  centre.as('secretary')
  expect((await centre.call('settings.get', {})).expenseLimitC).toBeNull()
})

// Only the French wording is at fault, as {famille} is a known placeholder. The error names the
// unknown one with its braces.
test('a wording with a placeholder that nothing fills is refused', async () => {
  const centre = openCentre()
  const request = { fr: 'Bonjour {prenom}', ar: '{famille}', clientId: newId() }
  await expect(centre.call('settings.setReminderTemplates', request)).rejects.toMatchObject({
    code: 'unknown_placeholder',
    params: { name: '{prenom}' },
  })
})

test('once a fee was written, the school year keeps its first month', async () => {
  const centre = openCentre()
  const { service } = centre
  const setFee = (yearStartMonth: number | null, clientId = newId()) =>
    centre.call('settings.setRegistrationFee', { yearStartMonth, clientId })

  const first = newId()
  await setFee(9, first)
  await setFee(8)
  // Repeats the first request after 8 has replaced 9. It must not bring 9 back: the end of the
  // test relies on 8 being the month in force when the fee is written.
  await setFee(9, first)
  // Writes a due directly, each row after those it refers to. The enrolment gets no id of its own
  // here; the due's enrolment_id 1 relies on it being the first in a new database.
  service.write(
    { kind: 'test.fee', clientId: newId(), request: {} },
    (seq) =>
      service.db.exec(`
        INSERT INTO payer (id, kind, name, name_search, created_at_ms) VALUES (1, 'self', 'A', 'a', 0);
        INSERT INTO student (id, payer_id, name, name_search, created_at_ms) VALUES (1, 1, 'A', 'a', 0);
        INSERT INTO category (id, name_fr) VALUES (1, 'Soutien');
        INSERT INTO offer (id, category_id, kind, name_fr) VALUES (1, 1, 'subject', 'Maths');
        INSERT INTO enrolment (event_seq, student_id, offer_id, start_date, first_period, parts, origin)
        VALUES (${seq}, 1, 1, '2026-09-01', 0, 1, 'typed');
        INSERT INTO due (event_seq, enrolment_id, period, start_date, amount_c)
        VALUES (${seq}, 1, 1002026, '2026-09-01', 20000);`),
    () => {},
  )
  // Switching the fee off is still allowed, but doesn't free the month: 9 is refused afterwards,
  // while 8, the month that the written fee went by, can be switched on again.
  await setFee(null)
  await expect(setFee(9)).rejects.toMatchObject({ code: 'setting_locked' })
  expect((await setFee(8)).billing.registrationFee).toEqual({ yearStartMonth: 8 })
})

test('a paper book’s last number is set once, for this year or the next', async () => {
  const centre = openCentre({ today: '2098-12-31' })
  const setStart = (year: number) =>
    centre.call('settings.setReceiptStart', { year, lastNo: 120, clientId: newId() })

  // Once 2098 has its number it leaves the open years at once, though it is still the current
  // year, and a second attempt fails with a code other than that for a past year.
  expect((await setStart(2098)).receiptStart).toEqual({ year: 2098, open: [2099] })
  await expect(setStart(2098)).rejects.toMatchObject({ code: 'receipt_start_used' })
  await expect(setStart(2097)).rejects.toMatchObject({ code: 'invalid_input' })
  centre.goTo('2099-01-01')
  // The new year has not used its number yet, so 2099 stays open. 2100 is not offered beside it.
  expect((await centre.call('settings.get', {})).receiptStart).toEqual({ year: 2099, open: [2099] })
})

// With neither users nor a session, the call comes from nobody. It carries no clientId, and
// settingsOf reads the role through optional chaining, so the expense limit is null instead of an
// error.
test('the first run sets the printers before there is an admin', async () => {
  const centre = openCentre()
  centre.service.db.exec('DELETE FROM app_user')
  centre.service.setSession(null)
  const ticket = { name: 'Caisse', paper: 'ticket80', mode: 'measured' } as const
  const settings = await centre.call('settings.setPrint', { ticket, office: null })
  expect(settings).toMatchObject({ print: { ticket, office: null }, expenseLimitC: null })
})

// Node's base64 decoder would accept the first two texts, so decoding alone can't refuse them. The
// content '12' makes ten bytes, which end in two padding signs to strip; 'logo' makes twelve and
// has none. The JPEG is well-formed base64 and fails by its first bytes; latin1 keeps each of its
// characters one byte.
test.each([
  ['a line break', `${png('logo').slice(0, 8)}\n${png('logo').slice(8)}`],
  ['missing padding', png('12').replace(/=+$/, '')],
  ['another kind of image', Buffer.from('\xff\xd8\xff\xe0 a JPEG', 'latin1').toString('base64')],
])('a logo with %s is refused', async (_, logo) => {
  await expect(setLogo(openCentre(), logo)).rejects.toMatchObject({ code: 'invalid_input' })
})

/** A receipt and a cash close with that id, entered now. */
function enterDocuments({ service }: TestCentre, id: number): void {
  // The id serves the cash period, the close and the receipt, and as the receipt's number, so each
  // call on a centre needs a new one. The payer is shared, hence the ignored conflict. The
  // business date never varies: what sets documents apart is their event.
  service.write(
    { kind: 'test.documents', clientId: newId(), request: {} },
    (seq) =>
      service.db.exec(`
        INSERT INTO payer (id, kind, name, name_search, created_at_ms) VALUES (1, 'self', 'A', 'a', 0)
        ON CONFLICT DO NOTHING;
        INSERT INTO cash_period (id, event_seq, biz_date, opening_c) VALUES (${id}, ${seq}, '2026-09-15', 0);
        INSERT INTO cash_close (id, event_seq, cash_period_id, expected_c, counted_c, difference_c)
        VALUES (${id}, ${seq}, ${id}, 0, 0, 0);
        INSERT INTO receipt (id, event_seq, year, no, payer_id, cash_period_id, total_c)
        VALUES (${id}, ${seq}, 2026, ${id}, 1, ${id}, 0);`),
    () => {},
  )
}

test('a document shows the centre as it was when it was entered', async () => {
  const centre = openCentre()
  const shown = async (document: 'receipt' | 'close', id: number) => {
    const { centre: details, logo }: DatedCentre = await centre.call('settings.centreOf', {
      document,
      id,
    })
    // Without centre details the name is undefined, not null, which the first expectation relies
    // on.
    return [details?.name, logo]
  }
  const logo = png('first')

  enterDocuments(centre, 1)
  expect(await shown('receipt', 1)).toEqual([undefined, null])
  await setLogo(centre, logo)
  await setCentre(centre)
  // The first details count as a creation with no changed fields; later ones list the fields that
  // differ, as the next lines show.
  expect(lastDetail(centre)).toEqual({ created: true, changed: [] })
  enterDocuments(centre, 2)
  await setCentre(centre, { name: 'Centre Al Massar', phone: null })
  expect(lastDetail(centre)).toEqual({ created: false, changed: ['name', 'phone'] })
  expect((await setLogo(centre, null)).hasLogo).toBe(false)
  enterDocuments(centre, 3)

  // Receipt 1 was entered before there were details or a logo, so it takes the first ones recorded
  // after it, not the latest.
  expect(await shown('receipt', 1)).toEqual(['Centre Al Amal', logo])
  expect(await shown('receipt', 2)).toEqual(['Centre Al Amal', logo])
  // The logo was in force when close 2 was entered, as receipt 2 shows, but a close is answered
  // without one.
  expect(await shown('close', 2)).toEqual(['Centre Al Amal', null])
  expect(await shown('receipt', 3)).toEqual(['Centre Al Massar', null])
  await expect(shown('close', 4)).rejects.toMatchObject({ code: 'not_found' })
})

test('documents of an older release keep the details that it had', async () => {
  const centre = openCentre()
  // Stored directly under the setting's key, with most fields absent and an empty phone. Unlike in
  // the test above, the document entered before setCentre shows this record and not the first
  // details set later, and the empty phone reads as null.
  centre.service.setSetting('centre', { name: 'Ancien nom', phone: '' })
  enterDocuments(centre, 1)
  await setCentre(centre)
  const { centre: details } = await centre.call('settings.centreOf', { document: 'receipt', id: 1 })
  expect(details).toMatchObject({ name: 'Ancien nom', phone: null })
})

test('a logo that was altered, or can’t be read, raises its alarm', async () => {
  const centre = openCentre()
  const { service } = centre
  // Verifies first, so that the status tells the alarms of a check made now.
  const alarms = async () => {
    await centre.call('chain.verify', {})
    return (await centre.call('app.status', {})).alarms
  }
  await setCentre(centre)
  await setLogo(centre, png('logo'))
  enterDocuments(centre, 1)
  expect(await alarms()).toEqual([])

  // The trigger stands in the way of updates to the logo, so it has to go before the bytes can be
  // overwritten.
  service.db.exec(`DROP TRIGGER centre_logo_no_update; UPDATE centre_logo SET png = zeroblob(9)`)
  expect(await alarms()).toEqual([{ kind: 'logo_damaged', blocking: false }])
  const of = (document: 'receipt' | 'close') =>
    centre.call('settings.centreOf', { document, id: 1 })
  // A receipt needs the logo and is refused, while the close still opens because it shows none.
  await expect(of('receipt')).rejects.toMatchObject({ code: 'logo_damaged' })
  expect((await of('close')).centre?.name).toBe(CENTRE.name)

  // Without its table the logo can't be read at all. That raises the same alarm and also logs one
  // error, which the spy counts and keeps out of the test's output.
  const line = vi.spyOn(console, 'error').mockReturnValue()
  service.db.exec('ALTER TABLE centre_logo RENAME TO lost')
  expect(await alarms()).toEqual([{ kind: 'logo_damaged', blocking: false }])
  expect(line).toHaveBeenCalledOnce()
  line.mockRestore()
})

test('the guided start ends once nothing is missing for the first day', async () => {
  const centre = openCentre()
  const { db } = centre.service
  const finish = () => centre.call('setup.finish', { clientId: newId() })
  const reason = (use: string) => `INSERT INTO reason (use, label_fr) VALUES ('${use}', 'Motif')`
  // Each step names the fact that must be reported as missing, then supplies it. The order has to
  // follow missingFact, which reports just the first gap.
  const steps: [missing: string, add: () => unknown][] = [
    ['centre_name', () => setCentre(centre, { phone: null })],
    ['centre_phone', () => setCentre(centre)],
    ['reason_price', () => db.exec(reason('price'))],
    [
      'reason_due',
      () => {
        // The receipt reason is added but archived, so the next step still finds it missing: an
        // archived reason doesn't count.
        db.exec(reason('due'))
        db.exec(reason('receipt'))
        db.exec(`UPDATE reason SET archived = 1 WHERE use = 'receipt'`)
      },
    ],
    ['reason_receipt', () => db.exec('UPDATE reason SET archived = 0')],
    ['expense_kind', () => db.exec(`INSERT INTO expense_kind (label_fr) VALUES ('Divers')`)],
    ['bank', () => db.exec(`INSERT INTO bank (label_fr) VALUES ('Banque')`)],
    ['cash', () => enterDocuments(centre, 1)],
  ]
  // A bank is required only where cheques are taken. With cheques off, the bank step would find
  // 'cash' reported instead.
  await centre.call('settings.setPaymentMethods', {
    cheque: true,
    transfer: false,
    clientId: newId(),
  })
  for (const [missing, add] of steps) {
    expect((await centre.call('app.status', {})).setupDone).toBe(false)
    await expect(finish()).rejects.toMatchObject({ code: 'setup_incomplete', params: { missing } })
    await add()
  }
  // True before finish has succeeded even once, because the last step started the cash, and
  // setupDone accepts that in place of the recorded end.
  expect((await centre.call('app.status', {})).setupDone).toBe(true)
  await finish()
  const { count } = centre.service.verifyChainNow()
  // A new clientId makes this no repeat; finishSetup returns early because the end is recorded, so
  // the count stays the same.
  await finish()
  expect(centre.service.verifyChainNow()).toMatchObject({ ok: true, count })
})
