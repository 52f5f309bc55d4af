/*
 * Answers the requests that create logins, open, lock and end the session, change passwords and
 * handle the recovery code. Handlers that create a login, set a password or issue a code describe
 * the change in a WriteSpec and ask earlierWrite whether its clientId was already served, so a
 * retry repeats no work. Only then do they check the input, hash, and write. Hashing is slow and
 * awaited, so it is finished before the write, whose callbacks run synchronously. Login, unlock
 * and recovery all end in openSession.
 */
import type { UserSummary } from '../../shared/answers/core.ts'
import { AppFailure, type ErrorCode } from '../../shared/errors.ts'
import type { Role } from '../../shared/types/access.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { DataModule } from '../module.ts'
import { nextId } from '../planned-write.ts'
import type { Service, WriteSpec } from '../service.ts'
import { checkPassword } from './attempts.ts'
import { insertLogin, loginById, setPassword, summaryOf } from './logins.ts'
import { hashSecret, normalise, requireLongEnough } from './password.ts'
import {
  checkRecoveryCode,
  forgetCode,
  isRecoveryCode,
  issueCode,
  issuedAgain,
  newCode,
} from './recovery-code.ts'

/** The admin's and the secretary's logins, and the code that lets the admin back in. */
export const authModule = {
  name: 'auth',
  handlers: {
    'setup.createAdmin': createAdmin,
    'setup.reissueRecoveryCode': reissueRecoveryCode,
    'setup.confirmRecoverySheet': confirmRecoverySheet,
    'auth.recoveryCodeMatches': async ({ code }, ctx) => ({ ok: await isRecoveryCode(ctx, code) }),
    'auth.login': logIn,
    'auth.logout': logOut,
    'auth.lockNow': lockNow,
    'auth.unlock': unlock,
    'auth.changeOwnPassword': changeOwnPassword,
    'auth.createSecretary': createSecretary,
    'auth.resetSecretaryPassword': resetSecretaryPassword,
    'auth.useRecoveryCode': useRecoveryCode,
  },
  onOpen: forgetCode,
  onClose: forgetCode,
} satisfies DataModule

/**
 * Makes the first login and its recovery code in one write, then opens the admin's session. A
 * retry opens no session: it gets the code only if the first try's session is still there and
 * unlocked.
 */
async function createAdmin({ name, password, clientId }: Input<'setup.createAdmin'>, ctx: Service) {
  const admin: UserSummary = { id: nextId(ctx.db, 'app_user'), name, role: 'admin' }
  // The new id stands in detail and not in request, because a retry may pick another id and must
  // still match the first try.
  const spec: WriteSpec = {
    kind: 'auth.admin_created',
    clientId,
    request: { name, role: 'admin' },
    detail: { userId: admin.id, role: 'admin' },
    userId: admin.id,
  }
  // Has to come before the check for an existing admin: a retry finds the admin that its own first
  // try created.
  const earlier = ctx.earlierWrite(spec)
  if (earlier !== undefined) return issuedAgain(ctx, earlier)
  if (summaryOf(ctx, 'admin')) throw new AppFailure('setup_already_done')
  requireLongEnough(password)

  const hash = await hashSecret(ctx, password)
  const issued = issueCode(ctx, spec, await newCode(ctx), () => insertLogin(ctx, admin, hash))
  openSession(ctx, admin)
  return issued
}

/**
 * Needs a session, whose user is named in the entry. The old code stops working as soon as the
 * write is done.
 */
async function reissueRecoveryCode({ clientId }: Input<'setup.reissueRecoveryCode'>, ctx: Service) {
  const { id: userId } = ctx.session!.user
  const spec: WriteSpec = {
    kind: 'auth.recovery_code_reissued',
    clientId,
    request: { userId },
    detail: { userId },
    skipClockGuard: true,
    allowWhenBlocked: true,
  }
  const earlier = ctx.earlierWrite(spec)
  if (earlier !== undefined) return issuedAgain(ctx, earlier)

  const issued = issueCode(ctx, spec, await newCode(ctx))
  // The new code's sheet counts as unconfirmed again, so the status is different.
  ctx.emit({ type: 'status_changed' })
  return issued
}

/**
 * Takes no clientId because repeating it does no harm: the flag is set again and the memory is
 * already empty.
 */
function confirmRecoverySheet(_: Input<'setup.confirmRecoverySheet'>, ctx: Service) {
  ctx.db.run('UPDATE recovery SET confirmed = 1 WHERE id = 1')
  forgetCode(ctx)
  ctx.emit({ type: 'status_changed' })
  return {}
}

async function logIn({ userId, password }: Input<'auth.login'>, ctx: Service) {
  // Asks for the admin whoever is logging in, so a database that isn't set up says so and doesn't
  // report a wrong password.
  requireLogin(ctx, 'admin', 'setup_required')
  return openSession(ctx, await checkedLogin(ctx, userId, password))
}

function logOut(_: Input<'auth.logout'>, ctx: Service) {
  ctx.setSession(null)
  return {}
}

function lockNow(_: Input<'auth.lockNow'>, ctx: Service) {
  // The user stays in the session, since unlock takes from it whose password to check.
  ctx.setSession({ user: ctx.session!.user, locked: true })
  return {}
}

/**
 * Wrong tries here add to the same count as those at login. The answer is the same when a lock
 * arrived during the check and the desk is still locked.
 */
async function unlock({ password }: Input<'auth.unlock'>, ctx: Service) {
  openSession(ctx, await checkedLogin(ctx, ctx.session!.user.id, password))
  return {}
}

/**
 * The order matters. A retry is answered first, as the old password no longer matches by then. A
 * new password that is too short is refused before the current one is checked, so it costs no try.
 * That both are the same is said only to someone who knows the current one.
 */
async function changeOwnPassword(
  { currentPassword, newPassword, clientId }: Input<'auth.changeOwnPassword'>,
  ctx: Service,
) {
  const { id: userId, role } = ctx.session!.user
  const spec: WriteSpec = {
    kind: 'auth.password_changed',
    clientId,
    request: { userId },
    detail: { userId, role },
  }
  if (ctx.earlierWrite(spec) !== undefined) return {}
  requireLongEnough(newPassword)
  await checkedLogin(ctx, userId, currentPassword)
  if (normalise(newPassword) === normalise(currentPassword)) throw new AppFailure('same_password')

  return writePassword(ctx, spec, userId, newPassword)
}

async function createSecretary(
  { name, password, clientId }: Input<'auth.createSecretary'>,
  ctx: Service,
) {
  const secretary: UserSummary = { id: nextId(ctx.db, 'app_user'), name, role: 'secretary' }
  const spec: WriteSpec = {
    kind: 'auth.secretary_created',
    clientId,
    request: { name, role: 'secretary' },
    detail: { userId: secretary.id, role: 'secretary' },
  }
  // Gives the stored secretary and not the one built above, whose id on a retry is newly picked
  // and belongs to nobody.
  const existing = () => requireLogin(ctx, 'secretary', 'conflict')
  if (ctx.earlierWrite(spec) !== undefined) return existing()
  if (summaryOf(ctx, 'secretary')) throw new AppFailure('conflict')
  requireLongEnough(password)

  const hash = await hashSecret(ctx, password)
  const created = ctx.write(
    spec,
    () => {
      insertLogin(ctx, secretary, hash)
      return secretary
    },
    existing,
  )
  ctx.emit({ type: 'status_changed' })
  return created
}

/**
 * Doesn't ask for the old password. Setting the new one also clears the secretary's failures and
 * wait. A retry under the same clientId changes nothing, even if it carries another password.
 */
async function resetSecretaryPassword(
  { newPassword, clientId }: Input<'auth.resetSecretaryPassword'>,
  ctx: Service,
) {
  const { id: userId } = requireLogin(ctx, 'secretary', 'secretary_missing')
  const spec: WriteSpec = {
    kind: 'auth.secretary_password_reset',
    clientId,
    request: { userId },
    detail: { userId },
  }
  if (ctx.earlierWrite(spec) !== undefined) return {}
  requireLongEnough(newPassword)

  return writePassword(ctx, spec, userId, newPassword)
}

/**
 * Works without a session: the code stands in for the password. A right one is used up, since the
 * same write that sets the new password puts a new code in its place.
 */
async function useRecoveryCode(
  { code, newPassword, clientId }: Input<'auth.useRecoveryCode'>,
  ctx: Service,
) {
  const admin = requireLogin(ctx, 'admin', 'setup_required')
  const spec: WriteSpec = {
    kind: 'auth.recovery_code_used',
    clientId,
    request: { userId: admin.id },
    detail: { userId: admin.id },
    userId: admin.id,
    skipClockGuard: true,
    allowWhenBlocked: true,
  }
  // By the time of a retry the typed code has been replaced, so checking it would fail and count
  // as a wrong try.
  const earlier = ctx.earlierWrite(spec)
  if (earlier !== undefined) return issuedAgain(ctx, earlier)
  // Before the code, so that a weak password costs no try.
  requireLongEnough(newPassword)
  await checkRecoveryCode(ctx, code)

  const hash = await hashSecret(ctx, newPassword)
  const issued = issueCode(ctx, spec, await newCode(ctx), () => setPassword(ctx, admin.id, hash))
  // Also what lets a retry show the new code again, as that takes an admin's open session.
  openSession(ctx, admin)
  return issued
}

/** The desk may have been locked while a password was being checked: it then stays locked. */
function openSession(ctx: Service, { id, name, role }: UserSummary): UserSummary {
  // Callers may pass a whole Login. Copying these three fields keeps the password hash and the
  // counts out of the session and the answer.
  const user = { id, name, role }
  ctx.setSession({ user, locked: ctx.lockedMeanwhile })
  return user
}

/**
 * Returns only when the password is right. An id without a login gets the same failure as a wrong
 * password, and nothing is counted for it.
 */
async function checkedLogin(ctx: Service, id: number, password: string) {
  const login = loginById(ctx, id)
  if (!login) throw new AppFailure('invalid_credentials')
  await checkPassword(ctx, login, password)
  return login
}

/**
 * The caller picks the failure, as a missing login means something different to each: setup not
 * done, no secretary yet, or a conflict.
 */
function requireLogin(ctx: Service, role: Role, otherwise: ErrorCode): UserSummary {
  const login = summaryOf(ctx, role)
  if (!login) throw new AppFailure(otherwise)
  return login
}

/**
 * Expects that the caller has ruled out a retry and checked the length. Both callbacks answer with
 * an empty object, so a retry noticed only at the write looks like a success.
 */
async function writePassword(ctx: Service, spec: WriteSpec, userId: number, password: string) {
  const hash = await hashSecret(ctx, password)
  return ctx.write(
    spec,
    () => {
      setPassword(ctx, userId, hash)
      return {}
    },
    () => ({}),
  )
}
