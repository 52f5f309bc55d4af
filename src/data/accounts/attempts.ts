import { randomUUID } from 'node:crypto'

import { AppFailure } from '../../shared/errors.ts'
import type { SqlParams } from '../db/adapter.ts'
import { log } from '../log.ts'
import type { Service } from '../service.ts'
import type { Login } from './logins.ts'
import { hashSecret, verifySecret } from './password.ts'

/** This many wrong tries in a row bring the first wait. */
export const FREE_FAILURES = 5
const FIRST_WAIT_MS = 30_000
const LONGEST_WAIT_MS = 15 * 60_000

/**
 * Returns when the password is right. A wrong one counts, whether it was typed to log in, to
 * unlock or to choose a new one.
 */
export async function checkPassword(ctx: Service, user: Login, password: string): Promise<void> {
  refuseDuringWait(ctx, 'app_user', user.id, user.lockedUntilMs, LONGEST_WAIT_MS)
  const { ok, stale } = await verifySecret(ctx, password, user.passwordHash)
  if (!ok) {
    const failures = user.failures + 1
    const wait = waitAfter(failures)
    setFailures(ctx, user.id, failures, wait && ctx.clock.nowMs() + wait)
    if (failures === FREE_FAILURES) traceFailures(ctx, user, failures)
    throw new AppFailure('invalid_credentials')
  }
  if (user.failures > 0 || user.lockedUntilMs > 0) setFailures(ctx, user.id, 0, 0)
  if (stale) {
    const hash = await hashSecret(ctx, password)
    updateLogin(ctx, 'UPDATE app_user SET pw_hash = :hash WHERE id = :id', { id: user.id, hash })
  }
}

/** While a wait runs, nothing typed is looked at and nothing counts. */
export function refuseDuringWait(
  ctx: Service,
  table: keyof typeof SHORTEN_WAIT,
  id: number,
  lockedUntilMs: number,
  longestMs: number,
): void {
  const now = ctx.clock.nowMs()
  let left = lockedUntilMs - now
  if (left <= 0) return
  if (left > longestMs) {
    // The PC's clock was moved back: the wait must not grow by as much.
    left = longestMs
    ctx.db.run(SHORTEN_WAIT[table], { id, until: now + longestMs })
  }
  throw new AppFailure('too_many_attempts', { seconds: Math.ceil(left / 1000) })
}

const SHORTEN_WAIT = {
  app_user: 'UPDATE app_user SET locked_until_ms = :until WHERE id = :id',
  recovery: 'UPDATE recovery SET locked_until_ms = :until WHERE id = :id',
}

function waitAfter(failures: number): number {
  if (failures < FREE_FAILURES) return 0
  return Math.min(FIRST_WAIT_MS * 2 ** (failures - FREE_FAILURES), LONGEST_WAIT_MS)
}

function setFailures(ctx: Service, id: number, failures: number, until: number): void {
  updateLogin(
    ctx,
    'UPDATE app_user SET failed_count = :failures, locked_until_ms = :until WHERE id = :id',
    { id, failures, until },
  )
}

/** A full disk doesn't change the answer to a password: somebody has to get in to see to it. */
function updateLogin(ctx: Service, sql: string, values: SqlParams): void {
  try {
    ctx.db.run(sql, values)
  } catch (failure) {
    log('a login could not be brought up to date', failure)
  }
}

/** Tells the owner, once for each series, that somebody is trying passwords. */
function traceFailures(ctx: Service, { id, role }: Login, failures: number): void {
  const kind = 'auth.login_failures'
  const series = { userId: id, role, failures }
  const nothing = () => {}
  try {
    ctx.write(
      {
        kind,
        clientId: `system:${kind}:${randomUUID()}`,
        request: series,
        detail: series,
        userId: null,
        skipClockGuard: true,
        allowWhenBlocked: true,
      },
      nothing,
      nothing,
    )
  } catch (failure) {
    // The wait already holds, and the person is told of a wrong password either way.
    log('wrong passwords could not be recorded', failure)
  }
}
