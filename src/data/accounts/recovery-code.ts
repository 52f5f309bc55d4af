import { randomBytes } from 'node:crypto'

import type { IssuedCode } from '../../shared/answers/core.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Service, WriteSpec } from '../service.ts'
import { FREE_FAILURES, refuseDuringWait } from './attempts.ts'
import { hashSecret, verifySecret } from './password.ts'

/** Without the letters that read like a digit, and without U. */
const ALPHABET = '0123456789ABCDEFGHJKMNPQRSTVWXYZ'
const LENGTH = 20
const RECOVERY_WAIT_MS = 3_600_000

interface NewCode {
  /** As it is shown and printed: five groups of four. */
  shown: string
  hash: string
}

export async function newCode(ctx: Service): Promise<NewCode> {
  const code = newRecoveryCode()
  return { shown: code.match(/.{4}/g)!.join('-'), hash: await hashSecret(ctx, code) }
}

/**
 * Puts a new code in place of the old one, which stops working at once, together with the
 * caller's own `change`.
 */
export function issueCode(
  ctx: Service,
  spec: WriteSpec,
  { shown, hash }: NewCode,
  change?: () => void,
): IssuedCode {
  const issued = ctx.write(
    spec,
    (seq): HeldCode => {
      const issuedAtMs = ctx.clock.nowMs()
      change?.()
      ctx.db.run(
        `INSERT INTO recovery (id, code_hash, issued_at_ms) VALUES (1, :hash, :issuedAtMs)
         ON CONFLICT (id) DO UPDATE
         SET code_hash = excluded.code_hash, issued_at_ms = excluded.issued_at_ms,
           confirmed = 0, failed_count = 0, locked_until_ms = 0`,
        { hash, issuedAtMs },
      )
      return { seq, code: shown, issuedAtMs }
    },
    (seq) => heldCode(ctx, seq),
  )
  codeMemory(ctx).last = issued
  return answerOf(issued)
}

/** Answers a retry. The code is shown a second time only to the admin, who could ask for a new one. */
export const issuedAgain = (ctx: Service, seq: number) => answerOf(heldCode(ctx, seq))

/** Returns when the typed code is the current one. */
export async function checkRecoveryCode(ctx: Service, typed: string): Promise<void> {
  const stored = ctx.db.get<{ failures: number; lockedUntilMs: number }>(
    `SELECT failed_count AS failures, locked_until_ms AS lockedUntilMs FROM recovery WHERE id = 1`,
  )
  if (!stored) throw new AppFailure('recovery_code_invalid')
  refuseDuringWait(ctx, stored.lockedUntilMs, RECOVERY_WAIT_MS, (until) => {
    ctx.db.run('UPDATE recovery SET locked_until_ms = ? WHERE id = 1', [until])
  })
  if (await isRecoveryCode(ctx, typed)) return

  const failures = stored.failures + 1
  const waits = failures >= FREE_FAILURES
  ctx.db.run(
    'UPDATE recovery SET failed_count = :failures, locked_until_ms = :until WHERE id = 1',
    {
      failures: waits ? 0 : failures,
      until: waits ? ctx.clock.nowMs() + RECOVERY_WAIT_MS : 0,
    },
  )
  throw new AppFailure('recovery_code_invalid')
}

/** Compares alone: nothing counts and no wait applies. */
export async function isRecoveryCode(ctx: Service, typed: string): Promise<boolean> {
  const stored = ctx.db.get<{ hash: string }>('SELECT code_hash AS hash FROM recovery WHERE id = 1')
  const code = readTypedCode(typed)
  return (
    stored !== undefined && code !== undefined && (await verifySecret(ctx, code, stored.hash)).ok
  )
}

/** The admin of a restored database may have the sheet of another code. */
export function askForRecoverySheet(ctx: Service): void {
  ctx.db.run('UPDATE recovery SET confirmed = 0 WHERE id = 1')
}

/** From here on nobody can be shown the code again. */
export function forgetCode(ctx: Service): void {
  codeMemory(ctx).last = undefined
}

interface HeldCode extends IssuedCode {
  /** The entry that issued the code. */
  seq: number
}

/** The one place that knows the last code itself, for as long as its sheet isn't confirmed. */
const codeMemory = (ctx: Service) =>
  ctx.state<{ last: HeldCode | undefined }>('auth.recoveryCode', () => ({ last: undefined }))

function heldCode(ctx: Service, seq: number): HeldCode {
  const { last } = codeMemory(ctx)
  const adminIsHere = ctx.session?.user.role === 'admin' && !ctx.session.locked
  if (last?.seq !== seq || !adminIsHere) throw new AppFailure('conflict')
  return last
}

const answerOf = ({ code, issuedAtMs }: HeldCode): IssuedCode => ({ code, issuedAtMs })

// 256 is a multiple of 32, so each character is as likely as any other.
const newRecoveryCode = () =>
  Array.from(randomBytes(LENGTH), (byte) => ALPHABET[byte % ALPHABET.length]).join('')

/** The code that a person means, however it was typed from the sheet. */
function readTypedCode(typed: string): string | undefined {
  const code = typed
    .toUpperCase()
    .replace(/[\p{White_Space}\u2010-\u2015-]/gu, '')
    .replaceAll('O', '0')
    .replace(/[IL]/g, '1')
  return code.length === LENGTH && Array.from(code).every((char) => ALPHABET.includes(char))
    ? code
    : undefined
}
