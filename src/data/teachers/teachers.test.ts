/*
 * Runs the teachers' channels against a test centre and checks terms, lessons and payouts by their
 * answers and refusals. Each test opens its own centre, and its steps build on one another: ids,
 * the role and the current day carry over from one call to the next, so moving a step changes what
 * later ones expect.
 */
import { expect, test } from 'vitest'

import { openCentre } from '../testing.ts'
import { NO_TERM, teachingCentre } from './testing.ts'

const refusedWith = (code: string) => expect.objectContaining({ code })

test('a term holds from its date until the next, and of two from one date the last one typed', async () => {
  const { centre, write } = await teachingCentre('2026-03-10')
  // Later spreads win: a call can replace the teacher and the date as well as the figures.
  const set = (term: object) =>
    write('teachers.setTerm', { teacherId: 1, ...NO_TERM, validFrom: '2026-03-01', ...term })
  await set({ groupId: 1, mode: 'percent', rateBp: 40_00 })
  await set({ groupId: 1, mode: 'per_student', amountC: 50_00 })
  // It names no mode, so `NO_TERM` supplies 'none', which ends the pay for group 1 from April.
  await set({ groupId: 1, validFrom: '2026-04-01' })
  await set({ mode: 'monthly', amountC: 1_000_00, validFrom: '2026-03-11' })
  await set({ groupId: 2, mode: 'per_hour', amountC: 80_00, validFrom: '2026-02-01' })

  const terms = async () =>
    (await centre.call('teachers.terms', { teacherId: 1 })).map((term) => [
      term.groupId,
      term.mode,
      term.inForce,
    ])
  // Today is 10 March. The monthly amount starts a day later and the end of group 1 in April, so
  // neither is in force yet; of the two terms from 1 March, the second typed holds.
  expect(await terms()).toEqual([
    [null, 'monthly', false],
    [1, 'percent', false],
    [1, 'per_student', true],
    [1, 'none', false],
    [2, 'per_hour', true],
  ])

  await write('catalogue.saveTeacher', { id: 3, name: 'Amine', phone: null, archived: true })
  // The first four each break one rule on which figures or group go with a mode; the others name
  // an unknown group or teacher, or an archived one.
  for (const [term, code] of [
    [{ groupId: 1, mode: 'percent', rateBp: 40_00, amountC: 1 }, 'invalid_input'],
    [{ groupId: 1, mode: 'per_hour', rateBp: 40_00 }, 'invalid_input'],
    [{ groupId: 1, mode: 'monthly', amountC: 1 }, 'invalid_input'],
    [{ groupId: null, mode: 'per_session', amountC: 1 }, 'invalid_input'],
    [{ groupId: 9 }, 'not_found'],
    [{ teacherId: 9 }, 'not_found'],
    [{ teacherId: 3, mode: 'monthly', amountC: 1 }, 'archived'],
  ] as const) {
    await expect(set(term)).rejects.toEqual(refusedWith(code))
  }
  // Ending pay is allowed for an archived teacher. The single term in the answer also shows that
  // the refused one left nothing behind.
  expect(await set({ teacherId: 3 })).toMatchObject([{ mode: 'none', inForce: true }])
})

test('a session is noted once, on a day on which its group was taught', async () => {
  const { centre, write } = await teachingCentre('2026-03-10')
  const note = (heldOn: string, startMin: number, endMin: number, groupId = 1) =>
    write('sessions.record', { groupId, heldOn, startMin, endMin })
  await write('catalogue.setGroupEnd', { groupId: 2, lastDate: '2026-03-05' })

  const noted = await note('2026-03-10', 540, 600)
  expect(noted).toMatchObject({ teacherId: 1, cancelled: false, byName: 'Salma' })
  await note('2026-03-10', 600, 660)
  await note('2026-03-05', 540, 600, 2)
  // An empty lesson from 600 to 600 overlaps neither neighbour by the rule for taken times, so it
  // is refused as invalid input instead.
  const refused: [Parameters<typeof note>, string][] = [
    [['2026-03-10', 570, 630], 'session_exists'],
    [['2026-03-11', 540, 600], 'date_in_future'],
    [['2026-03-06', 540, 600, 2], 'group_ended'],
    [['2025-08-31', 540, 600], 'no_teacher_that_day'],
    [['2026-03-10', 600, 600], 'invalid_input'],
    [['2026-03-10', 540, 600, 9], 'not_found'],
  ]
  for (const [session, code] of refused) {
    await expect(note(...session)).rejects.toEqual(refusedWith(code))
  }

  centre.as('secretary')
  await note('2026-03-03', 540, 600)
  await expect(note('2026-03-02', 540, 600)).rejects.toEqual(refusedWith('date_not_allowed'))

  const cancel = (reasonId: number | null) =>
    write('sessions.cancel', { sessionId: noted.id, reasonId })
  // The lesson was noted on 10 March, so a day later only the admin can cancel it.
  centre.goTo('2026-03-11')
  await expect(cancel(null)).rejects.toEqual(refusedWith('session_cancel_too_late'))
  centre.as('admin')
  await expect(cancel(2)).rejects.toEqual(refusedWith('invalid_input'))
  expect(await cancel(1)).toMatchObject({ id: noted.id, cancelled: true })
  await expect(cancel(1)).rejects.toEqual(refusedWith('session_cancelled'))
  // The same hours can be noted again, since the cancelled lesson no longer takes them.
  await note('2026-03-10', 540, 600)

  const march = { from: '2026-03-01', to: '2026-03-31' }
  const held = await centre.call('sessions.list', { ...march, groupId: 1 })
  // Ids follow the order of noting, and refused lessons used none. The list goes by day, start and
  // id: 4 is of 3 March, then 1 and 5 share a start on 10 March, then comes 2. Session 3 belongs
  // to group 2.
  expect(held.map(({ id, cancelled }) => [id, cancelled])).toEqual([
    [4, false],
    [1, true],
    [5, false],
    [2, false],
  ])
  expect(await centre.call('sessions.list', { ...march, groupId: null })).toHaveLength(5)
})

test('a month is paid out once it is over, with what came before it, and never again', async () => {
  const { centre, write, goTo } = await teachingCentre('2026-03-10')
  const advance = (amountC: number) => write('teacherPay.advance', { teacherId: 1, amountC })
  // `expectedC` is the amount the caller believes is due; another amount is refused.
  const payOut = (month: string, expectedC: number) =>
    write('teacherPay.payout', { teacherId: 1, month, expectedC })
  const pay = (month: string) => centre.call('teacherPay.statement', { teacherId: 1, month })

  const term = { ...NO_TERM, teacherId: 1, validFrom: '2026-01-01' }
  await write('teachers.setTerm', { ...term, mode: 'monthly', amountC: 1_000_00 })
  await write('teachers.setTerm', { ...term, groupId: 1, mode: 'per_hour', amountC: 60_01 })
  // 45 minutes at 60_01 an hour make 45_00.75, of which 45_00 is earned.
  const lesson = { groupId: 1, heldOn: '2026-03-10', startMin: 540, endMin: 585 }
  const { id: sessionId } = await write('sessions.record', lesson)
  // The months before the centre's first entry were paid without the program.
  const march = { earnedC: 45_00, monthlyDueC: 1_000_00, monthEarnedC: 1_045_00, fromBeforeC: 0 }
  expect(await pay('2026-03')).toMatchObject({ ...march, toPayC: 1_045_00, ended: false })
  await expect(payOut('2026-03', 1_045_00)).rejects.toEqual(refusedWith('month_not_ended'))

  // An advance comes off the month just ended while that is unpaid.
  await goTo('2026-04-05')
  const { rows } = await advance(200_00)
  // Rows come in the order of their ids, so the last one is the advance just given.
  const rowId = rows.at(-1)!.id
  await write('teacherPay.cancelAdvance', { rowId })
  const again = write('teacherPay.cancelAdvance', { rowId })
  await expect(again).rejects.toEqual(refusedWith('not_found'))
  // The cancelled 200_00 no longer counts: 1_045_00 less 500_00 leaves 545_00.
  expect(await advance(500_00)).toMatchObject({
    ...march,
    advancesC: -500_00,
    settledC: 500_00,
    toPayC: 545_00,
    ended: true,
  })
  await expect(payOut('2026-03', 1_045_00)).rejects.toEqual(refusedWith('pay_changed'))
  const paid = await payOut('2026-03', 545_00)
  expect(paid).toMatchObject({
    payout: { amountC: -545_00, onDate: '2026-04-05' },
    monthlyDueC: null,
    monthEarnedC: 1_045_00,
    settledC: 1_045_00,
    restC: 0,
    paid: true,
  })
  // Once the month is paid the sections add up to zero: the advance of 500_00 and the payout of
  // 545_00 settle the 1_045_00.
  expect(paid.sections.map(({ kind, groupId, totalC }) => [kind, groupId, totalC])).toEqual([
    ['group', 1, 45_00],
    ['monthly', null, 1_000_00],
    ['settled', null, -1_045_00],
  ])
  await expect(payOut('2026-03', 0)).rejects.toEqual(refusedWith('month_paid'))

  // What concerns the month paid out now counts in the one after it.
  await write('sessions.cancel', { sessionId, reasonId: null })
  expect(await advance(1_200_00)).toMatchObject({ month: '2026-04', earnedC: -45_00 })
  // The paid month keeps its rows and amounts; only the lesson's row is newly marked as reversed,
  // beside those marked before.
  expect((await pay('2026-03')).rows).toEqual(
    paid.rows.map((row) => ({ ...row, reversed: row.reversed || row.sessionId === sessionId })),
  )

  // Whoever was paid too much gets nothing, and owes it to the months to come.
  await goTo('2026-07-01')
  const april = await payOut('2026-04', 0)
  // April brings 1_000_00 less the 45_00 taken back, so 955_00, against an advance of 1_200_00:
  // 245_00 too much.
  expect(april).toMatchObject({ payout: { amountC: 0 }, restC: -245_00, toPayC: 0 })
  const { totals } = await centre.call('teacherPay.month', { month: '2026-04' })
  expect(totals).toEqual({
    monthEarnedC: 955_00,
    settledC: 1_200_00,
    toPayC: 0,
    overpaidC: 245_00,
  })
  // May's 1_000_00 less the 245_00 owed brings 755_00 from before, and June adds its own 1_000_00.
  expect(await payOut('2026-06', 1_755_00)).toMatchObject({ fromBeforeC: 755_00, restC: 0 })
  // May has no payout row of its own, yet counts as paid because June's payout covered it.
  expect(await pay('2026-05')).toMatchObject({
    payout: null,
    paid: true,
    settledC: 755_00,
    restC: 0,
  })
})

// On 10 January the month just ended lies in the year before, and before this centre's first
// entry, so the advance stays in January.
test('an advance given in January 2000 counts in that month, not in 1999', async () => {
  const centre = openCentre({ today: '2000-01-10' })
  const teacher = { id: null, name: 'Karim', phone: null, archived: false }
  await centre.write('catalogue.saveTeacher', teacher)
  const statement = await centre.write('teacherPay.advance', { teacherId: 1, amountC: 100_00 })
  expect(statement).toMatchObject({ month: '2000-01', settledC: 100_00 })
})
