import type {
  CatalogueOffer,
  CatalogueReason,
  DatedAmount,
} from '../../../../../shared/answers/catalogue.ts'
import { isIsoDate } from '../../../../../shared/dates.ts'
import type { ErrorCode, ErrorParams } from '../../../../../shared/errors.ts'
import { paidUntilTooFar } from '../../../../../shared/first-month.ts'
import { partsOf } from '../../../../../shared/offers.ts'
import type { Sent } from '../../../../../shared/types/channels.ts'
import { AMOUNT_MAX_C, BASIS_POINTS_MAX, isPackKind } from '../../../../../shared/types/limits.ts'
import type { FormError } from '../../../lib/form-errors.ts'
import { latestBegun } from '../../../lib/latest-begun.ts'
import { parseAmountC } from '../../../lib/typed-values.ts'
import { type CatalogueIndex, openGroupsOf } from '../../catalogue/catalogue-index.ts'

// The data process judges every enrolment again. These rules fill the form, and name the field that
// a problem belongs to.

/** The subjects that take a group: those of a pack, else the offer itself. */
export const subjectsOf = ({ offers }: CatalogueIndex, offer: CatalogueOffer): CatalogueOffer[] =>
  isPackKind(offer.kind) ? offer.items.flatMap((id) => offers.get(id) ?? []) : [offer]

/** The list price in force on a day. */
export const listPriceOn = (
  { prices }: { prices: readonly DatedAmount[] },
  date: string,
): number | null => latestBegun(prices, date)?.amountC ?? null

/** The price that a reason proposes. Parts of a centime stay with the centre. */
export function priceAfter(
  listC: number,
  reason: Pick<CatalogueReason, 'suggestC' | 'suggestBp'> | undefined,
): number {
  if (!reason) return listC
  const { suggestC, suggestBp } = reason
  const shareBp = Math.min(suggestBp ?? 0, BASIS_POINTS_MAX)
  const reductionC = suggestC ?? Math.floor((listC * shareBp) / BASIS_POINTS_MAX)
  return Math.max(listC - reductionC, 0)
}

export interface EnrolmentValues {
  offer: CatalogueOffer | undefined
  startDate: string
  /** The group chosen for each subject. */
  groups: ReadonlyMap<number, number>
  reasonId: number | null
  priceText: string
  /** Null unless the admin sends one. */
  paidUntil: string | null
  /** The day whose list price the agreed one is compared with. */
  listDate: string
  today: string
}

export type EnrolmentField = 'offer' | 'groups' | 'startDate' | 'reason' | 'price' | 'paidUntil'

export type EnrolmentProblem = { field: EnrolmentField } & (
  | { form: FormError }
  | { code: ErrorCode; params?: ErrorParams }
  | { offerRequired: true }
)

/** What the data process is asked, for a student yet to be named. */
export type EnrolmentRequest = Omit<Sent<'enrolment.preview'>, 'studentId'>

/** The first problem of the form, or the enrolment that it asks for. */
export function checkEnrolment(
  index: CatalogueIndex,
  values: EnrolmentValues,
): { problem: EnrolmentProblem } | { request: EnrolmentRequest } {
  const { offer, startDate, paidUntil, listDate, today } = values
  const problem = (field: EnrolmentField, code: ErrorCode, params?: ErrorParams) => ({
    problem: { field, code, ...(params && { params }) },
  })
  const invalid = (field: EnrolmentField) => ({ problem: { field, form: 'invalid' as const } })

  if (!offer) return { problem: { field: 'offer', offerRequired: true } }
  if (!isIsoDate(startDate)) return invalid('startDate')
  if (paidUntil !== null) {
    if (!isIsoDate(paidUntil)) return invalid('paidUntil')
    if (paidUntil < startDate) return problem('paidUntil', 'paid_until_before_start')
    if (paidUntilTooFar(paidUntil, today)) return problem('paidUntil', 'paid_until_too_far')
  }
  const listC = listPriceOn(offer, listDate)
  if (listC === null) return problem('offer', 'no_list_price')

  const groupIds: number[] = []
  for (const subject of subjectsOf(index, offer)) {
    const groupId = values.groups.get(subject.id)
    if (groupId === undefined) continue
    const isOpen = openGroupsOf(index, subject.id, startDate).some(({ id }) => id === groupId)
    if (!isOpen) return problem('groups', 'group_ended')
    groupIds.push(groupId)
  }
  const parts = partsOf(offer)
  if (!isPackKind(offer.kind) && groupIds.length === 0) return problem('groups', 'group_required')
  if (groupIds.length > parts) return problem('groups', 'too_many_groups', { parts })

  const amountC = parseAmountC(values.priceText)
  if (amountC === null || amountC > AMOUNT_MAX_C) return invalid('price')
  if (amountC > listC) return problem('price', 'price_above_list')
  const reasonId = amountC < listC ? values.reasonId : null
  if (amountC < listC && reasonId === null) return problem('reason', 'reason_required')

  return {
    request: {
      offerId: offer.id,
      startDate,
      groupIds,
      amountC,
      reasonId,
      ...(paidUntil !== null && { paidUntil }),
    },
  }
}

/**
 * For a group created for this very enrolment: the admin may say who taught it since a day that is
 * past, anybody else from today on.
 */
export const teacherFrom = ({ isAdmin, date, today }: TeacherDay): { from?: string } =>
  isAdmin && isIsoDate(date) && date < today ? { from: date } : {}

interface TeacherDay {
  isAdmin: boolean
  date: string
  today: string
}
