/*
 * Drives a test centre through the writes that the app offers, then reads `attention.list` as the
 * admin and compares the items with what the owner should be told. A table holds one cause for
 * nearly every kind of item, and a single parametrised test runs them all against a common set of
 * default fields. The tests after it cover what one cause and one day cannot: a restore on another
 * PC, imported prices, the ways to end an enrolment, teachers' pay, catalogue edits and the mark
 * of what was seen. Expected ids such as 1 or 2 follow from the order of the writes, so an extra
 * write in a scenario or in the shared helpers can shift them.
 */
import { rmSync } from 'node:fs'

import { expect, test } from 'vitest'

import type { AttentionItem, AttentionKind } from '../../shared/answers/attention.ts'
import { IMPORT_FIELDS, type ImportField } from '../../shared/types/limits.ts'
import { bizDateOf } from '../clock.ts'
import { arrive, CORRECTION, maths } from '../dues/testing.ts'
import {
  BIOLOGY,
  CANCEL_REASON,
  MATHS,
  newStudent,
  OTHER_MATHS_GROUP,
  PACK,
  PHYSICS,
  PRICE_REASON,
} from '../enrolment/testing.ts'
import { cancel, closeBox, enrol, centreWithCash, pay } from '../receipts/testing.ts'
import { openCentre, type TestCentre } from '../testing.ts'

const student = {
  studentId: 1,
  studentName: 'Yasmine',
  offerId: MATHS,
  offerNameFr: 'Maths',
  offerNameAr: null,
}
/**
 * Months count from the enrolment's own start, not from the first of a calendar month, and the end
 * date is the month's last day. Period 0 is thus 15 September to 14 October, and period 1 runs
 * from 15 October to 14 November. Hence an enrolment paid until 20 October, inside period 1, first
 * owes period 2 on 15 November.
 */
const firstMonth = {
  dueId: 1,
  period: 0,
  startDate: '2026-09-15',
  endDate: '2026-10-14',
  fee: false,
  schoolYear: null,
  feeLabel: null,
  ...student,
}
const payer = { id: 1, name: 'Yasmine' }
const receipt = { id: 1, number: '2026-000001' }
const ofEnrolment = { payer, enrolmentId: 1 }
/**
 * Overrides the default author, Salma the admin, in the rows where the secretary does the last
 * step.
 */
const bySecretary = { byName: 'Nadia', byRole: 'secretary' } as const

/**
 * Spends exactly the limit as the admin, then 50_01 as the secretary, and only the second movement
 * is expected as an item above the limit. The session stays the secretary's afterwards, so a
 * caller that goes on as the admin must switch back.
 */
const spend = async (centre: TestCentre) => {
  await centre.write('settings.setExpenseLimit', { amountC: 50_00 })
  await centre.write('cash.expense', { expenseKindId: 1, amountC: 50_00 })
  await centre.as('secretary').write('cash.expense', { expenseKindId: 1, amountC: 50_01 })
}

/** What somebody does on a day, and all that the owner is then shown of it. */
type Cause = [does: (centre: TestCentre) => Promise<unknown>, shows: Partial<AttentionItem>]

/**
 * The `Record` type makes the compiler ask for a cause as soon as a kind is added.
 * `backup_set_aside` is left out because it takes a second centre opened over the backups of a
 * first, which has its own test below.
 */
const causes: Record<Exclude<AttentionKind, 'backup_set_aside'>, Cause> = {
  receipt_void: [
    async (centre) => {
      await enrol(centre, 1, MATHS)
      await pay(centre, 1, [1])
      // Cancelled on the day of payment with the box still open, the receipt counts as void, not
      // as refunded.
      await cancel(centre.as('secretary'), 1)
    },
    {
      ...bySecretary,
      amountC: 300_00,
      reasonId: CANCEL_REASON,
      payer,
      receipt,
      facts: { paidOn: '2026-09-15', method: 'cash' },
    },
  ],
  receipt_refund: [
    async (centre) => {
      await centre.write('settings.setPaymentMethods', { cheque: false, transfer: true })
      await enrol(centre, 1, MATHS)
      await pay(centre, 1, [1], { method: { kind: 'transfer', reference: 'VIR/77' } })
      // Closing the box and moving on three days turns the same cancellation into a refund. The
      // item then falls on 18 September, while `paidOn` still tells 15 September.
      await closeBox(centre)
      centre.goTo('2026-09-18')
      await cancel(centre, 1)
    },
    {
      amountC: 300_00,
      reasonId: CANCEL_REASON,
      payer,
      receipt,
      facts: { paidOn: '2026-09-15', method: 'transfer' },
    },
  ],
  paper_receipt: [
    async (centre) => {
      await enrol(centre, 1, MATHS)
      // The paper is dated the day before it is entered, so the facts must keep both days apart:
      // `paperDate` is the 14th and `paidOn` the 15th.
      await pay(centre, 1, [1], { paper: { date: '2026-09-14', no: 'B/7' } })
    },
    {
      amountC: 300_00,
      payer,
      receipt,
      facts: { paperDate: '2026-09-14', paperNo: 'B/7', paidOn: '2026-09-15' },
    },
  ],
  price_below_list: [
    (centre) =>
      centre.write('enrolment.create', { ...maths, amountC: 299_99, reasonId: PRICE_REASON }),
    {
      ...ofEnrolment,
      amountC: 299_99,
      reasonId: PRICE_REASON,
      facts: { listC: 300_00, fromPeriod: 0, fromImport: false, ...student },
    },
  ],
  enrolment_paid_until: [
    (centre) => centre.write('enrolment.create', { ...maths, paidUntil: '2026-10-20' }),
    {
      ...ofEnrolment,
      facts: { paidUntil: '2026-10-20', firstPeriod: 2, firstOwedOn: '2026-11-15', ...student },
    },
  ],
  enrolment_cancelled: [
    async (centre) => {
      await enrol(centre, 1, MATHS)
      // Moving to the next day before cancelling is what makes `sameDay` false.
      centre.goTo('2026-09-16')
      await centre.write('enrolment.cancel', { enrolmentId: 1, reasonId: null })
    },
    { ...ofEnrolment, facts: { sameDay: false, startDate: '2026-09-15', ...student } },
  ],
  due_replaced: [
    async (centre) => {
      await enrol(centre, 1, MATHS)
      // The replacement is a due of its own with id 2. The item carries the new amount, 120_00,
      // and leaves the old 300_00 to the facts.
      await centre.write('dues.replace', { dueId: 1, amountC: 120_00, reasonId: CORRECTION })
    },
    {
      ...ofEnrolment,
      amountC: 120_00,
      reasonId: CORRECTION,
      facts: { ...firstMonth, newDueId: 2, oldC: 300_00, newC: 120_00 },
    },
  ],
  due_cancelled: [
    async (centre) => {
      // The start of the school year and the offer's fee must both be set before the enrolment,
      // which then creates two dues: the month as due 1 and the fee as due 2. The fee has no end
      // date and is told by its school year instead.
      await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
      const fee = { offerId: MATHS, validFrom: '2026-09-01', amountC: 150_00 }
      await centre.write('catalogue.setOfferFee', fee)
      await enrol(centre, 1, MATHS)
      await centre.write('dues.cancel', { dueId: 2, reasonId: CORRECTION })
    },
    {
      ...ofEnrolment,
      amountC: 150_00,
      reasonId: CORRECTION,
      facts: {
        ...firstMonth,
        dueId: 2,
        period: 1_002_026,
        endDate: null,
        fee: true,
        schoolYear: 2026,
        feeLabel: '2026-2027',
      },
    },
  ],
  due_waived_by_end: [
    async (centre) => {
      await enrol(centre, 1, MATHS)
      // The last date is the day before the enrolment starts, so the whole first month of 300_00
      // is owed no more.
      const end = { enrolmentId: 1, lastDate: '2026-09-14' }
      await centre.as('secretary').write('enrolment.end', end)
    },
    {
      ...ofEnrolment,
      ...bySecretary,
      amountC: 300_00,
      facts: { ...firstMonth, endKind: 'enrolment', groupId: null, lastDate: '2026-09-14' },
    },
  ],
  expense_above_limit: [
    spend,
    {
      ...bySecretary,
      amountC: 50_01,
      facts: { limitC: 50_00, expenseKindId: 1, movementId: 2 },
    },
  ],
  expense_cancelled: [
    async (centre) => {
      await spend(centre)
      // `as` changes the centre itself, so its result can be dropped here. Without this step the
      // closing and the cancellation would be the secretary's, whom `spend` left in session.
      centre.as('admin')
      await closeBox(centre)
      // The list is read for today alone, so moving to the 16th keeps yesterday's expense above
      // the limit out of it. The cancellation is a movement of its own, 3, that points back to
      // movement 1.
      centre.goTo('2026-09-16')
      const cancelled = { movementId: 1, reasonId: CANCEL_REASON }
      await centre.write('cash.cancelExpense', cancelled)
    },
    {
      amountC: 50_00,
      reasonId: CANCEL_REASON,
      facts: { movementId: 3, cancelsId: 1, expenseKindId: 1, expenseOn: '2026-09-15' },
    },
  ],
  cash_difference: [
    (centre) => centre.write('cash.close', { countedC: 495_00 }),
    {
      amountC: -5_00,
      closeId: 1,
      facts: { bizDate: '2026-09-15', expectedC: 500_00, countedC: 495_00 },
    },
  ],
  teacher_pay_moved: [
    async (centre) => {
      // Both teachers have a term of half on the same group, but only the first one teaches it
      // when the month is paid. Handing the group over from 15 September, the day that month
      // starts, moves 150_00, half of the 300_00 paid.
      for (const teacherId of [1, 2]) await newTeacher(centre, teacherId, [MATHS])
      await teach(centre, 1, MATHS, '2026-09-01')
      await enrol(centre, 1, MATHS)
      await pay(centre, 1, [1])
      await teach(centre.as('secretary'), 2, MATHS, '2026-09-15')
    },
    {
      ...bySecretary,
      amountC: 150_00,
      facts: {
        move: 'group_teacher_set',
        groupId: MATHS,
        fromGroupId: null,
        fromTeacherIds: '1',
        toTeacherIds: '2',
      },
    },
  ],
  date_confirmed: [
    (centre) => arrive(centre, '2026-09-23'),
    {
      facts: {
        confirmed: 'gap',
        lastAtMs: Date.parse('2026-09-15T12:00Z'),
        nowMs: Date.parse('2026-09-23T12:00Z'),
      },
    },
  ],
  restore: [
    async (centre) => {
      await centre.call('backup.runNow', {})
      // Enrolled after the backup was made, so the copy that is switched to does not hold this
      // enrolment.
      await enrol(centre, 1, MATHS)
      const [copy] = await centre.call('restore.list', {})
      // The switch takes the token that the preview hands out, not the id of the copy, so the
      // preview has to come first.
      const { token } = await centre.call('restore.preview', { candidateId: copy!.id })
      await centre.write('restore.switch', { token })
    },
    {
      byName: null,
      facts: { file: expect.stringMatching(/\.db$/), setAside: 1, duringSetup: false },
    },
  ],
  recovery_code_used: [
    async (centre) => {
      // The reissue gives the code in clear, and the next call spends it. Only that use is
      // expected as an item, not the reissue.
      const { code } = await centre.write('setup.reissueRecoveryCode', {})
      await centre.write('auth.useRecoveryCode', { code, newPassword: 'une autre clé' })
    },
    { facts: {} },
  ],
  secretary_password_reset: [
    (centre) =>
      centre
        .as('secretary')
        .as('admin')
        .write('auth.resetSecretaryPassword', { newPassword: 'une autre clé' }),
    { facts: {} },
  ],
  admin_login_failures: [
    async (centre) => {
      // Five wrong passwords, tried one after the other, are gathered into one item with
      // `failures: 5`. It names no author, as nobody had logged in, and the role concerned is in
      // the facts.
      const tries = Array.from({ length: 5 }, () => ({ userId: 1, password: 'devinée' }))
      for (const attempt of tries) await centre.service.handle('auth.login', attempt)
    },
    { byRole: null, byName: null, facts: { role: 'admin', failures: 5 } },
  ],
  receipt_start: [
    (centre) => centre.write('settings.setReceiptStart', { year: 2026, lastNo: 4812 }),
    {
      facts: {
        year: 2026,
        lastNo: 4812,
        lastNumber: '2026-004812',
        nextNumber: '2026-004813',
      },
    },
  ],
  catalogue_by_secretary: [
    async (centre) => {
      // The secretary's price is written only after the admin has allowed such edits. Allowing
      // them raises no item of its own.
      await centre.write('catalogue.setSecretaryMayEdit', { enabled: true })
      const price = { offerId: MATHS, validFrom: '2026-10-01', amountC: 320_00 }
      await centre.as('secretary').write('catalogue.setOfferPrice', price)
    },
    {
      ...bySecretary,
      amountC: 320_00,
      facts: { change: 'price', offerId: MATHS, validFrom: '2026-10-01' },
    },
  ],
}

// Each row runs on a new centre and must leave exactly one item today, so the steps that prepare a
// cause may not raise any themselves. A row states only the fields that differ from the defaults
// below, and `shows` is spread last so that it wins.
test.each(Object.entries(causes))('the owner is shown: %s', async (kind, [does, shows]) => {
  const centre = await centreWithCash()
  // Has to come before the cause runs, because some causes set or try passwords.
  centre.service.state('auth.hashCost', () => 16)
  await does(centre)
  const { items } = await shown(centre)
  expect(items).toEqual([
    {
      seq: expect.any(Number),
      kind,
      atMs: centre.nowMs,
      onDate: dayOf(centre),
      byName: 'Salma',
      byRole: 'admin',
      amountC: null,
      reasonId: null,
      payer: null,
      receipt: null,
      enrolmentId: null,
      closeId: null,
      ...shows,
    },
  ])
})

test('a restore on a new PC is listed without a user, and the admin sets aside the backup it left', async () => {
  const lost = await centreWithCash()
  // Two backups are made around the enrolment. The first one is restored later, which leaves the
  // last one holding more than the restored centre does.
  const { manifest: first } = await lost.call('backup.runNow', {})
  await enrol(lost, 1, MATHS)
  const { manifest: last } = await lost.call('backup.runNow', {})
  // The database is closed before its folder is removed, since an open file can block the removal.
  // Only the data folder goes: the backups remain and are found again through the same paths.
  lost.service.close()
  const { paths } = lost.service
  rmSync(paths.dataDir, { recursive: true })

  const centre = openCentre({ paths })
  // With no user and no session, the centre is as on a PC that is still being set up. This is why
  // the restore is expected with `duringSetup: true` and without an author.
  centre.service.db.run('DELETE FROM app_user')
  centre.service.setSession(null)
  const copies = await centre.call('restore.list', {})
  // Both backups are on the list, so the copy is picked by its file name and not by its place.
  const copy = copies.find(({ manifest }) => manifest.file === first.file)
  const { token } = await centre.call('restore.preview', { candidateId: copy!.id })
  await centre.write('restore.switch', { token })
  // The admin exists again only because the restored copy brought its users back, so this cannot
  // come before the switch.
  await centre.as('admin').write('backup.setAside', { file: last.file })

  const { items, excusedBackups } = await shown(centre)
  expect(items).toMatchObject([
    { kind: 'backup_set_aside', byName: 'Salma', facts: { file: last.file } },
    {
      kind: 'restore',
      byName: null,
      byRole: null,
      facts: { file: first.file, setAside: 0, duringSetup: true },
    },
  ])
  expect(excusedBackups).toMatchObject([{ file: last.file, how: 'set_aside' }])
})

test('a price below the list is shown as imported, unless it was agreed since', async () => {
  const centre = await centreWithCash()
  // The mapping must name every import field, so all start as null and the ones in use are then
  // given their column, counted from 0. `Object.fromEntries` loses the field names, hence the
  // cast.
  const none = Object.fromEntries(IMPORT_FIELDS.map((field) => [field, null]))
  await centre.write('import.run', {
    text: 'Parent;Tél;Élève;Offre;Groupe;Début;Prix\nBennani;0612345678;Omar;Maths;A;15/09/2026;250',
    mapping: {
      ...(none as Record<ImportField, null>),
      payerName: 0,
      phone1: 1,
      studentName: 2,
      offer: 3,
      groups: 4,
      startDate: 5,
      amount: 6,
    },
    offers: { Maths: MATHS },
    groups: { A: MATHS },
    priceReasonId: PRICE_REASON,
  })
  // Agreed by hand after the import and valid from period 1. The import's 250 is read as 250_00
  // from period 0, below the list's 300_00, so both prices are shown, the newest first, and only
  // the older one as imported.
  const price = { enrolmentId: 1, fromPeriod: 1, amountC: 200_00, reasonId: PRICE_REASON }
  await centre.write('enrolment.changePrice', price)
  const { items } = await shown(centre)
  expect(items).toMatchObject([
    { amountC: 200_00, facts: { fromPeriod: 1, fromImport: false } },
    { amountC: 250_00, facts: { fromPeriod: 0, fromImport: true, studentName: 'Omar' } },
  ])
})

test('whatever ends an enrolment, the months that it takes back are shown', async () => {
  const centre = await centreWithCash()
  // Seen from 15 September, two months have begun: period 0 from 10 August and period 1 from 10
  // September. Each enrolment thus gets two dues, numbered 1 and 2 for the first up to 9 and 10
  // for the fifth.
  const startDate = '2026-08-10'
  const start = async (enrolment: Partial<typeof maths>) => {
    const studentId = await newStudent(centre)
    await centre.write('enrolment.create', { ...maths, studentId, startDate, ...enrolment })
  }
  const pack = { offerId: PACK, amountC: 600_00 }
  await start({})
  await start({ groupIds: [OTHER_MATHS_GROUP] })
  await start({ ...pack, groupIds: [] })
  await start({ ...pack, groupIds: [PHYSICS] })
  await start({})

  await centre.write('enrolment.endGroup', { enrolmentGroupId: 1, lastDate: '2026-08-31' })
  // The group ends on 20 August. Enrolment 2 loses its second month at once, and enrolments 3 and
  // 4 lose theirs when they are put into this ended group below.
  const ended = { groupId: OTHER_MATHS_GROUP, lastDate: '2026-08-20' }
  await centre.write('catalogue.setGroupEnd', ended)
  const other = { groupId: OTHER_MATHS_GROUP, fromDate: '2026-08-12' }
  await centre.write('enrolment.addGroup', { enrolmentId: 3, ...other })
  // Enrolment 3 started without a group, so the third enrolment group belongs to enrolment 4.
  await centre.write('enrolment.changeGroup', { enrolmentGroupId: 3, ...other })
  // Both months are paid before the enrolment is ended from before its start, so ending it takes
  // back nothing yet. Cancelling the receipt then frees them, and that entry shows periods 0 and
  // 1.
  await pay(centre, 6, [9, 10])
  await centre.write('enrolment.end', { enrolmentId: 5, lastDate: '2026-08-09' })
  await cancel(centre, 1)

  const { items } = await shown(centre)
  expect(
    items.map(({ enrolmentId, facts }) => {
      // The voided receipt has no `endKind` and is compared by its facts as they are. Any other
      // unexpected item would show up the same way and fail the comparison.
      if (!('endKind' in facts)) return facts
      return [enrolmentId, facts.period, facts.endKind, facts.groupId, facts.lastDate]
    }),
  ).toEqual([
    { paidOn: '2026-09-15', method: 'cash' },
    [5, 0, 'enrolment', null, null],
    [5, 1, 'enrolment', null, null],
    [4, 1, 'enrolment_group', null, null],
    [3, 1, 'group', OTHER_MATHS_GROUP, null],
    [2, 1, 'group', OTHER_MATHS_GROUP, '2026-08-20'],
    [1, 1, 'enrolment_group', MATHS, '2026-08-31'],
  ])
})

test('what the secretary changes about who teaches whom is shown with the pay it moves', async () => {
  const centre = await centreWithCash()
  const groups = [[MATHS], [PHYSICS], [BIOLOGY, OTHER_MATHS_GROUP]]
  // Teacher ids are taken to be the index plus one: 1 for maths, 2 for physics, 3 for biology and
  // the other maths group.
  for (const [index, taught] of groups.entries()) {
    await newTeacher(centre, index + 1, taught)
    for (const groupId of taught) await teach(centre, index + 1, groupId, '2026-09-01')
  }
  await centre.write('settings.setPayAhead', { months: 2 })
  const pack = { offerId: PACK, groupIds: [MATHS, PHYSICS], amountC: 600_00 }
  await centre.write('enrolment.create', { ...maths, ...pack })
  // The first month is paid together with period 1, so there is pay for a month still to come when
  // the groups change.
  await pay(centre, 1, [1], { ahead: [{ enrolmentId: 1, throughPeriod: 1 }] })

  // The session stays the secretary's up to the last line of this block, where the admin's change
  // of teacher is expected to leave no item.
  centre.as('secretary')
  const fromDate = '2026-09-20'
  await centre.write('enrolment.addGroup', { enrolmentId: 1, groupId: BIOLOGY, fromDate })
  const other = { groupId: OTHER_MATHS_GROUP, fromDate }
  await centre.write('enrolment.changeGroup', { enrolmentGroupId: 1, ...other })
  await centre.write('enrolment.endGroup', { enrolmentGroupId: 2, lastDate: '2026-10-01' })
  // Teacher 3 has two groups left here, biology and the other maths group, so ending the enrolment
  // takes 200_00 away, where the changes to a single group moved 100_00.
  await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-10-02' })
  // Valid from after the enrolment's end, so the change of teacher is shown without an amount. The
  // next line names the same teacher again, changes nothing and is not shown.
  await teach(centre, 1, BIOLOGY, '2026-10-10')
  await teach(centre, 1, BIOLOGY, '2026-10-11')
  await teach(centre.as('admin'), 2, BIOLOGY, '2026-10-12')

  const { items } = await shown(centre)
  expect(
    items.map(({ amountC, facts }) => {
      if (!('move' in facts)) return facts
      const { move, groupId, fromGroupId, fromTeacherIds, toTeacherIds } = facts
      return [amountC, move, groupId, fromGroupId, fromTeacherIds, toTeacherIds]
    }),
  ).toEqual([
    [null, 'group_teacher_set', BIOLOGY, null, '3', '1'],
    [200_00, 'ended', null, null, '3', ''],
    [100_00, 'group_ended', PHYSICS, null, '2', ''],
    [100_00, 'group_changed', OTHER_MATHS_GROUP, MATHS, '1', '3'],
    [100_00, 'group_added', BIOLOGY, null, '', '3'],
  ])
})

test('of the catalogue, only what the secretary really changed is shown', async () => {
  const centre = await centreWithCash()
  await centre.write('catalogue.setSecretaryMayEdit', { enabled: true })
  const kept = { categoryId: 1, nameAr: null, chooseN: null, archived: false }
  const subject = { ...kept, kind: 'subject', nameFr: 'Maths' } as const
  const pack = { ...kept, id: PACK, kind: 'pack', nameFr: 'Pack', nameAr: 'حزمة' } as const
  const reason = { use: 'due', labelFr: 'Oubli', labelAr: null, archived: false } as const
  const fee = { offerId: MATHS, validFrom: '2026-09-01', amountC: 150_00 }

  centre.as('secretary')
  // Saves the offer with the values it already has, which must leave no item. The same values with
  // a null id create a new offer, number 7, and that is shown.
  await centre.write('catalogue.saveOffer', { ...subject, id: MATHS, items: [] })
  await centre.write('catalogue.saveOffer', { ...subject, id: null, items: [] })
  // Only the two names differ from the pack as it was, so `changed` is expected to be
  // `nameFr,nameAr` without the items.
  await centre.write('catalogue.saveOffer', { ...pack, items: [MATHS, PHYSICS, BIOLOGY] })
  const noSuggestion = { suggestC: null, suggestBp: null }
  await centre.write('catalogue.saveReason', { ...reason, ...noSuggestion, id: null })
  await centre.write('catalogue.setOfferFee', fee)
  await centre.as('admin').write('catalogue.setOfferFee', fee)

  const { items } = await shown(centre)
  expect(items.map(({ amountC, facts }) => ({ amountC, ...facts }))).toEqual([
    { amountC: 150_00, change: 'fee', offerId: MATHS, validFrom: '2026-09-01' },
    { amountC: null, change: 'reason', reasonId: 4, use: 'due', created: true, changed: '' },
    { amountC: null, change: 'pack', offerId: PACK, created: false, changed: 'nameFr,nameAr' },
    { amountC: null, change: 'offer', offerId: 7, created: true, changed: '' },
  ])
})

test('marking as seen leaves new the items that were not on the screen', async () => {
  const centre = await centreWithCash()
  const list = (from: string, to = from) => centre.call('attention.list', { from, to })
  const daysShown = async (from: string, to: string) =>
    (await list(from, to)).items.map(({ onDate }) => onDate)
  // Marks, then reads the result back. The day asked for is of no matter here, as the mark and the
  // oldest unseen day do not depend on the period of the list.
  const mark = async (upToSeq: number, period: { from?: string; to?: string } = {}) => {
    await centre.call('attention.markSeen', { upToSeq, ...period })
    const { lastSeenSeq, oldestUnseenDay } = await list('2026-09-15')
    return [lastSeenSeq, oldestUnseenDay]
  }
  // The index serves as the counted cash, 0, 1 and 2, so that each day's closing leaves a
  // difference to show.
  for (const [countedC, day] of ['2026-09-15', '2026-09-16', '2026-09-17'].entries()) {
    centre.goTo(day)
    await centre.write('cash.close', { countedC })
  }
  // The PC's clock is set back by two days, and the admin says that it is right now.
  centre.goTo('2026-09-15', '13:00')
  await centre.write('clock.confirm', { kind: 'behind' })

  // The days asked for lie between entries of the 15th, written before and after them, and neither
  // of those may slip in.
  expect(await daysShown('2026-09-16', '2026-09-17')).toEqual(['2026-09-17', '2026-09-16'])
  const { items, lastSeenSeq, oldestUnseenDay } = await list('2026-09-15')
  expect(items.map(({ kind }) => kind)).toEqual(['date_confirmed', 'cash_difference'])
  expect([lastSeenSeq, oldestUnseenDay]).toEqual([0, '2026-09-15'])
  await expect(list('2026-09-16', '2026-09-15')).rejects.toMatchObject({ code: 'invalid_input' })

  // The four items are successive entries: the closings at `head - 3`, `head - 2` and `head - 1`,
  // and the confirmed date at `head`. With the 15th not shown, the mark stops before its closing,
  // at `head - 4`. With the 17th not shown, it stops at `head - 2`.
  const head = items[0]!.seq
  expect(await mark(head, { from: '2026-09-16', to: '2026-09-17' })).toEqual([
    head - 4,
    '2026-09-15',
  ])
  expect(await mark(head, { from: '2026-09-15', to: '2026-09-16' })).toEqual([
    head - 2,
    '2026-09-17',
  ])
  // An entry below the mark never moves it back.
  expect(await mark(head - 3)).toEqual([head - 2, '2026-09-17'])
  // An entry beyond the end of the chain is cut down to the last one, so nothing is left unseen
  // and the oldest day is null.
  expect(await mark(head + 9, { from: '2026-09-15', to: '2026-09-17' })).toEqual([head, null])
})

/**
 * These helpers may stand below the tests that use them, because the callbacks run only once the
 * whole module has been evaluated.
 */
const dayOf = ({ nowMs }: TestCentre) => bizDateOf(nowMs)

/** What the owner sees of today. */
const shown = (centre: TestCentre) =>
  centre.as('admin').call('attention.list', { from: dayOf(centre), to: dayOf(centre) })

/** A teacher who earns half of what these groups pay, once they are theirs. */
async function newTeacher(centre: TestCentre, teacherId: number, groupIds: number[]) {
  // A null id creates the teacher. The `teacherId` passed in must be the id that this row will
  // get, so callers create teachers in the order 1, 2, 3.
  const teacher = { id: null, name: 'Karim', phone: null, archived: false }
  await centre.write('catalogue.saveTeacher', teacher)
  const half = { mode: 'percent', rateBp: 50_00, amountC: null, validFrom: '2026-09-01' } as const
  for (const groupId of groupIds) {
    await centre.write('teachers.setTerm', { teacherId, groupId, ...half })
  }
}

/**
 * A term alone gives a teacher no group: this is what makes the group theirs from that day.
 */
const teach = (centre: TestCentre, teacherId: number, groupId: number, validFrom: string) =>
  centre.write('catalogue.setGroupTeacher', { groupId, teacherId, validFrom })
