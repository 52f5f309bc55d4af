/*
 * Builds the answer for one family: the payer, their unarchived students and each student's
 * enrolments. A caller that knows just a student goes through familyOfStudent, which looks up the
 * payer first.
 */
import type { Family, StudentRow } from '../../shared/answers/people.ts'
import { requirePayer, requireStudent } from '../lookup/people.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { enrolmentViewsOf } from './views.ts'

/** Who pays and who studies, each student with everything they were ever enrolled in. */
export function familyOf(ctx: Service, payerId: number): Family {
  const payer = requirePayer(ctx.db, payerId)
  const students = ctx.db.all<StudentRow>(
    `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone
     FROM student
     WHERE payer_id = ? AND archived = 0
     ORDER BY id`,
    [payerId],
  )
  const ids = students.map(({ id }) => id)
  // Views are read once for all the students, then shared out by studentId. The filter keeps their
  // order, newest first.
  const views = enrolmentViewsOf(ctx.db, ids, todayOf(ctx))
  return {
    payer,
    students: students.map((student) => ({
      ...student,
      enrolments: views.filter(({ studentId }) => studentId === student.id),
    })),
  }
}

export const familyOfStudent = (ctx: Service, studentId: number) =>
  familyOf(ctx, requireStudent(ctx.db, studentId).payerId)
