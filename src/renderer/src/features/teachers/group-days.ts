import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { SessionView } from '../../../../shared/answers/teachers.ts'
import { isIsoDate, weekdayOf } from '../../../../shared/dates.ts'
import type { Slot } from '../../../../shared/types/rules.ts'
import { latestBegun } from '../../lib/latest-begun.ts'
import { isOpenOn } from '../catalogue/catalogue-index.ts'

/** The timetable's slots of a day, the earliest first; none while the day is still being typed. */
export const slotsOn = ({ slots }: CatalogueGroup, day: string): Slot[] =>
  isIsoDate(day) ? slots.filter(({ weekday }) => weekday === weekdayOf(day)).toSorted(byTime) : []

const byTime = (a: Slot, b: Slot) => a.startMin - b.startMin || a.endMin - b.endMin

/** Whoever teaches a group on a day. */
export const teacherOn = ({ teachers }: CatalogueGroup, day: string): number | null =>
  latestBegun(teachers, day)?.teacherId ?? null

export interface DaySlot {
  group: CatalogueGroup
  slot: Slot
  teacherId: number | null
  /** A session was noted for it. */
  noted: boolean
}

/** All that the timetable plans on a day, the earliest first, and what of it was noted. */
export const slotsOfDay = (
  { groups }: Catalogue,
  day: string,
  sessions: readonly SessionView[],
): DaySlot[] =>
  groups
    .filter((group) => isOpenOn(group, day))
    .flatMap((group) => {
      const slots = slotsOn(group, day)
      const isNoted = notedOf(slots, sessionsOf(group, day, sessions))
      const teacherId = teacherOn(group, day)
      return slots.map((slot) => ({ group, slot, teacherId, noted: isNoted.has(slot) }))
    })
    .toSorted((a, b) => byTime(a.slot, b.slot) || a.group.name.localeCompare(b.group.name))

const sessionsOf = (group: CatalogueGroup, day: string, sessions: readonly SessionView[]) =>
  sessions.filter(
    ({ groupId, heldOn, cancelled }) => groupId === group.id && heldOn === day && !cancelled,
  )

/**
 * A session at a slot's own time is that slot's. One that began early or late is that of the slot
 * it overlaps most, and any other one is the earliest slot's still open.
 */
function notedOf(slots: readonly Slot[], sessions: readonly SessionView[]): ReadonlySet<Slot> {
  const left = new Set(sessions)
  const noted = new Set<Slot>()
  const pairs = slots
    .flatMap((slot) => sessions.map((session) => ({ slot, session, fit: fitOf(slot, session) })))
    .toSorted((a, b) => b.fit - a.fit)
  for (const { slot, session } of pairs) {
    if (!noted.has(slot) && left.delete(session)) noted.add(slot)
  }
  return noted
}

const fitOf = (slot: Slot, { startMin, endMin }: SessionView) =>
  startMin === slot.startMin
    ? Number.MAX_SAFE_INTEGER
    : Math.max(0, Math.min(endMin, slot.endMin) - Math.max(startMin, slot.startMin))
