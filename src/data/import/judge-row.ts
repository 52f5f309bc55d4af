import type { MonthsMode } from '../../shared/answers/billing.ts'
import type { ImportProblemCode } from '../../shared/answers/import.ts'
import { DATE_MIN } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import { firstBilledDay } from '../../shared/first-month.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requireSuitableGroups } from '../enrolment/new-enrolment.ts'
import { alreadyEnrolled } from '../enrolment/rules.ts'
import { listPriceOn } from '../lookup/in-force.ts'
import type { ImportOffer } from './catalogue.ts'
import type { RowReading } from './rows.ts'

export interface JudgingRules {
  mode: MonthsMode
  /** The one reason for every price below the list. */
  priceReasonId: number | null
  /** The entry whose enrolments don't count. */
  exceptSeq: number | null
}

/** Judges the enrolment that a record asks for as if it were typed, but for its problems only. */
export function judgeRow(db: NodeSqliteDb, row: RowReading, rules: JudgingRules): void {
  const { offer, student, startDate, problems } = row
  if (!offer) return
  if (student?.offerIds.has(offer.id)) {
    problems.push({ problem: 'duplicate_row', field: null })
  } else if (student && student.studentId !== null && startDate !== null) {
    const enrolment = { studentId: student.studentId, offerId: offer.id, startDate }
    row.enrolled = alreadyEnrolled(db, enrolment, rules.exceptSeq)
  }
  student?.offerIds.add(offer.id)
  if (row.enrolled) return

  const problem = row.groupsUnread ? null : groupProblem(row, offer)
  if (problem) problems.push({ problem, field: 'groups' })
  checkPrice(db, row, offer, rules)
}

function groupProblem(
  { groups, unknownGroup, startDate }: RowReading,
  offer: ImportOffer,
): ImportProblemCode | null {
  if (unknownGroup) return 'unknown_group'
  try {
    // While the start is unknown, no group has ended before it.
    requireSuitableGroups(offer, groups, startDate ?? DATE_MIN)
    return null
  } catch (refusal) {
    if (refusal instanceof AppFailure) return refusal.code as ImportProblemCode
    throw refusal
  }
}

function checkPrice(
  db: NodeSqliteDb,
  row: RowReading,
  offer: ImportOffer,
  { mode, priceReasonId }: JudgingRules,
): void {
  const { startDate, firstPeriod, fileAmountC, amountUnread, problems } = row
  if (startDate === null || firstPeriod === null || amountUnread) return
  const firstDay = firstBilledDay(startDate, firstPeriod, offer.kind, mode)
  const listC = listPriceOn(db, offer.id, firstDay)
  if (listC === null) {
    problems.push({ problem: 'no_list_price', field: null })
    return
  }
  const amountC = fileAmountC ?? listC
  row.price = { amountC, listC }
  if (amountC > listC) problems.push({ problem: 'price_above_list', field: 'amount' })
  if (amountC < listC && priceReasonId === null) {
    problems.push({ problem: 'reason_required', field: 'amount' })
  }
}
