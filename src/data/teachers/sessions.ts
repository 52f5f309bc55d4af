/*
 * Lists, notes and cancels the lessons of groups, and writes what they earn into the teacher
 * ledger. Both writes take the same path: a plan function makes its checks and works out the
 * ledger rows, then returns a `run` that inserts the session or its cancellation and, after it,
 * those rows, all under one `seq`. The last callback given to `plannedWrite` reads the session
 * back as the answer. Cancelling adds a row to `session_cancel` and leaves the session row as it
 * is.
 */
import type { SessionView } from '../../shared/answers/teachers.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { groupLastDate, teacherOn } from '../lookup/in-force.ts'
import { requireCurrentItem, requireItem, requireReason } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import { roleOf, secretaryWindow } from '../role.ts'
import type { Service } from '../service.ts'
import { sessionEarns, sessionReversals } from './earnings.ts'
import { insertRow } from './ledger.ts'
import { sessionOfWrite, sessionsHeld, sessionView } from './session-views.ts'

export function listSessions(input: Input<'sessions.list'>, { db }: Service): SessionView[] {
  if (input.from > input.to) throw new AppFailure('invalid_input')
  if (input.groupId !== null) requireItem(db, 'class_group', input.groupId)
  return sessionsHeld(db, input)
}

/** Notes a lesson that a group had, and what its teacher of that day earns with it. */
export const recordSession = (input: Input<'sessions.record'>, ctx: Service): SessionView =>
  plannedWrite(
    ctx,
    'sessions.recorded',
    input,
    (now) => planSession(ctx, input, now),
    (seq) => sessionOfWrite(ctx.db, seq),
  )

/**
 * On 10 March a lesson of 3 March can still be noted, one of 2 March no longer.
 */
const NOTED_BY_SECRETARY = { back: 7, ahead: 0 }

function planSession(ctx: Service, input: Input<'sessions.record'>, { today }: Now): Plan {
  const { db } = ctx
  const { clientId: _, ...lesson } = input
  const { groupId, heldOn } = lesson
  requireCurrentItem(db, 'class_group', groupId)
  if (heldOn > today) throw new AppFailure('date_in_future')
  secretaryWindow(ctx, today, heldOn, NOTED_BY_SECRETARY)
  // The last date still counts as a day of the group: with an end on 5 March, a lesson of that day
  // passes and one of 6 March is refused.
  const lastDate = groupLastDate(db, groupId)
  if (lastDate !== null && lastDate < heldOn) throw new AppFailure('group_ended')
  const teacherId = teacherOn(db, groupId, heldOn)
  if (teacherId === null) throw new AppFailure('no_teacher_that_day')
  // With 540 to 600 noted, 600 to 660 passes because 600 > 600 is false, while 570 to 630 overlaps
  // and is refused. A cancelled lesson leaves its time free again.
  if (isTaken(db, lesson)) throw new AppFailure('session_exists')

  // The id is chosen before the insert because both the earnings and the entry's detail need it.
  const session = { id: nextId(db, 'session'), teacherId, ...lesson }
  const earned = sessionEarns(db, session)
  return {
    detail: { sessionId: session.id, groupId, teacherId, heldOn },
    run: (seq) => {
      db.run(
        `INSERT INTO session (id, event_seq, group_id, teacher_id, held_on, start_min, end_min)
         VALUES (:id, :seq, :groupId, :teacherId, :heldOn, :startMin, :endMin)`,
        { seq, ...session },
      )
      for (const row of earned) insertRow(db, seq, row)
    },
  }
}

/** Has the group another lesson at that time? One may start when the other ends. */
const isTaken = (db: NodeSqliteDb, lesson: Omit<Input<'sessions.record'>, 'clientId'>) =>
  db.get(
    `SELECT 1
     FROM session
     WHERE group_id = :groupId AND held_on = :heldOn
       AND start_min < :endMin AND end_min > :startMin
       AND NOT EXISTS (SELECT 1 FROM session_cancel WHERE session_id = session.id)`,
    lesson,
  ) !== undefined

/** Cancels a lesson noted in error, and takes back what it earned. */
export const cancelSession = (input: Input<'sessions.cancel'>, ctx: Service): SessionView =>
  plannedWrite(
    ctx,
    'sessions.cancelled',
    input,
    (now) => planCancellation(ctx, input, now),
    () => sessionView(ctx.db, input.sessionId),
  )

function planCancellation(
  ctx: Service,
  { sessionId, reasonId }: Input<'sessions.cancel'>,
  { today }: Now,
): Plan {
  const { db } = ctx
  // An id that matches no session ends here with `not_found`.
  const { cancelled, notedOn } = sessionView(db, sessionId)
  if (cancelled) throw new AppFailure('session_cancelled')
  // What counts is the day of the entry, not of the lesson: one held on 3 March but noted on 10
  // March can be cancelled on 10 March without being admin.
  if (roleOf(ctx) !== 'admin' && notedOn !== today) throw new AppFailure('session_cancel_too_late')
  if (reasonId !== null) requireReason(ctx, reasonId, 'receipt')

  const takenBack = sessionReversals(db, sessionId, today)
  return {
    detail: { sessionId, reasonId },
    run: (seq) => {
      db.run(
        `INSERT INTO session_cancel (event_seq, session_id, reason_id)
         VALUES (:seq, :sessionId, :reasonId)`,
        { seq, sessionId, reasonId },
      )
      for (const row of takenBack) insertRow(db, seq, row)
    },
  }
}
