import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { AttendanceView, EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import { isPackKind } from '../../../../shared/types/limits.ts'

/** What can be done to an enrolment, or to one of its groups. */
export type EnrolmentAct =
  | { kind: 'change' | 'drop' | 'fixGroupEnd'; attendance: AttendanceView }
  | { kind: 'add' | 'end' | 'cancel' | 'fixEnd' }

/** The admin's corrections of what it costs. */
export type MoneyAct = { kind: 'price' | 'fixDue' | 'cancelDue' }

/** The acts of a menu that belong together. */
export interface ActGroup {
  /** The group that they are about, when there is more than one to choose from. */
  attendance?: AttendanceView
  admin?: boolean
  acts: (EnrolmentAct | MoneyAct)[]
}

export interface ActRights {
  /** Undefined while the catalogue is not read. */
  offer: CatalogueOffer | undefined
  isAdmin: boolean
  today: string
  /** It owes something that may be corrected. */
  owes: boolean
}

/** What the menu of an enrolment offers; the data process judges every act again. */
export function actsOf(
  enrolment: EnrolmentView,
  { offer, isAdmin, today, owes }: ActRights,
): ActGroup[] {
  const { status, lastDate, groups, parts, createdOn } = enrolment
  const isActive = status === 'active'
  const runs = isActive && lastDate === null
  const ofPack = offer !== undefined && isPackKind(offer.kind)

  const byGroup = groups
    .map((attendance) => ({ attendance, acts: actsOnGroup(attendance, { runs, ofPack, isAdmin }) }))
    .filter(({ acts }) => acts.length > 0)
  const isAlone = byGroup.length === 1 && !ofPack
  const attended = groups.filter((attendance) => attendance.lastDate === null).length

  const whole: EnrolmentAct[] = isAlone ? [...byGroup[0]!.acts] : []
  if (runs && ofPack && attended < parts) whole.push({ kind: 'add' })
  if (runs) whole.push({ kind: 'end' })

  const admin: ActGroup['acts'] = []
  if (isAdmin && status !== 'cancelled' && lastDate !== null) admin.push({ kind: 'fixEnd' })
  if (isAdmin && isActive && offer && offer.kind !== 'course') admin.push({ kind: 'price' })
  if (isAdmin && owes) admin.push({ kind: 'fixDue' }, { kind: 'cancelDue' })

  const mayCancel = isActive && (isAdmin || createdOn === today)
  return [
    ...(isAlone ? [] : byGroup),
    { acts: whole },
    { admin: true, acts: admin },
    { acts: mayCancel ? [{ kind: 'cancel' as const }] : [] },
  ].filter(({ acts }) => acts.length > 0)
}

function actsOnGroup(
  attendance: AttendanceView,
  { runs, ofPack, isAdmin }: { runs: boolean; ofPack: boolean; isAdmin: boolean },
): EnrolmentAct[] {
  if (!runs) return []
  if (attendance.lastDate !== null) return isAdmin ? [{ kind: 'fixGroupEnd', attendance }] : []
  const change = { kind: 'change' as const, attendance }
  return ofPack ? [change, { kind: 'drop', attendance }] : [change]
}
