import type { CatalogueGroup, CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import type { EnrolmentView } from '../../../../../shared/answers/enrolment.ts'
import { addDays, isIsoDate, laterOf } from '../../../../../shared/dates.ts'
import { type CatalogueIndex, openGroupsOf } from '../../catalogue/catalogue-index.ts'
import type { EnrolmentAct } from '../enrolment-actions.ts'

/** The date that a dialog opens on: today or, when that would be refused, the first day possible. */
export function dateAtOpening(act: EnrolmentAct, enrolment: EnrolmentView, today: string): string {
  switch (act.kind) {
    case 'change':
      return laterOf(today, addDays(act.attendance.fromDate, 1))
    case 'drop':
      return laterOf(today, addDays(act.attendance.fromDate, -1))
    case 'add':
      return laterOf(partFreeFrom(enrolment, today), enrolment.startDate)
    case 'end':
      return laterOf(today, addDays(enrolment.startDate, -1))
    case 'fixEnd':
      return enrolment.lastDate ?? today
    case 'fixGroupEnd':
      return act.attendance.lastDate ?? today
    case 'cancel':
      return ''
  }
}

/** A group dropped from a later day on fills its place in the pack until then. */
function partFreeFrom({ groups }: EnrolmentView, today: string): string {
  const ends = groups.flatMap(({ lastDate }) => (lastDate && lastDate >= today ? lastDate : []))
  const last = ends.toSorted().at(-1)
  return last ? addDays(last, 1) : today
}

/** The groups of one subject to choose from. */
export interface SubjectGroups {
  subject: CatalogueOffer
  groups: CatalogueGroup[]
}

/** What a change of group, or a group more, may lead to on a day. */
export function groupsToChoose(
  act: EnrolmentAct,
  enrolment: EnrolmentView,
  index: CatalogueIndex,
  date: string,
): SubjectGroups[] {
  const openOf = (subject: CatalogueOffer, but?: number): SubjectGroups => ({
    subject,
    groups: isIsoDate(date)
      ? openGroupsOf(index, subject.id, date).filter(({ id }) => id !== but)
      : [],
  })
  if (act.kind === 'change') {
    const { groupId } = act.attendance
    const subject = index.offers.get(index.groups.get(groupId)?.offerId ?? 0)
    return subject ? [openOf(subject, groupId)] : []
  }
  if (act.kind !== 'add') return []
  const taken = new Set(
    enrolment.groups
      .filter(({ lastDate }) => lastDate === null)
      .map(({ groupId }) => index.groups.get(groupId)?.offerId),
  )
  return (index.offers.get(enrolment.offerId)?.items ?? [])
    .filter((id) => !taken.has(id))
    .flatMap((id) => index.offers.get(id) ?? [])
    .map((subject) => openOf(subject))
}
