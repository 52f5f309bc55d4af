/*
 * Takes a new enrolment from input to stored rows in separate steps. planNew judges the input and
 * returns a plan holding both the row to store and the terms that the dues functions work with.
 * From that plan previewOf computes what would be owed, while insertEnrolment writes the row with
 * its price, groups and calendar. Judging has to come first, since the insert checks nothing, and
 * the caller settles the dues afterwards.
 */
import type { CalendarMonths, OwedFee } from '../../shared/answers/billing.ts'
import type { CatalogueOffer } from '../../shared/answers/catalogue.ts'
import type { EnrolmentPreview } from '../../shared/answers/enrolment.ts'
import { AppFailure } from '../../shared/errors.ts'
import { firstBilledDay, firstPeriodAfter, paidUntilTooFar } from '../../shared/first-month.ts'
import { partsOf } from '../../shared/offers.ts'
import { sumC } from '../../shared/sums.ts'
import type { Input } from '../../shared/types/channels.ts'
import { isPackKind, type OfferKind } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { billingOf } from '../dues/billing-options.ts'
import { amountOwed, horizonOf, periodsOwed, proRataDays } from '../dues/due-plan.ts'
import { feeBroughtByNew } from '../dues/fee-plan.ts'
import { calendarForNew, insertCalendar, priceFromPeriod } from '../dues/first-month.ts'
import { type EnrolmentTerms, lastDayInForce } from '../dues/terms.ts'
import { packItems, requireCurrentItem } from '../lookup/items.ts'
import { requireCurrent } from '../lookup/people.ts'
import { nextId } from '../planned-write.ts'
import { roleOf, secretaryWindow } from '../role.ts'
import type { Service } from '../service.ts'
import { insertPrice, judgePrice } from './agreed-price.ts'
import {
  alreadyEnrolled,
  type Group,
  insertAttendance,
  requireGroup,
  requireGroupFits,
  START_WINDOW,
  subjectsOf,
} from './rules.ts'

/** All that a new enrolment is made of. */
export interface NewEnrolmentRow {
  id: number
  studentId: number
  offerId: number
  startDate: string
  /** The first month owed in the program: those before it were paid outside. */
  firstPeriod: number
  /**
   * How many groups it may attend at once, which is also the most that may be chosen at the start.
   */
  parts: number
  origin: 'typed' | 'import'
  /** The first month that the agreed price holds for. */
  fromPeriod: number
  /**
   * The agreed price, kept beside listC, the list price it was judged against.
   */
  amountC: number
  listC: number
  reasonId: number | null
  /**
   * May be empty for a pack, whose groups can be chosen later.
   */
  groupIds: readonly number[]
  /** Null when its months run from the start date. */
  calendar: CalendarMonths | null
}

/**
 * The same enrolment in two forms: `enrolment` is what gets stored, `terms` is what the dues
 * functions read. Having the terms here lets a preview count months and fees before any row
 * exists.
 */
export interface EnrolmentPlan {
  belowList: boolean
  paidUntil: string | null
  /** The first day billed, at whose list price the enrolment was judged. */
  firstDay: string
  enrolment: NewEnrolmentRow
  terms: EnrolmentTerms
}

/** Judges a new enrolment: its preview is refused for whatever would refuse the enrolment itself. */
export function planNew(
  ctx: Service,
  today: string,
  input: Input<'enrolment.preview'>,
): EnrolmentPlan {
  const { db } = ctx
  const { studentId, offerId, startDate, groupIds, amountC, reasonId, paidUntil = null } = input
  // Leaving paidUntil out counts as null, so this stops only a caller who claims that months were
  // paid outside without being an admin.
  if (paidUntil !== null && roleOf(ctx) !== 'admin') throw new AppFailure('forbidden')
  requireCurrent(db, 'student', studentId)
  const offer = requireCurrentItem(db, 'offer', offerId)
  secretaryWindow(ctx, today, startDate, START_WINDOW)
  const { parts, groups } = judgeGroups(db, offer, groupIds, startDate)
  if (paidUntil !== null) judgePaidUntil(paidUntil, startDate, today)

  const { kind } = offer
  // The calendar decides the mode, and the mode decides how months are counted, so it has to be
  // known before the first period and the first billed day.
  const calendar = calendarForNew(ctx, kind)
  const mode = calendar ? 'calendar' : 'anchored'
  const firstPeriod = firstPeriodAfter(startDate, paidUntil, kind, mode)
  // With months paid outside, the first billed day can lie after the start. The list price is
  // looked up for this day and not for startDate.
  const firstDay = firstBilledDay(startDate, firstPeriod, kind, mode)
  const { listC, belowList } = judgePrice(ctx, offerId, firstDay, { amountC, reasonId })
  // An earlier enrolment that is over before the new start doesn't stand in the way: one whose
  // last day is 30 September allows a start on 1 October.
  if (alreadyEnrolled(db, { studentId, offerId, startDate })) {
    throw new AppFailure('already_enrolled')
  }

  // The id is needed before the row exists, because the terms carry it and the entry's detail
  // names it.
  const id = nextId(db, 'enrolment')
  // Every chosen group is attended from the start date with no end of its own, so a span can be
  // cut short only by the end of the group. A pack without groups gives no spans.
  const spans = groups.map(({ lastDate }) => ({
    fromDate: startDate,
    ownEnd: null,
    groupEnd: lastDate,
  }))
  return {
    belowList,
    paidUntil,
    firstDay,
    enrolment: {
      id,
      studentId,
      offerId,
      startDate,
      firstPeriod,
      parts,
      origin: 'typed',
      fromPeriod: priceFromPeriod(firstPeriod, kind),
      amountC,
      listC,
      reasonId,
      groupIds,
      calendar,
    },
    terms: {
      id,
      kind,
      startDate,
      firstPeriod,
      cancelled: false,
      lastDay: lastDayInForce(startDate, null, spans),
      calendar: calendar?.firstMonth ?? null,
    },
  }
}

function judgeGroups(
  db: NodeSqliteDb,
  offer: Pick<CatalogueOffer, 'id' | 'kind' | 'chooseN'>,
  groupIds: readonly number[],
  startDate: string,
) {
  // The offer row doesn't list what a pack contains, so its items are read and added before the
  // parts are counted. An offer that comes to less than one part can't be enrolled in.
  const parts = partsOf({ ...offer, items: packItems(db, offer.id) })
  if (parts < 1) throw new AppFailure('invalid_input')
  const groups = groupIds.map((groupId) => requireGroup(db, groupId))
  const subjects = subjectsOf(db, offer.id)
  requireSuitableGroups({ kind: offer.kind, parts, subjects }, groups, startDate)
  return { parts, groups }
}

/** A pack may start before its groups are chosen; a subject or a course is a place in a group. */
export function requireSuitableGroups(
  { kind, parts, subjects }: { kind: OfferKind; parts: number; subjects: readonly number[] },
  groups: readonly Group[],
  startDate: string,
): void {
  // Each group is checked by itself before the groups are counted, so a group from another offer
  // is reported as such even when there are also too many.
  for (const group of groups) requireGroupFits(group, subjects, startDate)
  if (groups.length === 0 && !isPackKind(kind)) throw new AppFailure('group_required')
  if (groups.length > parts) throw new AppFailure('too_many_groups', { parts })
  // A group's offerId is the subject it teaches. Two maths groups give a set of one for two groups
  // and are refused, as is the same group given twice.
  const taught = new Set(groups.map(({ offerId }) => offerId))
  if (taught.size < groups.length) throw new AppFailure('one_group_per_subject')
}

/**
 * Dates are compared as text, which works because year, month and day stand in that order. A
 * paidUntil equal to the start date passes the first check.
 */
function judgePaidUntil(paidUntil: string, startDate: string, today: string): void {
  if (paidUntil < startDate) throw new AppFailure('paid_until_before_start')
  if (paidUntilTooFar(paidUntil, today)) throw new AppFailure('paid_until_too_far')
}

/** What a new enrolment would owe at once or, when nothing falls due yet, its first month alone. */
export function previewOf(
  ctx: Service,
  today: string,
  { paidUntil, firstDay, enrolment, terms }: EnrolmentPlan,
): EnrolmentPreview {
  const dueNow = periodsOwed(terms, horizonOf(today))
  // When nothing is due by today's horizon, the months are counted up to the first billed day
  // instead. The dueNow flag in the answer tells the two cases apart.
  const owed = dueNow.length > 0 ? dueNow : periodsOwed(terms, firstDay)
  const months = owed.map((month) => ({
    ...month,
    amountC: amountOwed(terms, month.period, enrolment.amountC),
    proRata: proRataDays(terms, month.period),
  }))
  const rule = billingOf(ctx).registrationFee
  // Fees are kept by school year, and the first month to bring one wins. feeBroughtByNew isn't
  // told what earlier turns of this loop found, so two owed months of one school year could each
  // bring its fee; the second is dropped and startC counts it once.
  const fees = new Map<number, OwedFee>()
  for (const { period, startDate } of owed) {
    const fee = feeBroughtByNew(ctx.db, rule, { ...enrolment, terms }, period, startDate)
    if (fee && !fees.has(fee.schoolYear)) fees.set(fee.schoolYear, fee)
  }
  return {
    listC: enrolment.listC,
    calendar: enrolment.calendar,
    months,
    dueNow: dueNow.length > 0,
    fees: [...fees.values()],
    startC: sumC([...months, ...fees.values()]),
    paidUntil,
  }
}

/** Writes the rows and judges nothing. What the enrolment then owes is the caller's to settle. */
export function insertEnrolment({ db }: Service, seq: number, enrolment: NewEnrolmentRow): void {
  // The price, attendance and calendar rows below all refer to this id, so the enrolment row goes
  // in first.
  const { id, studentId, offerId, startDate, firstPeriod, parts, origin } = enrolment
  db.run(
    `INSERT INTO enrolment
       (id, event_seq, student_id, offer_id, start_date, first_period, parts, origin)
     VALUES
       (:id, :seq, :studentId, :offerId, :startDate, :firstPeriod, :parts, :origin)`,
    { id, seq, studentId, offerId, startDate, firstPeriod, parts, origin },
  )
  const { fromPeriod, amountC, listC, reasonId, groupIds, calendar } = enrolment
  insertPrice(db, seq, { enrolmentId: id, fromPeriod, amountC, listC, reasonId })
  for (const groupId of groupIds) insertAttendance(db, seq, id, groupId, startDate)
  // No calendar row is written for an enrolment whose months run from its start date.
  if (calendar) insertCalendar(db, seq, id, calendar)
}
