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
  const before = unsavedCounts(ctx).get(user.passwordHash) ?? user
  refuseDuringWait(ctx, before.lockedUntilMs, LONGEST_WAIT_MS, (until) =>
    setFailures(ctx, user, before.failures, until),
  )
  const { ok, stale } = await verifySecret(ctx, password, user.passwordHash)
  if (!ok) {
    const failures = before.failures + 1
    const wait = waitAfter(failures)
    setFailures(ctx, user, failures, wait && ctx.clock.nowMs() + wait)
    if (failures === FREE_FAILURES) traceFailures(ctx, user, failures)
    throw new AppFailure('invalid_credentials')
  }
  if (before.failures > 0 || before.lockedUntilMs > 0) setFailures(ctx, user, 0, 0)
  if (stale) {
    const hash = await hashSecret(ctx, password)
    updateLogin(ctx, 'UPDATE app_user SET pw_hash = :hash WHERE id = :id', { id: user.id, hash })
  }
}

/** While a wait runs, nothing typed is looked at and nothing counts. */
export function refuseDuringWait(
  ctx: Service,
  lockedUntilMs: number,
  longestMs: number,
  shorten: (until: number) => void,
): void {
  const now = ctx.clock.nowMs()
  let left = lockedUntilMs - now
  if (left <= 0) return
  if (left > longestMs) {
    // The PC's clock was moved back: the wait must not grow by as much.
    left = longestMs
    shorten(now + longestMs)
  }
  throw new AppFailure('too_many_attempts', { seconds: Math.ceil(left / 1000) })
}

function waitAfter(failures: number): number {
  if (failures < FREE_FAILURES) return 0
  return Math.min(FIRST_WAIT_MS * 2 ** (failures - FREE_FAILURES), LONGEST_WAIT_MS)
}

function setFailures(ctx: Service, user: Login, failures: number, lockedUntilMs: number): void {
  const saved = updateLogin(
    ctx,
    'UPDATE app_user SET failed_count = :failures, locked_until_ms = :lockedUntilMs WHERE id = :id',
    { id: user.id, failures, lockedUntilMs },
  )
  if (saved) unsavedCounts(ctx).delete(user.passwordHash)
  else unsavedCounts(ctx).set(user.passwordHash, { failures, lockedUntilMs })
}

/**
 * What the disk didn't take, or filling it would buy tries without a wait. A count is kept under
 * its password's hash, so that a new password ends it.
 */
const unsavedCounts = (ctx: Service) =>
  ctx.state(
    'auth.unsavedCounts',
    () => new Map<string, Pick<Login, 'failures' | 'lockedUntilMs'>>(),
  )

/** A full disk doesn't change the answer to a password: somebody has to get in to see to it. */
function updateLogin(ctx: Service, sql: string, values: SqlParams): boolean {
  try {
    ctx.db.run(sql, values)
    return true
  } catch (failure) {
    log('a login could not be brought up to date', failure)
    return false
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
