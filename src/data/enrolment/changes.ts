/*
 * Plans and writes the changes made to an enrolment once it exists: its groups, its end, its
 * cancellation and its price. Each exported function gives enrolmentWrite a plan that makes its
 * checks and reads first, then answers a detail and a run function that inserts rows under the
 * write's seq. Nothing is updated in place: an end, its correction or a new price is one more row.
 * Where attended days change, the rows go in before settle, which brings teachers' pay and the
 * dues in line with them. What that waived or charged is returned from run for the entry.
 */
import { addDays, laterOf } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import { FEE_PERIOD_BASE, periodOf } from '../../shared/periods.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { DUE_IS_PAID } from '../dues/due-state.ts'
import { monthsModeOf, termsOf } from '../dues/terms.ts'
import { feeDetail, settleDues, waivedDetail, waivedOrFeeDetail } from '../dues/write-dues.ts'
import { requireReason } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { type Plan, plannedWrite } from '../planned-write.ts'
import { roleOf, secretaryWindow } from '../role.ts'
import type { Service } from '../service.ts'
import { dayAfterEarlierEnd, scopeOfEnrolment, settleTeacherRows } from '../teachers/settle.ts'
import { insertPrice, judgePrice } from './agreed-price.ts'
import { familyOfStudent } from './family.ts'
import {
  type Attendance,
  attendancesOf,
  END_WINDOW,
  insertAttendance,
  neverAttended,
  requireAttendance,
  requireEnrolment,
  requireGroup,
  requireGroupFits,
  requireNotCancelled,
  requireOpen,
  requireRoom,
  START_WINDOW,
  subjectsOf,
} from './rules.ts'

export function addGroup(input: Input<'enrolment.addGroup'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentId, groupId, fromDate } = input
  return enrolmentWrite(ctx, 'enrolment.group_added', input, ({ today }) => {
    const enrolment = requireEnrolment(db, enrolmentId)
    requireOpen(enrolment)
    // Dates are ISO strings, so comparing them as text compares the days. The enrolment's first
    // day itself is allowed.
    if (fromDate < enrolment.startDate) throw new AppFailure('invalid_input')
    secretaryWindow(ctx, today, fromDate, START_WINDOW)
    requireNoGap(db, enrolmentId, fromDate)
    const group = requireGroup(db, groupId)
    requireGroupFits(group, subjectsOf(db, enrolment.offerId), fromDate)
    requireRoom(db, enrolment, group, { from: fromDate })
    return {
      detail: { enrolmentId, groupId, fromDate },
      run: (seq) => {
        insertAttendance(db, seq, enrolmentId, groupId, fromDate)
        // The arguments are evaluated first, so settle has written its rows before the detail is
        // read from them. It has to follow insertAttendance, or the new group would be missing
        // from what it settles.
        return waivedOrFeeDetail(ctx, settle(ctx, seq, today, enrolmentId, fromDate), today)
      },
    }
  })
}

/**
 * Leaves one group for another in a single write: the old attendance ends on the day before the
 * new one begins, so the two neither overlap nor leave a gap. A change from 2026-10-01 ends the
 * old group on 2026-09-30.
 */
export function changeGroup(input: Input<'enrolment.changeGroup'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentGroupId, groupId, fromDate } = input
  return enrolmentWrite(ctx, 'enrolment.group_changed', input, ({ today }) => {
    const left = requireAttendance(db, enrolmentGroupId)
    const { enrolmentId } = left
    const enrolment = requireEnrolment(db, enrolmentId)
    requireOpen(enrolment)
    if (left.lastDate !== null) throw new AppFailure('enrolment_closed')
    // Starting strictly later leaves the old group at least one day of its own.
    if (fromDate <= left.fromDate) throw new AppFailure('invalid_input')
    const lastDate = addDays(fromDate, -1)
    secretaryWindow(ctx, today, fromDate, START_WINDOW)
    // Both dates are judged, as the change is a start and an end at once. The last day can fall
    // outside its window while the first day of the new group is still inside its own.
    secretaryWindow(ctx, today, lastDate, END_WINDOW)
    requireNoGap(db, enrolmentId, fromDate)
    const group = requireGroup(db, groupId)
    if (groupId === left.groupId) throw new AppFailure('invalid_input')
    requireGroupFits(group, subjectsOf(db, enrolment.offerId), fromDate)
    // The attendance being left is named here because its end isn't written yet. Otherwise it
    // would still stand beside its successor, for example as a second group of the same subject.
    requireRoom(db, enrolment, group, { from: fromDate, leaving: left.id })
    return {
      detail: {
        enrolmentId,
        enrolmentGroupId,
        fromGroupId: left.groupId,
        toGroupId: groupId,
        fromDate,
      },
      run: (seq) => {
        insertAttendanceEnd(db, seq, left.id, lastDate)
        insertAttendance(db, seq, enrolmentId, groupId, fromDate)
        return waivedOrFeeDetail(ctx, settle(ctx, seq, today, enrolmentId, fromDate), today)
      },
    }
  })
}

/** Ends a group attended, and the enrolment with its last one. The admin corrects such an end. */
export function endGroup(input: Input<'enrolment.endGroup'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentGroupId, lastDate } = input
  return enrolmentWrite(ctx, 'enrolment.group_ended', input, ({ today }) => {
    const isAdmin = roleOf(ctx) === 'admin'
    // A null last date takes an end back, which the admin alone may do.
    if (lastDate === null && !isAdmin) throw new AppFailure('forbidden')
    const attendance = requireAttendance(db, enrolmentGroupId)
    const { enrolmentId, groupId, fromDate, lastDate: previousLastDate } = attendance
    const enrolment = requireEnrolment(db, enrolmentId)
    // An enrolment with an end of its own counts as closed for the admin too: that end has to be
    // taken back before one of its groups can be corrected.
    requireOpen(enrolment)
    const isCorrection = previousLastDate !== null
    if (isCorrection && !isAdmin) throw new AppFailure('enrolment_closed')
    if (lastDate === null && !isCorrection) throw new AppFailure('invalid_input')
    if (lastDate !== null) judgeEnd(ctx, today, fromDate, lastDate)
    if (isCorrection) {
      // A later end gives days back, on which another group may have taken the place.
      const from = laterOf(fromDate, addDays(previousLastDate, 1))
      // Room is needed just for the days given back. Moving an end from 2026-10-10 to 2026-10-20
      // asks for 2026-10-11 to 2026-10-20, while moving it to 2026-10-05 gives none back and skips
      // the question.
      if (lastDate === null || from <= lastDate) {
        requireRoom(db, enrolment, attendance, { from, until: lastDate, leaving: attendance.id })
      }
    }

    // The rows aren't written yet, so the new end is put into a copy of the list, for endOfLast to
    // judge the groups as they will be.
    const attendances = attendancesOf(db, enrolmentId).map((each) =>
      each.id === attendance.id ? { ...each, lastDate } : each,
    )
    // A correction writes no end for the enrolment, even if all its groups then have one.
    const enrolmentEnd = isCorrection ? null : endOfLast(attendances, enrolment.startDate)
    // Has to be read before run inserts anything, since requireEndInWindow compares it with the
    // last day that the new rows bring.
    const lastDayBefore = lastDayOf(db, enrolmentId)
    return {
      detail: {
        enrolmentId,
        enrolmentGroupId,
        groupId,
        lastDate,
        previousLastDate,
        endedEnrolment: enrolmentEnd !== null,
      },
      run: (seq) => {
        insertAttendanceEnd(db, seq, enrolmentGroupId, lastDate)
        if (enrolmentEnd !== null) insertEnrolmentEnd(db, seq, enrolmentId, enrolmentEnd)
        // Throws from within the write when the outcome is out of bounds, and so relies on the
        // rows just inserted being undone with it.
        requireEndInWindow(ctx, today, enrolmentId, lastDayBefore)
        const from = dayAfterEarlierEnd(lastDate, previousLastDate)
        return waivedDetail(ctx, settle(ctx, seq, today, enrolmentId, from), today)
      },
    }
  })
}

/**
 * Ends an enrolment and every group it still attends. When the admin takes the end back, the groups
 * stay ended: which of them go on is for him to say, one by one.
 */
export function endEnrolment(input: Input<'enrolment.end'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentId, lastDate } = input
  return enrolmentWrite(ctx, 'enrolment.ended', input, ({ today }) => {
    const isAdmin = roleOf(ctx) === 'admin'
    if (lastDate === null && !isAdmin) throw new AppFailure('forbidden')
    const enrolment = requireEnrolment(db, enrolmentId)
    const { startDate, lastDate: previousLastDate } = enrolment
    // Asks less than requireOpen, because the admin may correct an enrolment that has already
    // ended.
    requireNotCancelled(enrolment)
    if (previousLastDate !== null && !isAdmin) throw new AppFailure('enrolment_closed')
    if (lastDate === null && previousLastDate === null) throw new AppFailure('invalid_input')
    if (lastDate !== null) judgeEnd(ctx, today, startDate, lastDate)

    // An end on 2026-10-10 closes an open group on that day, but one due to begin on 2026-10-15 on
    // 2026-10-14. A group that stopped on 2026-10-05 is left as it is.
    const ending = lastDate === null ? [] : endsWith(attendancesOf(db, enrolmentId), lastDate)
    const lastDayBefore = lastDayOf(db, enrolmentId)
    return {
      detail: { enrolmentId, lastDate, previousLastDate },
      run: (seq) => {
        insertEnrolmentEnd(db, seq, enrolmentId, lastDate)
        // These ends must be in before the window is judged and the dues are settled, as both look
        // at the enrolment with its groups.
        for (const { id, endsOn } of ending) insertAttendanceEnd(db, seq, id, endsOn)
        requireEndInWindow(ctx, today, enrolmentId, lastDayBefore)
        const from = dayAfterEarlierEnd(lastDate, previousLastDate)
        return waivedDetail(ctx, settle(ctx, seq, today, enrolmentId, from), today)
      },
    }
  })
}

/** Cancels an enrolment typed in error, whole and for good, as long as nobody paid for it. */
export function cancelEnrolment(input: Input<'enrolment.cancel'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentId, reasonId } = input
  return enrolmentWrite(ctx, 'enrolment.cancelled', input, ({ today }) => {
    const enrolment = requireEnrolment(db, enrolmentId)
    requireOpen(enrolment)
    // The day of typing counts, not the first day of attendance. Typed on 2026-09-15, it is the
    // admin's to cancel from 2026-09-16 on.
    const sameDay = enrolment.createdOn === today
    if (!sameDay && roleOf(ctx) !== 'admin') throw new AppFailure('cancel_too_late')
    const paid = db.get(`SELECT 1 FROM due WHERE enrolment_id = ? AND ${DUE_IS_PAID}`, [
      enrolmentId,
    ])
    // Holds for the admin as well. Once the receipt is reversed the due no longer counts as paid,
    // and the cancellation can go through.
    if (paid) throw new AppFailure('due_paid')
    if (reasonId !== null) requireReason(ctx, reasonId, 'receipt')
    return {
      detail: { enrolmentId, sameDay, reasonId },
      run: (seq) => {
        db.run(
          `INSERT INTO enrolment_cancel (event_seq, enrolment_id, reason_id)
           VALUES (:seq, :enrolmentId, :reasonId)`,
          { seq, enrolmentId, reasonId },
        )
        // Calls settleDues directly, so no teacher rows are written here. The student may owe the
        // registration fee through another enrolment instead, and the ids of such fees go into the
        // detail.
        return feeDetail(settleDues(ctx, seq, [enrolmentId], today).feeDueIds)
      },
    }
  })
}

/** Agrees on another price for months that nobody has been asked to pay yet. */
export function changePrice(input: Input<'enrolment.changePrice'>, ctx: Service) {
  const { db } = ctx
  const { enrolmentId, fromPeriod, amountC, reasonId } = input
  return enrolmentWrite(ctx, 'enrolment.price_changed', input, () => {
    const enrolment = requireEnrolment(db, enrolmentId)
    requireNotCancelled(enrolment)
    const [terms] = termsOf(db, [enrolmentId])
    const { kind, startDate, firstPeriod } = terms!
    // A course has no months after period 0, so a price from a later one would never apply.
    if (fromPeriod < firstPeriod || (kind === 'course' && fromPeriod > 0)) {
      throw new AppFailure('invalid_input')
    }
    // One due in any later month is enough to refuse, as the new price would hold for that month
    // too. The upper bound leaves out the periods from FEE_PERIOD_BASE on, so a registration fee
    // doesn't block a change.
    const billed = db.get('SELECT 1 FROM due WHERE enrolment_id = ? AND period BETWEEN ? AND ?', [
      enrolmentId,
      fromPeriod,
      FEE_PERIOD_BASE - 1,
    ])
    if (billed) throw new AppFailure('period_has_due')
    // The price is compared with the list of the day on which its first month begins, not of
    // today. For an enrolment from 2026-09-15, period 1 begins on 2026-10-15.
    const { start } = periodOf(startDate, fromPeriod, monthsModeOf(terms!))
    const { listC, belowList } = judgePrice(ctx, enrolment.offerId, start, { amountC, reasonId })
    const price = { enrolmentId, fromPeriod, amountC, listC, reasonId }
    return {
      detail: { ...price, belowList },
      // Nothing is settled, because the check above made sure that no month from this one on has a
      // due.
      run: (seq) => insertPrice(db, seq, price),
    }
  })
}

const enrolmentWrite = <
  Request extends { clientId: string } & ({ enrolmentId: number } | { enrolmentGroupId: number }),
>(
  ctx: Service,
  kind: string,
  input: Request,
  plan: (now: Now) => Plan,
) =>
  plannedWrite(ctx, kind, input, plan, () => {
    // The family is found from the input alone, without anything that the plan worked out. An
    // attendance keeps its row when it ends, so its id still leads to the enrolment after the
    // write.
    const enrolmentId =
      'enrolmentId' in input
        ? input.enrolmentId
        : requireAttendance(ctx.db, input.enrolmentGroupId).enrolmentId
    return familyOfStudent(ctx, requireEnrolment(ctx.db, enrolmentId).studentId)
  })

/** Makes teachers' pay from a day on, and the dues, match the rows just written. */
function settle(
  ctx: Service,
  seq: number,
  today: string,
  enrolmentId: number,
  from: string | null,
) {
  // Null means that there is no day from which teachers' pay changes. The dues are settled in
  // either case.
  if (from !== null) {
    settleTeacherRows(ctx, seq, today, scopeOfEnrolment(ctx.db, enrolmentId, from))
  }
  return settleDues(ctx, seq, [enrolmentId], today)
}

/** The day on which an enrolment stops being billed, by its own end or with its last group. */
const lastDayOf = (db: NodeSqliteDb, enrolmentId: number) => termsOf(db, [enrolmentId])[0]!.lastDay

/** Somebody who comes back after a gap is enrolled anew. */
function requireNoGap(db: NodeSqliteDb, enrolmentId: number, fromDate: string): void {
  const lastDay = lastDayOf(db, enrolmentId)
  // A last day of 2026-10-10 lets a group follow from 2026-10-11, but not from 2026-10-12. Null
  // means that the enrolment goes on, so no gap can arise.
  if (lastDay !== null && lastDay < addDays(fromDate, -1)) throw new AppFailure('enrolment_closed')
}

/** The day before the first one may be a last day too: nothing was attended then. */
function judgeEnd(ctx: Service, today: string, firstDate: string, lastDate: string): void {
  // With a first day of 2026-09-15, 2026-09-14 passes and 2026-09-13 doesn't.
  if (lastDate < addDays(firstDate, -1)) throw new AppFailure('invalid_input')
  secretaryWindow(ctx, today, lastDate, END_WINDOW)
}

/**
 * An end within the secretary's dates may end the whole enrolment long before them, when the groups
 * left were never attended. It can only be judged once its rows are in.
 */
function requireEndInWindow(
  ctx: Service,
  today: string,
  enrolmentId: number,
  before: string | null,
): void {
  const lastDay = lastDayOf(ctx.db, enrolmentId)
  // Judged if the enrolment had no last day before or if it moves to an earlier one. An unchanged
  // or later last day passes without a look at the window.
  if (lastDay !== null && (before === null || lastDay < before)) {
    secretaryWindow(ctx, today, lastDay, END_WINDOW)
  }
}

/** The last day of an enrolment whose groups all have one; null while a group goes on. */
function endOfLast(attendances: readonly Attendance[], startDate: string): string | null {
  // Stays at the day before the start if no group was ever attended, which means an enrolment
  // without a single day.
  let last = addDays(startDate, -1)
  for (const attendance of attendances) {
    if (attendance.lastDate === null) return null
    // The end of a group never attended is passed over, or it would stretch the enrolment to days
    // without any teaching.
    if (!neverAttended(attendance)) last = laterOf(last, attendance.lastDate)
  }
  return last
}

/** The groups that an enrolment's end cuts short. One that was yet to begin is never attended. */
const endsWith = (attendances: readonly Attendance[], lastDate: string) =>
  attendances
    .map((attendance) => ({
      ...attendance,
      endsOn: laterOf(lastDate, addDays(attendance.fromDate, -1)),
    }))
    .filter((attendance) => attendance.lastDate === null || attendance.lastDate > attendance.endsOn)

/**
 * Ending and correcting both add a row here, and a null date takes the earlier end back.
 */
function insertAttendanceEnd(
  db: NodeSqliteDb,
  seq: number,
  attendanceId: number,
  lastDate: string | null,
): void {
  db.run(
    `INSERT INTO enrolment_group_end (event_seq, enrolment_group_id, last_date)
     VALUES (:seq, :attendanceId, :lastDate)`,
    { seq, attendanceId, lastDate },
  )
}

/**
 * Works like insertAttendanceEnd, but says nothing of the groups: whoever calls it ends those with
 * rows of their own.
 */
function insertEnrolmentEnd(
  db: NodeSqliteDb,
  seq: number,
  enrolmentId: number,
  lastDate: string | null,
): void {
  db.run(
    `INSERT INTO enrolment_end (event_seq, enrolment_id, last_date)
     VALUES (:seq, :enrolmentId, :lastDate)`,
    { seq, enrolmentId, lastDate },
  )
}
