import type { UserSummary } from '../../shared/answers/core.ts'
import type { Role } from '../../shared/types/access.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'

/** One of the two logins, with its password's hash and its wrong passwords in a row. */
export interface Login extends UserSummary {
  passwordHash: string
  failures: number
  /** No password is looked at before this instant: 0 when no wait runs. */
  lockedUntilMs: number
}

export const loginById = (ctx: Service, id: number) =>
  ctx.db.get<Login>(
    `SELECT id, name, role, pw_hash AS passwordHash,
       failed_count AS failures, locked_until_ms AS lockedUntilMs
     FROM app_user
     WHERE id = ?`,
    [id],
  )

export const summaryOf = (ctx: Service, role: Role) =>
  ctx.db.get<UserSummary>('SELECT id, name, role FROM app_user WHERE role = ?', [role])

export function insertLogin(ctx: Service, { id, name, role }: UserSummary, passwordHash: string) {
  ctx.db.run(
    `INSERT INTO app_user (id, name, role, pw_hash, created_at_ms, pw_changed_at_ms)
     VALUES (:id, :name, :role, :passwordHash, :now, :now)`,
    { id, name, role, passwordHash, now: ctx.clock.nowMs() },
  )
}

/** A new password also ends the wait that the old one's wrong guesses brought. */
export function setPassword(ctx: Service, id: number, passwordHash: string): void {
  ctx.db.run(
    `UPDATE app_user
     SET pw_hash = :passwordHash, pw_changed_at_ms = :now, failed_count = 0, locked_until_ms = 0
     WHERE id = :id`,
    { id, passwordHash, now: ctx.clock.nowMs() },
  )
}

/** Every login, the admin first. */
export const usersOf = (db: NodeSqliteDb) =>
  db.all<UserSummary>(`SELECT id, name, role FROM app_user ORDER BY role = 'admin' DESC`)
