/*
 * Reads a payer's family with its enrolments and writes single payer and student rows. The require
 * functions turn a missing row into AppFailure, and familyOf and familyOfStudent rely on them. The
 * insert and update functions check nothing themselves, but each works out name_search anew from
 * both names, so a name changed by any other route would leave the search text stale.
 */
import type { Family, PayerRow, StudentRow } from '../../shared/answers/people.ts'
import { AppFailure } from '../../shared/errors.ts'
import { nameSearchOf } from '../../shared/search.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { todayOf } from '../desk.ts'
import { enrolmentViewsOf } from '../enrolment/views.ts'
import type { Service } from '../service.ts'

/** Who pays and who studies, each student with everything they were ever enrolled in. */
export function familyOf(ctx: Service, payerId: number): Family {
  // Comes first so that an unknown payer fails instead of giving a family without students. An
  // archived payer is still shown, while archived students are left out below.
  const payer = requirePayer(ctx.db, payerId)
  const students = ctx.db.all<StudentRow>(
    `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone
     FROM student
     WHERE payer_id = ? AND archived = 0
     ORDER BY id`,
    [payerId],
  )
  const ids = students.map(({ id }) => id)
  // The enrolments of all students are fetched together, against one reading of today's date, and
  // then dealt out by studentId. A student without any gets an empty list.
  const views = enrolmentViewsOf(ctx.db, ids, todayOf(ctx))
  return {
    payer,
    students: students.map((student) => ({
      ...student,
      enrolments: views.filter(({ studentId }) => studentId === student.id),
    })),
  }
}

/**
 * An archived student still leads to their family, but isn't among the students it lists.
 */
export const familyOfStudent = (ctx: Service, studentId: number) =>
  familyOf(ctx, requireStudent(ctx.db, studentId).payerId)

/**
 * Archived payers are returned too; use requireCurrent where that matters.
 */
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
  // Only the flag is read, as callers get no row back. A missing person is told apart from an
  // archived one.
  const person = db.get<{ archived: 0 | 1 }>(`SELECT archived FROM ${table} WHERE id = ?`, [id])
  if (!person) throw new AppFailure('not_found')
  if (person.archived) throw new AppFailure('archived')
}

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

/**
 * The caller chooses the id and the time. The archived flag isn't named, so the table's default
 * applies.
 */
export function insertPayer(db: NodeSqliteDb, payer: PayerRow, atMs: number): void {
  db.run(
    `INSERT INTO payer (id, kind, name, name_alt, name_search, phone1, phone2, created_at_ms)
     VALUES (:id, :kind, :name, :nameAlt, :nameSearch, :phone1, :phone2, :atMs)`,
    { ...payer, nameSearch: nameSearchOf(payer.name, payer.nameAlt), atMs },
  )
}

/**
 * The payer named by payerId isn't checked here.
 */
export function insertStudent(db: NodeSqliteDb, student: StudentRow, atMs: number): void {
  db.run(
    `INSERT INTO student (id, payer_id, name, name_alt, name_search, phone, created_at_ms)
     VALUES (:id, :payerId, :name, :nameAlt, :nameSearch, :phone, :atMs)`,
    { ...student, nameSearch: nameSearchOf(student.name, student.nameAlt), atMs },
  )
}

/**
 * The kind stays as it was, whatever the given row says. An id that doesn't exist changes nothing
 * and raises no error here.
 */
export function updatePayer(db: NodeSqliteDb, payer: PayerRow): void {
  db.run(
    `UPDATE payer
     SET name = :name, name_alt = :nameAlt, name_search = :nameSearch,
       phone1 = :phone1, phone2 = :phone2
     WHERE id = :id`,
    { ...payer, nameSearch: nameSearchOf(payer.name, payer.nameAlt) },
  )
}

/**
 * payer_id isn't among the columns set, so a student can't be moved to another family this way.
 */
export function updateStudent(db: NodeSqliteDb, student: StudentRow): void {
  db.run(
    `UPDATE student
     SET name = :name, name_alt = :nameAlt, name_search = :nameSearch, phone = :phone
     WHERE id = :id`,
    { ...student, nameSearch: nameSearchOf(student.name, student.nameAlt) },
  )
}
