/*
 * Times the listing of attention items and the marking of them as seen, in centres of one and of
 * ten years, and prints the longer history beside the shorter. Each centre first gets extra
 * records through ordinary requests, then its day moves on by one and the timing starts. The two
 * results are matched by their labels, and one label holds the number of items, so both centres
 * must yield equally many.
 */
import { randomUUID } from 'node:crypto'

import { addDays } from '../../src/shared/dates.ts'
import { addMonths } from '../../src/shared/periods.ts'
import type { ChannelTo, Sent } from '../../src/shared/types/channels.ts'
import { type Size, TODAY } from './centre.ts'
import { millisecondsLater, print } from './figures.ts'
import { inCentre, type MeasuredCentre } from './measured-centre.ts'

const RUNS = 30
const ITEMS_OF_A_KIND = 100

/** What the owner waits for when he comes back, after ten years of records and after one. */
export async function measureAttention(): Promise<void> {
  const afterOne = await answersOf({ years: 1, students: 2000 })
  const afterTen = await answersOf({ years: 10, students: 2000 })
  for (const [what, taken] of afterTen) {
    print(`${what} after ten years`, 'ms', { taken, floor: afterOne.get(what)!, of: 'after one' })
  }
}

const answersOf = (size: Size) =>
  inCentre(size, 'admin', async (centre) => {
    // The items are written before the day moves on, so the list, which ends at TODAY, is asked
    // for on the day after.
    await causeItems(centre)
    centre.today = addDays(TODAY, 1)
    return measure(centre)
  })

async function measure(centre: MeasuredCentre): Promise<Map<string, number>> {
  const from = addMonths(TODAY, -3)
  const list = () => centre.ask('attention.list', { from, to: TODAY })
  const { items } = await list()
  // The last event before the three months: a mark put there leaves the whole period after it.
  // Even the centre of one year has such events, as its records begin the August before.
  const { seen } = centre.service.db.get<{ seen: number }>(
    'SELECT max(seq) AS seen FROM event WHERE biz_date < ?',
    [from],
  )!
  // The mark only ever moves on, so each press finds it put back to where it was.
  const press = (period: { from: string; to: string }) => () => {
    // The reset belongs to the timed run, so its small cost is in both marking figures.
    centre.service.setSetting('attention.lastSeenSeq', seen)
    return centre.ask('attention.markSeen', { upToSeq: items[0]!.seq, ...period })
  }
  // Both presses send the same upToSeq; the second names a period of a single day, `from`, so
  // nearly all of the list lies outside it.
  return new Map([
    [
      `three months of the attention list, ${items.length} items,`,
      await millisecondsLater(list, RUNS),
    ],
    ['marking them as seen', await millisecondsLater(press({ from, to: TODAY }), RUNS)],
    [
      'marking as seen what was not on the screen',
      await millisecondsLater(press({ from, to: from }), RUNS),
    ],
  ])
}

/** What the records of a grown centre lack: teachers paid by shares, and doubtful facts. */
async function causeItems(centre: MeasuredCentre): Promise<void> {
  const write = <Name extends ChannelTo<'data'>>(name: Name, input: Omit<Sent<Name>, 'clientId'>) =>
    centre.ask(name, { ...input, clientId: randomUUID() } as Sent<Name>)
  const idsOf = (sql: string) =>
    centre.service.db.all<{ id: number }>(sql, [ITEMS_OF_A_KIND]).map(({ id }) => id)

  const item = { id: null, labelFr: 'Divers', labelAr: null, archived: false }
  const noSuggestion = { suggestC: null, suggestBp: null }
  // The reversals below name this as reason 2, and the expenses name the next as kind 1, so both
  // are saved first.
  await write('catalogue.saveReason', { ...item, ...noSuggestion, use: 'receipt' })
  await write('catalogue.saveExpenseKind', item)
  // At a limit of 0, even the expenses of 1 made below lie above it.
  await write('settings.setExpenseLimit', { amountC: 0 })
  const half = { mode: 'percent', rateBp: 50_00, amountC: null } as const
  const taught = centre.service.db.all<{ groupId: number; teacherId: number }>(
    'SELECT group_id AS groupId, teacher_id AS teacherId FROM group_teacher',
  )
  for (const group of taught) {
    await write('teachers.setTerm', { ...group, ...half, validFrom: addMonths(TODAY, -3) })
  }

  for (const receiptId of idsOf('SELECT id FROM receipt ORDER BY id DESC LIMIT ?')) {
    await write('receipt.reverse', { receiptId, reasonId: 2 })
    await write('cash.expense', { expenseKindId: 1, amountC: 1 })
  }
  // Read once before the loop, so cancelling does not shift the selection.
  const unpaid = idsOf(
    'SELECT id FROM due WHERE id NOT IN (SELECT due_id FROM receipt_line) LIMIT ?',
  )
  for (const dueId of unpaid) await write('dues.cancel', { dueId, reasonId: 1 })
  centre.sit('secretary')
  for (const { groupId, teacherId } of taught) {
    // Moves each group to the next of the eight teachers: 3 becomes 4, and 8 wraps round to 1, so
    // the teacher always changes.
    const other = { groupId, teacherId: (teacherId % 8) + 1 }
    await write('catalogue.setGroupTeacher', { ...other, validFrom: addDays(TODAY, -7) })
  }
  // The requests that are timed afterwards are the admin's again.
  centre.sit('admin')
}
