/*
 * Sends payments and cancellations to a test centre and checks what they do to receipts, dues, the
 * cash box and the numbering. Each test builds its own centre with centreWithCash, so ids such as
 * receipt 1 or bank 1 can be written out. The role set by `as` and the day set by `goTo` or
 * `arrive` hold for the calls that follow, which makes the order of the steps part of each test.
 * Amounts are in hundredths: 300_00 is 300 DH.
 */
import { expect, test } from 'vitest'

import { arrive } from '../dues/testing.ts'
import { CANCEL_REASON, COURSE, MATHS, PHYSICS, PRICE_REASON } from '../enrolment/testing.ts'
import { newId } from '../testing.ts'
import {
  cancel,
  closeBox,
  enrol,
  newChild,
  newFamily,
  centreWithCash,
  openDueIds,
  openDues,
  pay,
} from './testing.ts'

/**
 * Bank 1 is the one that centreWithCash saves. `as const` keeps `kind` a literal, which the union
 * of payment methods needs.
 */
const CHEQUE = { kind: 'cheque', bankId: 1, chequeNo: 'AB-123' } as const
const TRANSFER = { kind: 'transfer', reference: 'VIR/77' } as const

test('a payment gives a receipt, which goes on showing the names of its day', async () => {
  const centre = await centreWithCash()
  const { payerId } = await newFamily(centre, MATHS)
  const [month] = await openDues(centre, payerId)
  centre.as('secretary')
  const receipt = await pay(centre, payerId, [month!.id], { totalC: 300_00 })
  expect(receipt).toEqual({
    id: 1,
    year: 2026,
    no: 1,
    number: '2026-000001',
    payer: {
      id: payerId,
      kind: 'family',
      name: 'Bennani',
      nameAlt: 'بناني',
      phone1: null,
      phone2: null,
    },
    paidOn: '2026-09-15',
    atMs: centre.nowMs,
    byName: 'Nadia',
    cashPeriodId: 1,
    totalC: 300_00,
    paper: null,
    method: { kind: 'cash' },
    lines: [
      {
        dueId: month!.id,
        studentName: 'Yasmine',
        studentNameAlt: null,
        offerNameFr: 'Maths',
        offerNameAr: null,
        period: 0,
        startDate: '2026-09-15',
        endDate: '2026-10-14',
        amountC: 300_00,
        fee: null,
      },
    ],
    status: 'valid',
    reversal: null,
    checkCode: expect.stringMatching(/^[0-9A-F]{4}-[0-9A-F]{4}$/),
  })
  // The family changes its name after it has paid. Both lookups must still equal the first answer,
  // old name included, so the receipt can't read its names from the family as it is now.
  const renamed = { id: payerId, name: 'Tazi', nameAlt: null, phone1: null, phone2: null }
  await centre.write('people.saveFamily', renamed)
  expect(await centre.call('receipt.get', { receiptId: 1 })).toEqual(receipt)
  expect(await centre.call('receipt.find', { year: 2026, no: 1 })).toEqual(receipt)
  expect(await openDues(centre, payerId)).toEqual([])
})

test('what may not be paid is refused, and nothing of it is written', async () => {
  const centre = await centreWithCash()
  const { payerId, studentId } = await newFamily(centre, MATHS)
  await enrol(centre, studentId, PHYSICS)
  const other = await newFamily(centre, COURSE)
  // This and the archived bank below prepare two of the refusals: the transfer meets a method that
  // is off, the cheque a method that is on but a bank no longer in use.
  await centre.write('settings.setPaymentMethods', { cheque: true, transfer: false })
  await centre.write('catalogue.saveBank', {
    id: 1,
    labelFr: 'Atlas',
    labelAr: null,
    archived: true,
  })
  await arrive(centre, '2026-10-10')
  // The day of 15 September is still open. It has to be counted before payments of 10 October can
  // be taken.
  await closeBox(centre)
  const [first, second, physics] = await openDueIds(centre, payerId)
  const [course] = await openDueIds(centre, other.payerId)
  await pay(centre, other.payerId, [course!])
  // The head of the chain before the refusals. The same hash afterwards shows that none of them
  // added an event.
  const before = centre.service.verifyChainNow()

  const paper = (date: string) => ({ paper: { date, no: '12' } })
  // The calls start while the list is built, and the loop then awaits their failures. Each payment
  // has one thing wrong: 300_01 is a single hundredth above the price, the course was paid just
  // before, the second maths month leaves out the first, and the paper of 11 October is dated
  // after today.
  const refusals = [
    [pay(centre, 99, [first!]), 'not_found'],
    [pay(centre, payerId, [99]), 'not_found'],
    [pay(centre, payerId, [first!, first!]), 'invalid_input'],
    [pay(centre, payerId, []), 'invalid_input'],
    [pay(centre, payerId, [first!, course!]), 'wrong_payer'],
    [pay(centre, other.payerId, [course!]), 'due_not_open'],
    [pay(centre, payerId, [second!, physics!]), 'due_order'],
    [pay(centre, payerId, [first!], { totalC: 300_01 }), 'total_changed'],
    [pay(centre, payerId, [first!], { method: TRANSFER }), 'method_off'],
    [pay(centre, payerId, [first!], { method: CHEQUE }), 'archived'],
    [pay(centre, payerId, [first!], { method: { ...CHEQUE, bankId: 9 } }), 'not_found'],
    [pay(centre, payerId, [first!], paper('2026-10-11')), 'date_not_allowed'],
  ] as const
  for (const [refused, code] of refusals) await expect(refused).rejects.toMatchObject({ code })
  // The age limit is tried as the secretary: on 10 October a paper of the 7th is three days old
  // and refused, while one of the 8th, two days old, is accepted below.
  centre.as('secretary')
  const tooOld = pay(centre, payerId, [first!], paper('2026-10-07'))
  await expect(tooOld).rejects.toMatchObject({ code: 'paper_too_old' })
  expect(centre.service.verifyChainNow()).toMatchObject({ ok: true, headHash: before.headHash })

  // The dues are sent as physics, then maths, and come back the other way round: the order of the
  // lines doesn't follow the request. The number is 2 because the course took 1 and the refusals
  // used none.
  const { lines, number } = await pay(centre, payerId, [physics!, first!], paper('2026-10-08'))
  expect(lines.map(({ dueId }) => dueId)).toEqual([first, physics])
  expect(number).toBe('2026-000002')
})

test('a cheque or a transfer never enters the box, nor does its cancellation', async () => {
  const centre = await centreWithCash()
  await centre.write('settings.setPaymentMethods', { cheque: true, transfer: true })
  const { payerId, studentId } = await newFamily(centre, MATHS)
  await enrol(centre, studentId, PHYSICS)
  const [maths, physics] = await openDues(centre, payerId)
  const byCheque = await pay(centre, payerId, [maths!.id], { method: CHEQUE })
  await pay(centre, payerId, [physics!.id], { method: TRANSFER })
  expect(byCheque.method).toEqual({
    kind: 'cheque',
    bank: { id: 1, labelFr: 'Banque Atlas', labelAr: null },
    number: 'AB-123',
  })
  // The expected cash stays at the opening 500_00. The 300_00 and 250_00 are listed apart, with a
  // total of their own.
  const { expectedC, movements, nonCash } = await centre.call('cash.expected', {})
  expect([expectedC, movements]).toEqual([500_00, []])
  expect(nonCash).toMatchObject({
    lines: [
      { kind: 'receipt', method: 'cheque', receiptNumber: '2026-000001', ref: 'AB-123' },
      { kind: 'receipt', method: 'transfer', bank: null, ref: 'VIR/77', amountC: 250_00 },
    ],
    chequeC: 300_00,
    transferC: 250_00,
    totalC: 550_00,
    receiptCount: 2,
  })

  const { nonCash: closed } = await closeBox(centre)
  expect(closed).toEqual(nonCash)
  // The box was counted just before, so the cancellation is a refund and falls into the next
  // period. There it stands alone: -300_00 with no receipt beside it.
  expect((await cancel(centre, byCheque.id)).status).toBe('refunded')
  expect(await centre.call('cash.expected', {})).toMatchObject({
    expectedC: 500_00,
    movements: [],
    nonCash: { lines: [{ kind: 'reversal', amountC: -300_00 }], totalC: -300_00, receiptCount: 0 },
  })
})

test('months paid ahead get their rows, and the fee that they bring is owed with them', async () => {
  const centre = await centreWithCash()
  const { payerId, enrolmentId } = await newFamily(centre, MATHS)
  const course = await newChild(centre, payerId, COURSE)
  const stranger = await newFamily(centre, MATHS)
  const fee = { offerId: MATHS, validFrom: '2026-10-01', amountC: 200_00 }
  await centre.write('catalogue.setOfferFee', fee)
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 11 })
  // Just two dues are open here, the first month and the price of the course. The registration fee
  // isn't among them; it appears once the payment below has brought the months to come.
  const [month, price] = await openDueIds(centre, payerId)
  // Periods count from 0, the month already owed. ahead(2) therefore asks for periods 1 and 2.
  const ahead = (throughPeriod: number, of = enrolmentId) => ({ enrolmentId: of, throughPeriod })
  const refused = async (code: string, ...months: ReturnType<typeof ahead>[]) =>
    expect(pay(centre, payerId, [month!], { ahead: months })).rejects.toMatchObject({ code })

  // This has to run before the setting is changed: without it, even one month ahead is over the
  // limit. With a limit of 2, period 3 is too far. Period 0 isn't ahead, one enrolment can't be
  // named twice, and the course has no months to pay ahead.
  await refused('pay_ahead_limit', ahead(1))
  await centre.write('settings.setPayAhead', { months: 2 })
  await refused('pay_ahead_limit', ahead(3))
  await refused('invalid_input', ahead(0))
  await refused('invalid_input', ahead(1), ahead(2))
  await refused('invalid_input', ahead(1, course.enrolmentId))
  await refused('wrong_payer', ahead(1, stranger.enrolmentId))
  await refused('not_found', ahead(1, 99))
  // Pays the course but not the first maths month, so period 1 would be paid before period 0.
  const skipping = pay(centre, payerId, [price!], { ahead: [ahead(1)] })
  await expect(skipping).rejects.toMatchObject({ code: 'due_order' })

  // Three months at 300_00 make 900_00. The fee of 200_00 is left out of the total: the payment
  // makes it owed, but doesn't pay it.
  const months = { ahead: [ahead(2)], totalC: 900_00 }
  const receipt = await pay(centre, payerId, [month!], months)
  expect(receipt.lines.map(({ startDate }) => startDate)).toEqual([
    '2026-09-15',
    '2026-10-15',
    '2026-11-15',
  ])
  const owed = async () =>
    (await openDues(centre, payerId)).map(({ period, amountC }) => [period, amountC])
  const feeOwed = [1_002_026, 200_00]
  expect(await owed()).toEqual([feeOwed, [0, 1000_00]])

  // Cancelled, the months keep their rows and are owed again.
  await cancel(centre, receipt.id)
  // The fee follows the months because openDues lists a student's fees after the enrolments. The
  // course price comes last, as it belongs to the second child.
  expect(await owed()).toEqual([[0, 300_00], [1, 300_00], [2, 300_00], feeOwed, [0, 1000_00]])
})

test('a paper receipt typed late goes into the day that nobody has counted yet', async () => {
  const centre = await centreWithCash('2026-12-31')
  const { payerId, studentId } = await newFamily(centre, MATHS)
  await enrol(centre, studentId, PHYSICS)
  const [maths, physics] = await openDueIds(centre, payerId)
  // The clock moves on without a count, so 31 December is still the open cash day.
  centre.goTo('2027-01-02')
  const typed = (date: string) => pay(centre, payerId, [maths!], { paper: { date, no: 'B/7' } })
  // A paper of 1 January is later than the open day and can't go into it. The one of 30 December
  // can: it is booked on the 31st and numbered in 2026, since the year of a number comes from the
  // cash day and not from the clock.
  await expect(typed('2027-01-01')).rejects.toMatchObject({ code: 'cash_previous_day_open' })
  expect(await typed('2026-12-30')).toMatchObject({
    number: '2026-000001',
    paidOn: '2026-12-31',
    paper: { date: '2026-12-30', no: 'B/7' },
  })
  // The opening 500_00 and the late 300_00. Once this is counted, the next payment falls on 2
  // January and the numbers of 2027 begin at 1.
  expect(await closeBox(centre)).toMatchObject({ bizDate: '2026-12-31', expectedC: 800_00 })
  expect(await pay(centre, payerId, [physics!])).toMatchObject({
    number: '2027-000001',
    paidOn: '2027-01-02',
  })
})

test('the numbers go on from a paper book, and end at six digits', async () => {
  const centre = await centreWithCash()
  const { payerId, studentId } = await newFamily(centre, MATHS)
  await enrol(centre, studentId, PHYSICS)
  const [maths, physics] = await openDueIds(centre, payerId)
  // Must come before the first payment: a receipt of the year would close it to a start.
  await centre.write('settings.setReceiptStart', { year: 2026, lastNo: 99_999 })
  expect((await pay(centre, payerId, [maths!])).number).toBe('2026-100000')

  // Jumps from 100 000 to 999 998 to avoid making all the receipts between. The trigger is dropped
  // first, as the counter is to move by more than one.
  centre.service.db.exec(`
    DROP TRIGGER receipt_counter_plus_one;
    UPDATE receipt_counter SET last_no = 999998;`)
  const last = await pay(centre, payerId, [physics!])
  expect(last.number).toBe('2026-999999')
  // Cancelling makes the due payable again but doesn't give its number back, so the next payment
  // fails for want of a number and not because of the due.
  await cancel(centre, last.id)
  const full = pay(centre, payerId, [physics!])
  await expect(full).rejects.toMatchObject({ code: 'receipt_numbers_full' })
})

test('a receipt is void while its day is open, and refunded by the admin after the count', async () => {
  const centre = await centreWithCash()
  const { payerId } = await newFamily(centre, MATHS)
  const [month] = await openDueIds(centre, payerId)
  centre.as('secretary')
  // Keeps its clientId, so that the very same payment can be sent again further down.
  const payment = { payerId, dueIds: [month!], paper: null, clientId: newId() }
  await centre.call('pay.create', payment)
  for (const [reasonId, code] of [
    [PRICE_REASON, 'invalid_input'],
    [99, 'not_found'],
  ] as const) {
    await expect(cancel(centre, 1, reasonId)).rejects.toMatchObject({ code })
  }
  const request = { receiptId: 1, reasonId: CANCEL_REASON, clientId: newId() }
  const cancelled = await centre.call('receipt.reverse', request)
  expect(cancelled).toMatchObject({
    number: '2026-000001',
    status: 'void',
    reversal: { kind: 'void', onDate: '2026-09-15', byName: 'Nadia', reasonId: CANCEL_REASON },
  })
  // Retries are answered as things stand now, and write nothing.
  expect(await centre.call('receipt.reverse', request)).toEqual(cancelled)
  expect(await centre.call('pay.create', payment)).toEqual(cancelled)
  // The same clientId with a method added. The receipt would be in cash either way, but the
  // request is no longer the one recorded, hence the conflict.
  const changed = centre.call('pay.create', { ...payment, method: { kind: 'cash' } })
  await expect(changed).rejects.toMatchObject({ code: 'conflict' })
  await expect(cancel(centre, 1)).rejects.toMatchObject({ code: 'receipt_reversed' })

  await pay(centre, payerId, [month!])
  // Both payments count as money in, 600_00, and the void as 300_00 out: 500_00 + 600_00 - 300_00
  // = 800_00.
  expect(await closeBox(centre)).toMatchObject({ inC: 600_00, outC: -300_00, expectedC: 800_00 })
  centre.as('secretary')
  await expect(cancel(centre, 2)).rejects.toMatchObject({ code: 'cash_day_closed' })
  // The refund leaves the box of the new period, 800_00 - 300_00 = 500_00, while the receipt keeps
  // the day on which it was paid.
  centre.as('admin').goTo('2026-09-16')
  expect(await cancel(centre, 2)).toMatchObject({ status: 'refunded', paidOn: '2026-09-15' })
  const { expectedC, movements } = await centre.call('cash.expected', {})
  expect(expectedC).toBe(500_00)
  expect(movements).toMatchObject([
    { cashPeriodId: 2, kind: 'reversal', amountC: -300_00, receiptNumber: '2026-000002' },
  ])
  expect(await centre.call('receipt.ofPayer', { payerId })).toMatchObject([
    { number: '2026-000002', status: 'refunded', studentNames: ['Yasmine'] },
    { number: '2026-000001', status: 'void' },
  ])
})
