/*
 * Finds the dues that are owed no more or not as before, from two sources. Corrections come from
 * the waiver table, while months waived by an end are named in the details of the chain's entries.
 * Both then get their student, payer, days and amount from one lookup of the dues concerned.
 */
import * as z from 'zod'

import type { AttentionFacts } from '../../shared/answers/attention.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { duesConcerned } from './concerned.ts'
import {
  type Entries,
  entriesOfKinds,
  type Found,
  listOf,
  readDetail,
  text,
  whole,
} from './source.ts'

/** Dues that the admin cancelled, or replaced by another amount. */
export function duesCorrected(db: NodeSqliteDb, entries: Entries): Found[] {
  // The union ties the cause to the newer due: a replaced due has one that points back to it, and
  // for a cancelled one the left join gives nulls.
  const rows = db.all<
    { seq: number; dueId: number; reasonId: number } & (
      | { cause: 'cancelled'; newDueId: null; newC: null }
      | { cause: 'replaced'; newDueId: number; newC: number }
    )
  >(
    `SELECT due_waiver.event_seq AS seq, due_waiver.due_id AS dueId,
       due_waiver.reason_id AS reasonId, cause, newer.id AS newDueId, newer.amount_c AS newC
     FROM due_waiver
     LEFT JOIN due AS newer ON newer.replaces_id = due_waiver.due_id
     WHERE due_waiver.event_seq BETWEEN :first AND :last AND cause IN ('cancelled', 'replaced')
     ORDER BY due_waiver.id`,
    { ...entries },
  )
  const concerned = duesConcerned(db, rows)
  return rows.map(({ seq, dueId, reasonId, cause, newDueId, newC }): Found => {
    const { fields, amountC: oldC, due } = concerned.get(dueId)!
    const item = { seq, ...fields, reasonId }
    // A cancelled due shows what was owed, a replaced one what is owed now. Going from 300_00 to
    // 120_00, `amountC` is 120_00 and `oldC` 300_00.
    return cause === 'cancelled'
      ? { ...item, kind: 'due_cancelled', amountC: oldC, facts: due }
      : {
          ...item,
          kind: 'due_replaced',
          amountC: newC,
          facts: { ...due, newDueId, oldC, newC },
        }
  })
}

/** What each kind of entry ends, when it takes back months that had begun. */
const END_KINDS: Record<string, AttentionFacts['due_waived_by_end']['endKind']> = {
  'enrolment.ended': 'enrolment',
  'enrolment.group_ended': 'enrolment_group',
  'catalogue.group_end_set': 'group',
  'enrolment.group_added': 'group',
  'enrolment.group_changed': 'enrolment_group',
  'receipt.reversed': 'enrolment',
}

const endDetail = z.object({
  waivedStartedDueIds: listOf(whole),
  groupId: whole,
  lastDate: text,
})

/** Months that had begun and are owed no more, in the order in which their entry names them. */
export function duesWaivedByEnds(db: NodeSqliteDb, entries: Entries): Found[] {
  const waived = entriesOfKinds(db, entries, Object.keys(END_KINDS)).flatMap(
    ({ seq, kind, detail }) => {
      const { waivedStartedDueIds, groupId, lastDate } = readDetail(detail, endDetail)
      const endKind = END_KINDS[kind]!
      // When the whole enrolment ends no group is told, even if the detail names one.
      const end = { endKind, groupId: endKind === 'enrolment' ? null : groupId, lastDate }
      // One entry can waive several months, which share its `seq`, so `place` keeps their order.
      return waivedStartedDueIds.map((dueId, place) => ({ seq, dueId, place, end }))
    },
  )
  const concerned = duesConcerned(db, waived)
  return waived.flatMap(({ seq, dueId, place, end }): Found[] => {
    const named = concerned.get(dueId)
    // These ids come from a stored detail and not from a join, so one without a due is left out.
    if (!named) return []
    const { fields, amountC, due } = named
    return [
      { seq, place, kind: 'due_waived_by_end', ...fields, amountC, facts: { ...due, ...end } },
    ]
  })
}
