/*
 * Finds the secretary's entries that moved pay between teachers or gave a group a different
 * teacher, and names both sides. Entries of the kinds in MOVE_KINDS are read first, then matched
 * with the ledger rows they wrote and with the teacher in force before them. Those with neither
 * pay nor a change of teacher are dropped before the enrolments are looked up.
 */
import * as z from 'zod'

import type { MoveFacts } from '../../shared/answers/attention.ts'
import { sumC } from '../../shared/sums.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { enrolmentsConcerned } from './concerned.ts'
import { type Entries, entriesOfKinds, type Found, readDetail, text, whole } from './source.ts'

const MOVE_KINDS: Record<string, MoveFacts['move']> = {
  'catalogue.group_teacher_set': 'group_teacher_set',
  'enrolment.group_changed': 'group_changed',
  'enrolment.group_added': 'group_added',
  'enrolment.group_ended': 'group_ended',
  'enrolment.ended': 'ended',
}

/**
 * One rule reads all the kinds of move. A field that a kind does not carry is null, and the code
 * below tells the cases apart by those nulls.
 */
const moveDetail = z.object({
  enrolmentId: whole,
  groupId: whole,
  fromGroupId: whole,
  toGroupId: whole,
  teacherId: whole,
  validFrom: text,
})

/**
 * What the secretary's late or backdated facts gave to one teacher or took from another. A group's
 * new teacher is told before any pay moves: that of the months to come will.
 */
export function teacherPayMoved(db: NodeSqliteDb, entries: Entries): Found[] {
  const told = entriesOfKinds(db, entries, Object.keys(MOVE_KINDS))
    .filter(({ role }) => role === 'secretary')
    .map(({ seq, kind, detail }) => ({ seq, kind, ...readDetail(detail, moveDetail) }))
  const payOf = payWrittenBy(db, told)
  // Without pay, an entry is told only if it replaced a known teacher by another; a group's first
  // teacher is left out.
  const moves = told
    .map((fact) => ({
      ...fact,
      pay: payOf.get(fact.seq) ?? [],
      before: teacherInForceBefore(db, fact),
    }))
    .filter(
      ({ pay, before, teacherId }) =>
        pay.length > 0 || (before !== null && teacherId !== null && before !== teacherId),
    )
  const concerned = enrolmentsConcerned(db, moves)
  return moves.map(({ seq, kind, pay, before, ...detail }) => {
    const { enrolmentId, groupId, fromGroupId, toGroupId, teacherId } = detail
    // A move that names no enrolment looks up 0, and where nothing is found the empty object adds
    // no fields.
    const { fields, student } = concerned.get(enrolmentId ?? 0) ?? {}
    const taken = pay.filter(({ amountC }) => amountC < 0)
    const given = pay.filter(({ amountC }) => amountC > 0)
    // A transfer counts once: -3000 from one teacher and 3000 to another gives 3000. If pay was
    // only taken, the sum given is 0 and the amount taken is told as a positive number. With no
    // ledger rows the amount is null, not 0.
    return {
      seq,
      kind: 'teacher_pay_moved',
      ...fields,
      amountC: pay.length > 0 ? sumC(given) || -sumC(taken) : null,
      facts: {
        move: MOVE_KINDS[kind]!,
        groupId: toGroupId ?? groupId,
        fromGroupId,
        fromTeacherIds: idList(taken.length > 0 ? teachersOf(taken) : [before]),
        toTeacherIds: idList([...teachersOf(given), teacherId]),
        ...student,
      },
    }
  })
}

interface PayRow {
  seq: number
  teacherId: number
  amountC: number
}

/**
 * An entry that wrote no ledger rows has no key in this map, so callers need a default.
 */
const payWrittenBy = (db: NodeSqliteDb, entries: readonly { seq: number }[]) =>
  Map.groupBy(
    db.all<PayRow>(
      `SELECT event_seq AS seq, teacher_id AS teacherId, amount_c AS amountC
       FROM json_each(?) AS wanted
       JOIN teacher_ledger ON event_seq = wanted.value`,
      [JSON.stringify(entries.map(({ seq }) => seq))],
    ),
    ({ seq }) => seq,
  )

/** Who taught the group on the day from which an entry gave it another teacher. */
function teacherInForceBefore(
  db: NodeSqliteDb,
  { seq, groupId, validFrom }: { seq: number } & z.output<typeof moveDetail>,
): number | null {
  if (groupId === null || validFrom === null) return null
  // Only rows written before this entry count, or its own new teacher could be found. The latest
  // start wins, then the higher id: with teacher 4 from 1 January and 7 from 1 March, a change
  // from 15 February finds 4.
  const before = db.get<{ teacherId: number }>(
    `SELECT teacher_id AS teacherId
     FROM group_teacher
     WHERE group_id = ? AND valid_from <= ? AND event_seq < ?
     ORDER BY valid_from DESC, id DESC
     LIMIT 1`,
    [groupId, validFrom, seq],
  )
  return before?.teacherId ?? null
}

const teachersOf = (rows: readonly PayRow[]) => rows.map(({ teacherId }) => teacherId)

/**
 * Drops nulls and duplicates and sorts by number, so the same teachers give the same text: 7,
 * null, 3, 7 becomes "3,7".
 */
const idList = (ids: readonly (number | null)[]) =>
  [...new Set(ids.filter((id) => id !== null))].toSorted((a, b) => a - b).join()
