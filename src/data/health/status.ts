/*
 * Tells the window where the program stands: the phase it must show, who is logged in, and the
 * alarms to raise. statusOf reads the users once and hands them to phaseOf, which settles on one
 * phase. alarmsOf turns check results already held on the service into alarms and adds the state
 * of the date. checkLogos leaves its finding in the state that alarmsOf reads later, so until it
 * has run no logo counts as damaged.
 */
import type { Alarm, AppStatus, Phase, UserSummary } from '../../shared/answers/core.ts'
import { usersOf } from '../accounts/logins.ts'
import { anyLogoDamaged } from '../centre/centre-details.ts'
import { bizDateOf } from '../clock.ts'
import { unlessDamaged } from '../damage.ts'
import { type ClockState, clockStateOf } from '../date-guard.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { log } from '../log.ts'
import type { Service } from '../service.ts'
import { setupDone } from '../settings/guided-start.ts'
import { lockMinutesOf } from '../settings/settings.ts'

export function statusOf(ctx: Service): AppStatus {
  const users = usersOf(ctx.db)
  return {
    phase: phaseOf(ctx, users),
    appVersion: ctx.options.appVersion,
    user: ctx.session?.user ?? null,
    users,
    alarms: ctx.alarms(),
    lockMinutes: lockMinutesOf(ctx),
    bizDate: bizDateOf(ctx.clock.nowMs()),
    setupDone: unlessDamaged(ctx, () => setupDone(ctx), true),
  }
}

/**
 * The first match wins, so the order matters: without an admin it is 'setup' even if a session
 * exists, and a locked session is never asked for the recovery sheet.
 */
function phaseOf(ctx: Service, users: UserSummary[]): Phase {
  const { db, session } = ctx
  if (!users.some(({ role }) => role === 'admin')) return 'setup'
  if (!session) return 'login'
  if (session.locked) return 'locked'
  const sheetKept = unlessDamaged(ctx, () => isSheetKept(db), true)
  return session.user.role === 'admin' && !sheetKept ? 'recovery_sheet' : 'ready'
}

const isSheetKept = (db: NodeSqliteDb) =>
  db.get('SELECT 1 FROM recovery WHERE id = 1 AND confirmed = 1') !== undefined

export function alarmsOf(ctx: Service): Alarm[] {
  const alarms: Alarm[] = []
  const { chain, shape, integrity } = ctx
  if (!chain.ok) {
    // An unknown place of the break is told as 0.
    alarms.push({ kind: 'chain_broken', blocking: true, params: { at: chain.brokenAt ?? 0 } })
  }
  if (!shape.ok) alarms.push({ kind: 'schema_changed', blocking: true })
  if (!integrity.ok) alarms.push({ kind: 'integrity_failed', blocking: true })
  const state = dateStateOf(ctx)
  if (state === 'behind') alarms.push({ kind: 'clock_behind', blocking: true })
  if (state === 'gap') alarms.push({ kind: 'date_gap', blocking: false })
  if (logoCheck(ctx).damaged) alarms.push({ kind: 'logo_damaged', blocking: false })
  return alarms
}

/** Entries too damaged to be read have their own alarm, and say nothing against the date. */
function dateStateOf({ db, clock, chain }: Service): ClockState['state'] {
  try {
    return clockStateOf(db, clock.nowMs()).state
  } catch (failure) {
    // With the chain in order the failure has another cause, so it is passed on instead of being
    // taken for a good date.
    if (chain.ok) throw failure
    return 'ok'
  }
}

/** The logos change only while the program is closed, so one look at each opening is enough. */
export function checkLogos(ctx: Service): void {
  const check = logoCheck(ctx)
  try {
    // Changes the object kept in the state in place, which is how alarmsOf comes to see it.
    check.damaged = anyLogoDamaged(ctx.db)
  } catch (failure) {
    // Logos that can't be read are not known to be sound.
    check.damaged = true
    log('the logos could not be checked', failure)
  }
}

const logoCheck = (ctx: Service) => ctx.state('core.logoCheck', () => ({ damaged: false }))
