import { AppFailure, type ErrorCode } from '../../shared/errors.ts'
import { nextSeq } from '../chain.ts'
import { clockStateOf } from '../date-guard.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { type Now, nowOf, todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { billingOf } from './billing-options.ts'
import {
  applyPlan,
  type DuePlan,
  horizonOf,
  insertDue,
  planMissing,
  planSettle,
} from './due-plan.ts'
import { planFees } from './fee-plan.ts'

/**
 * Writes every month that has fallen due, with the registration fees that it brings in, as an entry
 * of its own. Nothing is written while the date is in doubt or an alarm stands.
 */
export function ensureDues(ctx: Service): void {
  const now = nowOf(ctx)
  if (clockStateOf(ctx.db, now.atMs).state !== 'ok') return
  const plan = planMissing(ctx.db, now.today)
  try {
    if (plan.create.length > 0) writeFallen(ctx, now, plan)
  } catch (failure) {
    if (failure instanceof AppFailure && NOT_NOW.includes(failure.code)) return
    throw failure
  }
  lastRun(ctx).on = now.today
}

/**
 * The same, unless today's months are written already. Every write that changes what somebody owes
 * settles their dues by itself, so after one whole run nothing is missing until tomorrow.
 */
export function ensureTodaysDues(ctx: Service): void {
  if (lastRun(ctx).on !== todayOf(ctx)) ensureDues(ctx)
}

/** Another database was opened: what was known of the last one says nothing about it. */
export function forgetEnsured(ctx: Service): void {
  lastRun(ctx).on = null
}

/** The business date of the last run that did its work. */
const lastRun = (ctx: Service) =>
  ctx.state<{ on: string | null }>('dues.ensure', () => ({ on: null }))

const NOT_NOW: readonly ErrorCode[] = ['clock_behind', 'date_gap', 'chain_broken']

function writeFallen(ctx: Service, { atMs, today }: Now, plan: DuePlan): void {
  const { db, session } = ctx
  const detail = {
    by: session?.user.role ?? null,
    today,
    horizon: horizonOf(today),
    count: plan.create.length,
  }
  const clientId = `system:dues:${nextSeq(db)}`
  const write = (seq: number) => {
    applyPlan(db, seq, plan)
    const enrolmentIds = plan.create.map(({ enrolmentId }) => enrolmentId)
    Object.assign(detail, feeDetail(writeFees(ctx, seq, studentsOf(db, enrolmentIds))))
  }
  ctx.write({ kind: 'dues.created', clientId, request: { today }, detail, atMs }, write, () => {})
}

/** What a write did to the dues of the enrolments that it changed. */
interface SettledDues extends DuePlan {
  /** The registration fees that it wrote. */
  feeDueIds: number[]
}

/**
 * Makes the dues of enrolments match what a write has just changed about them, within that write
 * and after its own rows.
 */
export function settleDues(
  ctx: Service,
  seq: number,
  enrolmentIds: readonly number[],
  today: string,
): SettledDues {
  const plan = planSettle(ctx.db, today, enrolmentIds)
  applyPlan(ctx.db, seq, plan)
  return { ...plan, feeDueIds: writeFees(ctx, seq, studentsOf(ctx.db, enrolmentIds)) }
}

/** The same for everybody who ever attended a group. */
export function settleDuesOfGroup(
  ctx: Service,
  seq: number,
  groupId: number,
  today: string,
): SettledDues {
  const enrolments = ctx.db.all<{ id: number }>(
    'SELECT DISTINCT enrolment_id AS id FROM enrolment_group WHERE group_id = ? ORDER BY id',
    [groupId],
  )
  const ids = enrolments.map(({ id }) => id)
  return settleDues(ctx, seq, ids, today)
}

/** Writes the registration fees that these students owe by now, or all of them: answers their ids. */
export const writeFees = (ctx: Service, seq: number, studentIds: readonly number[] | null) =>
  planFees(ctx.db, studentIds, billingOf(ctx).registrationFee).map((fee) =>
    insertDue(ctx.db, seq, fee),
  )

const studentsOf = (db: NodeSqliteDb, enrolmentIds: readonly number[]) =>
  db
    .all<{ id: number }>(
      `SELECT DISTINCT student_id AS id
       FROM enrolment
       WHERE id IN (SELECT value FROM json_each(?))
       ORDER BY id`,
      [JSON.stringify(enrolmentIds)],
    )
    .map(({ id }) => id)

// What an entry tells of the dues that its write changed: the owner's attention list reads it.

export const feeDetail = (feeDueIds: number[]) => (feeDueIds.length > 0 ? { feeDueIds } : {})

export const waivedDetail = (ctx: Service, settled: SettledDues, today: string) => ({
  waivedStartedDueIds: waivedStarted(ctx.db, settled, today),
  ...feeDetail(settled.feeDueIds),
})

/** For writes that rarely waive anything: nothing is told of it then. */
export function waivedOrFeeDetail(ctx: Service, settled: SettledDues, today: string) {
  const detail = waivedDetail(ctx, settled, today)
  return detail.waivedStartedDueIds.length > 0 ? detail : feeDetail(settled.feeDueIds)
}

/**
 * The waived dues that had begun, the oldest first. A registration fee that the same write moved to
 * another enrolment of the student is still owed, so it doesn't count.
 */
const waivedStarted = (db: NodeSqliteDb, { waive, feeDueIds }: SettledDues, today: string) =>
  db
    .all<{ id: number }>(
      `SELECT due.id
       FROM json_each(:waived) AS waived
       JOIN due ON due.id = waived.value
       JOIN enrolment ON enrolment.id = due.enrolment_id
       WHERE due.start_date <= :today AND NOT EXISTS (
         SELECT 1
         FROM json_each(:fees) AS written
         JOIN due AS fee ON fee.id = written.value
         JOIN enrolment AS other ON other.id = fee.enrolment_id
         WHERE fee.period = due.period AND other.student_id = enrolment.student_id
       )
       ORDER BY due.start_date, due.id`,
      {
        waived: JSON.stringify(waive.map(({ dueId }) => dueId)),
        fees: JSON.stringify(feeDueIds),
        today,
      },
    )
    .map(({ id }) => id)
