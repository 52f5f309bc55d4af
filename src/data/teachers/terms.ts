import type { PayTerm } from '../../shared/answers/teachers.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requireItem } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import { scopeOfGroup, settleMonthlyRows, settleTeacherRows } from './settle.ts'
import { termOn } from './term-in-force.ts'

/** Every term that a teacher ever had: the monthly amount first, then each group's, by date. */
export function termsOf(db: NodeSqliteDb, teacherId: number, today: string): PayTerm[] {
  requireItem(db, 'teacher', teacherId)
  const terms = db.all<Omit<PayTerm, 'inForce'>>(
    `SELECT id, teacher_id AS teacherId, group_id AS groupId, mode, rate_bp AS rateBp,
       amount_c AS amountC, valid_from AS validFrom
     FROM teacher_term
     WHERE teacher_id = ?
     ORDER BY coalesce(group_id, 0), valid_from, id`,
    [teacherId],
  )
  return terms.map((term) => ({
    ...term,
    inForce: termOn(db, teacherId, term.groupId, today)?.id === term.id,
  }))
}

/** Pays a teacher in a new way from a day on. From a past one, the pay since is worked out again. */
export const setTerm = (input: Input<'teachers.setTerm'>, ctx: Service): PayTerm[] =>
  plannedWrite(
    ctx,
    'teachers.term_set',
    input,
    (now) => planTerm(ctx, input, now),
    (_, { today }) => termsOf(ctx.db, input.teacherId, today),
  )

function planTerm(ctx: Service, input: Input<'teachers.setTerm'>, { today }: Now): Plan {
  const { db } = ctx
  const { clientId: _, ...term } = input
  const { teacherId, groupId, validFrom } = term
  requireTermShape(term)
  requireTermParties(db, term)
  const termId = nextId(db, 'teacher_term')
  return {
    detail: { termId, ...term },
    run: (seq) => {
      db.run(
        `INSERT INTO teacher_term
           (id, event_seq, teacher_id, group_id, mode, rate_bp, amount_c, valid_from)
         VALUES (:termId, :seq, :teacherId, :groupId, :mode, :rateBp, :amountC, :validFrom)`,
        { termId, seq, ...term },
      )
      if (groupId === null) settleMonthlyRows(ctx, seq, today, teacherId, validFrom)
      else settleTeacherRows(ctx, seq, today, scopeOfGroup(db, groupId, validFrom))
    },
  }
}

type NewTerm = Omit<Input<'teachers.setTerm'>, 'clientId'>

/** Only a share has a rate, only what pays has an amount, and only a monthly amount has no group. */
function requireTermShape({ mode, groupId, rateBp, amountC }: NewTerm): void {
  const figuresFit =
    (rateBp !== null) === (mode === 'percent') &&
    (amountC !== null) === (mode !== 'percent' && mode !== 'none')
  const groupFits = mode === 'none' || (groupId === null) === (mode === 'monthly')
  if (!figuresFit || !groupFits) throw new AppFailure('invalid_input')
}

/** Where the teacher or the group is archived, pay can only be ended. */
function requireTermParties(db: NodeSqliteDb, { mode, teacherId, groupId }: NewTerm): void {
  const teacher = requireItem(db, 'teacher', teacherId)
  const group = groupId === null ? null : requireItem(db, 'class_group', groupId)
  if (mode !== 'none' && (teacher.archived || group?.archived)) throw new AppFailure('archived')
}
