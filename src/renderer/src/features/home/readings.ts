import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { useLocalName } from '../../i18n/local-name.ts'
import { useStatus } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import { useOpenDay } from '../cash/open-day.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { type DaySlot, slotsOfDay } from '../teachers/group-days.ts'
import { useSessions } from '../teachers/teacher-readings.ts'

/** The cash box, and what happened in it while its day is open. */
export function useCashDay() {
  const { data: status } = useRead('cash.status')
  return { status, ...useOpenDay(status ?? { open: null }) }
}

interface TodaysSlots {
  /** Missing until both the timetable and what was noted are read. */
  slots?: DaySlot[]
  catalogue: Catalogue | undefined
  error: unknown
}

/** What the timetable plans today, and what of it was noted. */
export function useTodaysSlots(): TodaysSlots {
  const { bizDate: today } = useStatus()
  const { data: catalogue, error: catalogueError } = useCatalogue()
  const sessions = useSessions({ from: today, to: today, groupId: null })
  const error = catalogueError ?? sessions.error
  if (error || !catalogue || !sessions.data) return { catalogue, error }
  return { slots: slotsOfDay(catalogue, today, sessions.data), catalogue, error }
}

/** Gives what a lesson is known by at the desk: its offer. */
export function useSlotName(catalogue: Catalogue | undefined) {
  const nameOf = useLocalName()
  return ({ group }: DaySlot) => {
    const offer = catalogue?.offers.find(({ id }) => id === group.offerId)
    return offer ? nameOf(offer) : group.name
  }
}
