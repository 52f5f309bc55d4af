import type { SessionView } from '../../shared/answers/teachers.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { teacherOn } from '../lookup/in-force.ts'

export const sessionView = (db: NodeSqliteDb, sessionId: number) =>
  viewOf(db, db.get(`${SESSIONS} WHERE session.id = ?`, [sessionId]))

/** The session that an entry noted. */
export const sessionOfWrite = (db: NodeSqliteDb, seq: number) =>
  viewOf(db, db.get(`${SESSIONS} WHERE session.event_seq = ?`, [seq]))

/** The sessions held on these days, cancelled ones too, of one group or of all. */
export const sessionsHeld = (
  db: NodeSqliteDb,
  { from, to, groupId }: { from: string; to: string; groupId: number | null },
) =>
  db
    .all<StoredSession>(
      `${SESSIONS}
       WHERE held_on BETWEEN :from AND :to AND group_id = coalesce(:groupId, group_id)
       ORDER BY held_on, start_min, session.id`,
      { from, to, groupId },
    )
    .map((session) => viewOf(db, session))

const SESSIONS = `
  SELECT session.id, group_id AS groupId, teacher_id AS teacherId, held_on AS heldOn,
    start_min AS startMin, end_min AS endMin, session_cancel.id IS NOT NULL AS cancelled,
    name AS byName, at_ms AS atMs, biz_date AS notedOn
  FROM session
  JOIN event ON event.seq = session.event_seq
  LEFT JOIN app_user ON app_user.id = event.user_id
  LEFT JOIN session_cancel ON session_id = session.id`

type StoredSession = Omit<SessionView, 'cancelled'> & { cancelled: 0 | 1 }

function viewOf(db: NodeSqliteDb, session: StoredSession | undefined): SessionView {
  if (!session) throw new AppFailure('not_found')
  return {
    ...session,
    // The group may have been given its teacher of that day after the session was noted.
    teacherId: teacherOn(db, session.groupId, session.heldOn) ?? session.teacherId,
    cancelled: session.cancelled === 1,
  }
}
