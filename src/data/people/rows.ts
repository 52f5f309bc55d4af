/*
 * Reads and writes the rows of the payer and student tables for the code that plans a save. Each
 * write computes name_search anew from both spellings of the name, so the column that searches
 * rely on can't fall behind the names. Nothing is checked here: callers make sure beforehand that
 * the ids exist and belong together.
 */
import type { PayerRow, StudentRow } from '../../shared/answers/people.ts'
import { nameSearchOf } from '../../shared/search.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

/** The student for whom a payer of kind "self" was made: the first one. */
export const adultOf = (db: NodeSqliteDb, payerId: number) =>
  db.get<StudentRow>(
    `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone
     FROM student
     WHERE payer_id = ?
     ORDER BY id
     LIMIT 1`,
    [payerId],
  )

export function insertPayer(db: NodeSqliteDb, payer: PayerRow, atMs: number): void {
  db.run(
    `INSERT INTO payer (id, kind, name, name_alt, name_search, phone1, phone2, created_at_ms)
     VALUES (:id, :kind, :name, :nameAlt, :nameSearch, :phone1, :phone2, :atMs)`,
    { ...payer, nameSearch: nameSearchOf(payer.name, payer.nameAlt), atMs },
  )
}

export function insertStudent(db: NodeSqliteDb, student: StudentRow, atMs: number): void {
  db.run(
    `INSERT INTO student (id, payer_id, name, name_alt, name_search, phone, created_at_ms)
     VALUES (:id, :payerId, :name, :nameAlt, :nameSearch, :phone, :atMs)`,
    { ...student, nameSearch: nameSearchOf(student.name, student.nameAlt), atMs },
  )
}

export function updatePayer(db: NodeSqliteDb, payer: PayerRow): void {
  // The kind isn't among the columns set, so an update can't turn a family into a self payer or
  // back.
  db.run(
    `UPDATE payer
     SET name = :name, name_alt = :nameAlt, name_search = :nameSearch,
       phone1 = :phone1, phone2 = :phone2
     WHERE id = :id`,
    { ...payer, nameSearch: nameSearchOf(payer.name, payer.nameAlt) },
  )
}

export function updateStudent(db: NodeSqliteDb, student: StudentRow): void {
  // The payer_id isn't set either: a payerId in the given row has no effect, and the student stays
  // in the same family.
  db.run(
    `UPDATE student
     SET name = :name, name_alt = :nameAlt, name_search = :nameSearch, phone = :phone
     WHERE id = :id`,
    { ...student, nameSearch: nameSearchOf(student.name, student.nameAlt) },
  )
}
