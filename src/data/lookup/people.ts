/*
 * Fetches payers and students by id and throws AppFailure where the row is missing, so that
 * callers never have to handle undefined. requirePayer and requireStudent give back archived
 * people too; only requireCurrent refuses them.
 */
import type { PayerRow, StudentRow } from '../../shared/answers/people.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

export function requirePayer(db: NodeSqliteDb, payerId: number): PayerRow {
  const payer = db.get<PayerRow>(
    'SELECT id, kind, name, name_alt AS nameAlt, phone1, phone2 FROM payer WHERE id = ?',
    [payerId],
  )
  if (!payer) throw new AppFailure('not_found')
  return payer
}

export function requireStudent(db: NodeSqliteDb, studentId: number): StudentRow {
  const student = db.get<StudentRow>(
    `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone FROM student WHERE id = ?`,
    [studentId],
  )
  if (!student) throw new AppFailure('not_found')
  return student
}

/** Somebody who may still be enrolled or, as a payer, be given students. */
export function requireCurrent(db: NodeSqliteDb, table: 'payer' | 'student', id: number): void {
  // The table name is pasted in because SQL placeholders stand for values only; its type allows
  // just two fixed names.
  const person = db.get<{ archived: 0 | 1 }>(`SELECT archived FROM ${table} WHERE id = ?`, [id])
  if (!person) throw new AppFailure('not_found')
  if (person.archived) throw new AppFailure('archived')
}
